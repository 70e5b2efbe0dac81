/*
 * Answers what a season consists of, when it runs and what it pays, without touching the player's
 * progress. Descriptions and settings are searched by season id, and piece numbers are turned into
 * a card and a place and back. Prizes grow with the mascot's level through Multiplied. Searches
 * report an unknown id with nullptr or an empty result, while PieceKey::Of and
 * GetPieceCountForPackType throw, so their callers must pass something that exists.
 */
#include "Game-Meta/Collection/CollectionSettings.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <stdexcept>

#include "engine/Log.h"
#include "engine/ui/Felt.h"
#include "services/Clock.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

int CardInfoCollection::PieceStars(int pieceIndex) const {
  constexpr int kMiddle = 4, kMost = 4;
  // The middle of the nine pieces is worth one star more: a Rare card has 2 stars, and 3 in the
  // middle. The clamp gives a card without rarity 1 star and holds the middle of a Legendary one
  // at 4 instead of 5.
  return std::clamp(static_cast<int>(cardRarity) + (pieceIndex == kMiddle ? 1 : 0), 1, kMost);
}

const CardInfoCollection* SeasonInfoCollection::GetCardInfoById(std::string_view id) const {
  const auto found = std::ranges::find(cardInfoList, id, &CardInfoCollection::id);
  return found == cardInfoList.end() ? nullptr : &*found;
}

TemplateArguments SeasonLook::With(TemplateArguments others) const {
  const auto numbers = [](const Color& one) {
    Json list;
    for (const float part : {one.r, one.g, one.b, one.a}) list.Add(part);
    return list;
  };
  const Felt& felt = FindFelt(color + " button");
  // The colour goes along by name, and the felt's lip and face as lists of red, green, blue and
  // alpha.
  others.insert({{"color", color}, {"dark", numbers(felt.lip)}, {"box", numbers(felt.face)}});
  others.insert({{"seam", seam}, {"lining", lining}, {"trim", trim}});
  return others;
}

const SeasonInfoCollection* CollectionSettings::GetSeasonInfo(std::string_view seasonId) {
  const auto& [seasons, returns] = GlobalSettings<CollectionSettings>::Instance();
  const auto again = returns.find(seasonId);
  // A returning season borrows the description of an earlier one, whose seasonId is still the
  // earlier id. Progress must therefore be filed under the id from the settings, as
  // CreateSeasonDataMap does. Only one step is followed, not a chain of returns.
  const auto found =
      std::ranges::find(seasons, again == returns.end() ? seasonId : again->second, &SeasonInfoCollection::seasonId);
  return found == seasons.end() ? nullptr : &*found;
}

PieceKey PieceKey::Find(const SeasonInfoCollection& season, int key) {
  const int card = key / 10, piece = key % 10;
  // 37 is piece 7 of card 3, while 39 is refused, as places end at 8. Negative numbers need their
  // own check: -5 gives card 0 and piece -5, which would pass the other two.
  if (key < 0 || card >= std::ssize(season.cardInfoList) || piece >= kCardPieceCount) return {};
  return {&season.cardInfoList[static_cast<std::size_t>(card)], piece};
}

int PieceKey::Of(const SeasonInfoCollection& season, std::string_view cardId, int pieceIndex) {
  const auto card = std::ranges::find(season.cardInfoList, cardId, &CardInfoCollection::id);
  if (card == season.cardInfoList.end()) throw std::invalid_argument(fmt::format("'{}' is no card", cardId));
  // The reverse of Find: card 3 and piece 7 give 37. The place is not checked and must be 0 to 8,
  // since 12 on card 0 would come out as piece 2 of card 1.
  return static_cast<int>(card - season.cardInfoList.begin()) * 10 + pieceIndex;
}

int SeasonSettings::Multiplied(int amount, int mascotLevel) const {
  if (giftMultiplierPerMascotLevel.empty()) return amount;
  const int last = static_cast<int>(giftMultiplierPerMascotLevel.size()) - 1;
  // Levels past the end of the list keep its last multiplier: with 1, 1.5 and 2, level 3 still
  // pays double.
  const float multiplier = giftMultiplierPerMascotLevel[static_cast<std::size_t>(std::clamp(mascotLevel, 0, last))];
  const float product = std::nearbyint(multiplier * static_cast<float>(amount));  // 2.5 becomes 2, and 3.5 becomes 4
  constexpr int kMost = std::numeric_limits<int>::max();
  // As a float the greatest int rounds up to 2147483648, which no int can hold, so the comparison
  // has to be strict. Larger products end at the greatest int, because casting them would be
  // undefined.
  return product < static_cast<float>(kMost) ? static_cast<int>(product) : kMost;
}

GiftGroup SeasonSettings::GiftGroupWithMultiplier(std::string_view cardId, int mascotLevel) const {
  const auto card = cardSettingsMap.find(cardId);
  if (card == cardSettingsMap.end()) {
    Log::Error("Card Remote Settings not found for CardID: {}", cardId);
    return {};
  }
  // A copy, so that the settings keep their unmultiplied amounts for the next call.
  GiftGroup group = card->second.giftGroup;
  // An avatar's amount is its id; multiplied, it would name another face.
  for (Gift& gift : group.gifts)
    if (gift.giftType != GiftType::NewProfileAvatar) gift.amount = Multiplied(gift.amount, mascotLevel);
  return group;
}

const CollectionRemoteSettings& CollectionRemoteSettings::Get() {
  return GlobalSettings<CollectionRemoteSettings>::Instance();
}

const SeasonSettings* CollectionRemoteSettings::GetSeasonSettingsById(std::string_view seasonId) const {
  const auto found = std::ranges::find(seasonSettingsList, seasonId, &SeasonSettings::seasonId);
  return found == seasonSettingsList.end() ? nullptr : &*found;
}

std::string CollectionRemoteSettings::GetCurrentPeriodSeasonId() const {
  const DateTime now = TimeProvider::Now();
  const auto runs = [&](const SeasonSettings& season) { return season.StartDate() <= now && now <= season.EndDate(); };
  const auto found = std::ranges::find_if(seasonSettingsList, runs);
  return found == seasonSettingsList.end() ? "" : found->seasonId;
}

CollectionRemoteSettings::SeasonState CollectionRemoteSettings::GetSeasonState(std::string_view seasonId) const {
  // Asked first, to tell a time without any season from a season whose description this build
  // lacks.
  if (seasonId.empty()) return SeasonState::Invalid;
  return CollectionSettings::GetSeasonInfo(seasonId) ? SeasonState::Valid : SeasonState::NoInfoInBuild;
}

int CollectionRemoteSettings::GetPieceCountForPackType(GiftType pack) const {
  if (pack == GiftType::CommonPiecePackCollection) return commonPackPieceCount;
  if (pack == GiftType::RarePiecePackCollection) return rarePackPieceCount;
  if (pack == GiftType::EpicPiecePackCollection) return epicPackPieceCount;
  // Unlike UnclaimedPacks, which returns nullptr for other gifts, this has no count that could
  // stand for "no pack".
  throw std::invalid_argument(fmt::format("'{}' is no pack of pieces", static_cast<int>(pack)));
}

void CollectionRemoteSettings::Check() const {
  RefuseNegativeNumbers(*this);
  Refuse(targetWinCountToCommonPack == 0, "free packs without a win");
  for (const int count : {commonPackPieceCount, rarePackPieceCount, epicPackPieceCount})
    Refuse(count < 1 || count > kCardPieceCount, "a pack holds one piece to nine");
  for (const SeasonSettings& season : seasonSettingsList) {
    Refuse(season.pieceKeyPool.empty(), "a season without pieces");
    // Without multipliers Multiplied would pay the plain amount at all levels.
    Refuse(season.giftMultiplierPerMascotLevel.empty(), "a season without multipliers");
  }
}

}  // namespace Game
