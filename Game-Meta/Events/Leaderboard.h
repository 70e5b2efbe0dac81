#pragma once
#include <string>
#include <vector>

#include "Game-Meta/Gifts/Gift.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

namespace Game {

// One of those who compete, on the template PlayerCard.
struct PlayerCardComp {
  Vesko::Ref<Vesko::Text> rankText, playerNameText, countText;
  Vesko::Ref<Vesko::Image> iconImage, specialRank;  // his face; the medal of the first three
  Vesko::Ref<Vesko::GameObject> defaultRank, thisPlayerBackground, giftContainer;
};
VES_FIELDS(PlayerCardComp, rankText, playerNameText, countText, iconImage, specialRank, defaultRank,
           thisPlayerBackground, giftContainer)

struct Competitor {
  std::string name, face;
  int count = 0;
};

struct Standings {
  std::vector<Competitor> rivals;  // the first is ahead
  int playerCount = 0;
  int playerPlace = 1;
  const GiftGroup* (*giftOf)(int place);  // nullptr where there is none
};

// Fills a list whose counts have that picture. Returns the player's row.
Vesko::RectTransform& ShowLeaderboard(Vesko::World&, Vesko::Transform& list, const Standings&, std::string_view icon);

}  // namespace Game
