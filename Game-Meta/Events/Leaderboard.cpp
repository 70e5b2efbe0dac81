/*
 * Fills a list with one card for each competitor and puts the player in among the rivals.
 * ShowLeaderboard goes through the places from 1 on, takes the player's profile or the next rival,
 * and sets the card's texts, medal and prize. The order of the rivals is taken as given, and
 * counts are not compared. Rows are added to what the list holds already; nothing is removed from
 * it.
 */
#include "Game-Meta/Events/Leaderboard.h"

#include "Game-Meta/Gifts/GiftSystem.h"
#include "app/profile/ProfileAvatar.h"
#include "engine/Templates.h"

using namespace Vesko;

namespace Game {

VES_COMPONENTS(PlayerCardComp)

namespace {

// Place 1 takes the first colour. The length of this table also decides who gets a medal: a fourth
// colour would give one to the fourth place.
constexpr Color kMedals[] = {{1, 0.79f, 0.23f, 1}, {0.84f, 0.86f, 0.96f, 1}, {0.94f, 0.64f, 0.41f, 1}};

}  // namespace

RectTransform& ShowLeaderboard(World& world, Transform& list, const Standings& standings, std::string_view icon) {
  const GameObject& look = GetTemplate("PlayerCard", {{"icon", std::string(icon)}});
  // Set in the one pass where place equals playerPlace. The reference returned at the end needs
  // that pass, so playerPlace has to lie between 1 and the number of rivals plus one.
  RectTransform* playerRow = nullptr;
  const int count = static_cast<int>(standings.rivals.size()) + 1;
  for (int place = 1; place <= count; ++place) {
    const bool isPlayer = place == standings.playerPlace;
    // Rivals behind the player move down by one: if he is third, places 1 and 2 take rivals 0 and
    // 1, and place 4 takes rival 2.
    const Competitor one =
        isPlayer ? Competitor{ProfileData::Get().username, ProfileAvatar::GetUserAvatar().avatar, standings.playerCount}
                 : standings.rivals[static_cast<std::size_t>(place < standings.playerPlace ? place - 1 : place - 2)];
    const Entity row = Instantiate(world, look, {.parent = &list});
    const auto& card = row.GetComponent<PlayerCardComp>();
    card.rankText->text = std::to_string(place);
    card.playerNameText->text = one.name;
    card.countText->text = std::to_string(one.count);
    card.iconImage->sprite = one.face;
    const bool hasMedal = place <= std::ssize(kMedals);
    card.specialRank->Owner().SetActive(hasMedal);
    card.defaultRank->SetActive(!hasMedal);
    if (hasMedal) card.specialRank->color = kMedals[place - 1];
    card.thisPlayerBackground->SetActive(isPlayer);
    if (const GiftGroup* prize = standings.giftOf(place))
      CreateGift(world, *prize, card.giftContainer->transform, GetTemplate("SmallGift"));
    if (isPlayer) playerRow = &RectOf(GetGameObject(row));
  }
  return *playerRow;
}

}  // namespace Game
