#pragma once
#include <span>
#include <string>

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

// Fills a list with the rivals, who come in the order of their counts, and the player at his place, from 1. `giftOf`
// says what each place wins. Returns the player's row.
Vesko::RectTransform& ShowLeaderboard(Vesko::World&, Vesko::Transform& list, std::span<const Competitor> rivals,
                                      int playerCount, int playerPlace, const GiftGroup& (*giftOf)(int place));

}  // namespace Game
