/*
 * Keeps the player's progress in the albums and the rules for changing it. CollectionData is the
 * saved record, and Season joins one season's settings and description with its part of that
 * record. OnAfterPlayerLoad has to run before seasons are used, since it creates the records that
 * Season::Find and DataOf look up. From then on pieces are drawn out of a season's bag, a full
 * album pays its grand prize, and Evolve starts the next round.
 */
#include "Game-Meta/Collection/CollectionData.h"

#include <algorithm>
#include <utility>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Quests/QuestCount.h"
#include "app/ProfileData.h"
#include "app/VersionComparer.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/Random.h"
#include "engine/System.h"
#include "services/Clock.h"

using namespace Vesko;

namespace Game {

namespace {

ProcessState<int> newPieces;  // only for their flight to the album

}  // namespace

CURRENCY(WinCountCollectionKey, &CollectionData::Get().winCountToCommonPack)
CURRENCY(GoldenPieceCollection, &CollectionData::Get().goldenPieceCount)
CURRENCY(CardPieceKey, &*newPieces)
QUEST_COUNT(CollectionPieces, CollectionData::Get().totalCollectedPieceCount)

bool CardData::HasNewPiece() const {
  return std::ranges::any_of(pieceDataMap, [](const auto& piece) { return !piece.second.shownInCollection; });
}

void CardData::MarkPiecesSeen() {
  for (auto& [index, piece] : pieceDataMap) piece.shownInCollection = true;
}

bool SeasonData::HasBegun() const {
  // The level has to be asked first: right after Evolve all cards are empty again, though the
  // season began long ago.
  return currentMascotIdx > 0 ||
         std::ranges::any_of(cardDataDict, [](const auto& card) { return card.second.CollectedPieceCount() > 0; });
}

EventVisibility CollectionData::EventState() {
  return VisibilityBy<CollectionRemoteSettings>();
}

bool CollectionData::IsRunning() {
  return EventState() == EventVisibility::ShowUnlocked && Get().IsInActiveSeason();
}

bool CollectionData::HasPieces() {
  const auto gives = [](const std::optional<Season>& season) { return season && season->HasPieces(); };
  // Either the season the player is in or the one that runs by date is enough, so packs also work
  // for a player who has not joined the running one yet.
  return EventState() == EventVisibility::ShowUnlocked &&
         (gives(Season::Active()) || gives(Season::Find(CollectionRemoteSettings::Get().GetCurrentPeriodSeasonId())));
}

std::vector<PiecePackInfo>* CollectionData::UnclaimedPacks(GiftType pack) {
  if (pack == GiftType::CommonPiecePackCollection) return &unclaimedCommonPacks;
  if (pack == GiftType::RarePiecePackCollection) return &unclaimedRarePacks;
  if (pack == GiftType::EpicPiecePackCollection) return &unclaimedEpicPacks;
  return nullptr;
}

bool CollectionData::HasUnclaimedPacks() const {
  return !unclaimedCommonPacks.empty() || !unclaimedRarePacks.empty() || !unclaimedEpicPacks.empty();
}

void CollectionData::AddUnclaimedPiecePack(GiftType pack, int amount, std::string_view source) {
  std::vector<PiecePackInfo>* const packs = UnclaimedPacks(pack);
  if (!packs) return Log::Error("Invalid piece pack type {0} for adding unclaimed piece pack", static_cast<int>(pack));
  // A negative amount adds nothing; without max, -1 would become a huge count in the cast. Adding
  // at the end keeps the oldest pack first.
  packs->insert(packs->end(), static_cast<std::size_t>(std::max(amount, 0)), {std::string(source)});
}

void CollectionData::OnAfterPlayerLoad() {
  constexpr std::string_view kFirstWithAlbum = "11.0.0";
  if (!collectionDataResetFlag &&
      !VersionComparer::IsOlderVersion(kFirstWithAlbum, System::ApplicationInfo().version)) {
    *this = {};
    // Must follow the reset, which clears this flag as well; set before it, the flag would be lost
    // and the next load would wipe the album again.
    collectionDataResetFlag = true;
    Save();
  }
  if (auto winter = seasonDataDict.extract("winter_season")) {  // its first name
    winter.mapped().id = "season_1";
    // The record moves over whole, and replaces one that already has the new name.
    seasonDataDict.insert_or_assign("season_1", std::move(winter.mapped()));
    if (CollectionRemoteSettings::Get().GetCurrentPeriodSeasonId() == "season_1") activeSeasonId = "season_1";
  }
  CreateSeasonDataMap();
}

void CollectionData::CreateSeasonDataMap() {
  for (const SeasonSettings& settings : CollectionRemoteSettings::Get().seasonSettingsList) {
    const SeasonInfoCollection* const info = CollectionSettings::GetSeasonInfo(settings.seasonId);
    if (!info) continue;
    // A record that exists stays as it is; isNew decides below whether the bag gets its first
    // filling.
    const auto [entry, isNew] = seasonDataDict.try_emplace(settings.seasonId);
    const Season season{settings, *info, entry->second};
    season.data.id = settings.seasonId;
    // With four forms a saved level of 7 becomes 3. The inner max keeps the upper bound at 0 for a
    // season without forms, as clamp must not get a bound below 0 here.
    season.data.currentMascotIdx =
        std::clamp(season.data.currentMascotIdx, 0, std::max(0, static_cast<int>(info->mascotCardList.size()) - 1));
    for (const CardInfoCollection& card : info->cardInfoList) {
      // Creates the record if the card has none. DataOf relies on this, since its at() throws for
      // a missing card.
      CardData& data = season.data.cardDataDict[card.id];
      data.id = card.id;
      // A card is complete when its map holds exactly nine entries, so a stray place such as 9
      // would spoil the count.
      std::erase_if(data.pieceDataMap,
                    [](const auto& piece) { return piece.first < 0 || piece.first >= kCardPieceCount; });
      data.modelSpawnedInMainMenu |= data.giftClaimed;  // who left the menu at once did not see its snake come
    }
    if (isNew) season.data.pieceKeyPool = season.filledBag();
    // A bag saved earlier may hold numbers that fit no card of this description; drawn, they would
    // yield no piece.
    std::erase_if(season.data.pieceKeyPool, [&](int key) { return !PieceKey::Find(*info, key).card; });
  }
}

std::optional<Season> Season::Find(std::string_view id) {
  const SeasonSettings* const settings = CollectionRemoteSettings::Get().GetSeasonSettingsById(id);
  const SeasonInfoCollection* const info = CollectionSettings::GetSeasonInfo(id);
  auto& records = CollectionData::Get().seasonDataDict;
  const auto record = records.find(id);
  if (!settings || !info || record == records.end()) return std::nullopt;
  // Refers to the saved record instead of copying it. That is why const methods such as Evolve
  // change the save, and why a Season must not outlive its record.
  return Season{*settings, *info, record->second};
}

std::optional<Season> Season::Active() {
  return Find(CollectionData::Get().activeSeasonId);
}

TemplateArguments Season::ActiveLook() {
  const auto season = Active();
  return season ? season->info.look.With() : TemplateArguments();
}

bool Season::IsOver() const {
  return TimeProvider::Now() >= settings.EndDate();
}

TimeSpan Season::TimeLeft() const {
  return IsOver() ? TimeSpan() : settings.EndDate() - TimeProvider::Now();
}

int Season::CollectedPieceCount() const {
  int count = 0;
  // Goes by the cards of the description, not by the saved records, so that the sum can be
  // compared with PieceCount even if the save knows more cards.
  for (const CardInfoCollection& card : info.cardInfoList) count += DataOf(card).CollectedPieceCount();
  return count;
}

bool Season::IsAllCardsGiftClaimed() const {
  return std::ranges::all_of(info.cardInfoList, [&](const auto& card) { return DataOf(card).giftClaimed; });
}

const MascotForm* Season::FormAt(int level) const {
  const auto& forms = info.mascotCardList;
  return 0 <= level && level < std::ssize(forms) ? &forms[static_cast<std::size_t>(level)] : nullptr;
}

// The last round has raised the level, and kept its cards.
GiftGroup Season::GiftOf(const CardInfoCollection& card) const {
  // With four forms the last Evolve leaves level 3, while the cards on show were collected at
  // level 2; subtracting 1 keeps their gifts at the multiplier of that round.
  return settings.GiftGroupWithMultiplier(card.id, data.currentMascotIdx - (data.finalFormGiftClaimed ? 1 : 0));
}

GiftGroup Season::GrandPrize() const {
  // Uses the level of the round just finished, so the prize has to be worked out before Evolve
  // raises it.
  const int tools = settings.Multiplied(settings.toolGrandPrize, data.currentMascotIdx);
  GiftGroup prize{GiftGroupType::RedGiftBox,
                  {{GiftType::Coin, settings.Multiplied(settings.coinGrandPrize, data.currentMascotIdx)},
                   {GiftType::Hammer, tools},
                   {GiftType::Picker, tools},
                   {GiftType::FreezeTime, tools}}};
  if (data.currentMascotIdx >= std::ssize(info.mascotAvatarList)) return prize;
  const int face = info.mascotAvatarList[static_cast<std::size_t>(data.currentMascotIdx)].id;
  // For an avatar the number is its id, not an amount. A face the player already has is left out.
  if (std::ranges::count(ProfileData::Get().unlockedAvatarIds, face) == 0)
    prize.gifts.push_back({GiftType::NewProfileAvatar, face});
  return prize;
}

void Season::Evolve() const {
  // With four forms, levels 0 and 1 lead to another round, while the step from 2 to 3 reaches the
  // last form and ends the rounds.
  const bool isLast = data.currentMascotIdx + 2 >= std::ssize(info.mascotCardList);
  ++data.currentMascotIdx;
  if (isLast) {
    // Returning here leaves the cards and their pieces in place, so the finished album stays full.
    data.finalFormGiftClaimed = true;
    return;
  }
  data.mascotCompletedEventSent = false;
  // Pieces, claimed gifts and sent events start anew, but the snakes stay in the season's box.
  for (auto& [id, card] : data.cardDataDict) card = {.id = id, .modelSpawnedInMainMenu = true};
  // Whatever was left of the old bag is dropped, so each round begins with a full one.
  data.pieceKeyPool = filledBag();
}

bool Season::HasPieces() const {
  // Asks the settings, not the bag: an empty bag is no obstacle, as the next draw refills it.
  return !IsOver() &&
         std::ranges::any_of(settings.pieceKeyPool, [&](int key) { return PieceKey::Find(info, key).card; });
}

std::vector<int> Season::filledBag() const {
  std::vector<int> keys = settings.pieceKeyPool;
  std::erase_if(keys, [&](int key) { return !PieceKey::Find(info, key).card; });
  return keys;
}

PieceKey Season::GetPieceKeyFromPool() const {
  std::vector<int>& bag = data.pieceKeyPool;
  if (bag.empty()) bag = filledBag();
  // Still empty after refilling means that the settings name no piece this description has.
  if (bag.empty()) return {};
  const auto drawn = bag.begin() + Random::Range(0, static_cast<int>(bag.size()));
  // Read before erase, which makes the iterator invalid. Drawn numbers don't go back, so a number
  // listed twice in the settings comes twice per filling.
  const int key = *drawn;
  bag.erase(drawn);
  return PieceKey::Find(info, key);
}

}  // namespace Game
