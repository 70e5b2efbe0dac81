/*
 * Checks the rules of a season without any menu: drawing pieces, scaling prizes, choosing the
 * current season, repairing a loaded record and raising the mascot. BeginTestSeason supplies a
 * season where one is needed; other tests fill settings or records by hand. A Season gives access
 * to the player's own record, so even a const one shows what Evolve has changed.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "Game-Meta/Collection/CollectionData.h"
#include "Game-Meta/Collection/TestSeason.h"
#include "engine/Json.h"
#include "services/Clock.h"
#include "services/Settings.h"

namespace Game {
namespace {

using Vesko::DateTime;

// A round draws as many pieces as the full pool has keys. Sorted, the keys must equal the pool, so
// a key comes just as often as the pool holds it. The second round shows that the pool is filled
// again once it is empty.
TEST(Collection, TheBagIsEmptiedBeforeItIsFilledAgain) {
  const Season season = BeginTestSeason();
  const auto drawRound = [&] {
    std::vector<int> keys;
    for (std::size_t i = 0; i < season.settings.pieceKeyPool.size(); ++i) {
      const PieceKey piece = season.GetPieceKeyFromPool();
      keys.push_back(PieceKey::Of(season.info, piece.card->id, piece.pieceIndex));
    }
    std::ranges::sort(keys);
    return keys;
  };
  for (int round = 0; round < 2; ++round) EXPECT_EQ(drawRound(), season.settings.pieceKeyPool) << round;
}

TEST(Collection, PrizesGrowWithTheMascot) {
  SeasonSettings settings{.giftMultiplierPerMascotLevel = {1, 1.5f}};
  // Halves go to the even number: 5 * 1.5 = 7.5 becomes 8, but 3 * 1.5 = 4.5 becomes 4. A level
  // past the end takes the last multiplier, and -1 leaves the amount as it is.
  for (const auto& [amount, level, expected] : {std::tuple{5, 0, 5}, {5, 1, 8}, {3, 1, 4}, {3, 7, 4}, {3, -1, 3}})
    EXPECT_EQ(settings.Multiplied(amount, level), expected) << amount << " at level " << level;

  settings.cardSettingsMap["a"].giftGroup = {GiftGroupType::Single,
                                             {{GiftType::Coin, 10}, {GiftType::NewProfileAvatar, 10}}};
  // Coins grow from 10 to 15, while the avatar keeps its 10: there the multiplier must not apply.
  EXPECT_EQ(settings.GiftGroupWithMultiplier("a", 1).gifts,
            (std::vector<Gift>{{GiftType::Coin, 15}, {GiftType::NewProfileAvatar, 10}}));
}

TEST(Collection, OfTwoSeasonsTheFirstInTheListCounts) {
  const auto day = [](int number) { return DateTime::FromDate(2026, 5, number).ticks; };
  CollectionRemoteSettings settings;
  settings.seasonSettingsList = {{.seasonId = "late", .startTimeDateTick = day(10), .endTimeDateTick = day(20)},
                                 {.seasonId = "early", .startTimeDateTick = day(1), .endTimeDateTick = day(15)}};
  // Day 12 lies in both periods, and "late" wins because it stands first in the list, not because
  // of its dates. Day 21 lies in neither, which gives an empty id.
  for (const auto& [date, expected] : {std::pair{1, "early"}, {12, "late"}, {19, "late"}, {21, ""}}) {
    Vesko::TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 5, date, 13));
    EXPECT_EQ(settings.GetCurrentPeriodSeasonId(), expected) << date;
  }
}

TEST(Collection, ASaveIsMadeToFitItsSeason) {
  BeginTestSeason();
  CollectionData& data = CollectionData::Get();
  Vesko::ReadJson(R"({ "seasonDataDict": { "test": { "currentMascotIdx": 77, "pieceKeyPool": [11, 990, -4],
      "cardDataDict": { "bobble": { "pieceDataMap": { "3": {}, "9": {}, "-1": {} } } } } },
      "activeSeasonId": "test", "collectionDataResetFlag": true })",
                  data, Vesko::Dialect::Document);
  // The load step cuts the record to what the season allows: mascot 77 becomes 3, the keys 990 and
  // -4 leave the pool, and of the pieces 3, 9 and -1 only 3 stays.
  data.OnAfterPlayerLoad();
  const Season season = *Season::Active();
  EXPECT_EQ(season.data.currentMascotIdx, 3);
  EXPECT_EQ(season.data.pieceKeyPool, std::vector{11});
  EXPECT_EQ(season.CollectedPieceCount(), 1);
  EXPECT_EQ(season.DataOf(season.info.cardInfoList[1]).id, "muffy") << "a card that an update has added";
}

TEST(Collection, TheFirstSeasonHadAnotherName) {
  CollectionData& data = CollectionData::Get();
  data.seasonDataDict["winter_season"].currentMascotIdx = 2;
  data.OnAfterPlayerLoad();
  EXPECT_FALSE(data.seasonDataDict.contains("winter_season"));
  EXPECT_EQ(data.seasonDataDict.at("season_1").currentMascotIdx, 2);
}

TEST(Collection, ASeasonThatLacksAPartIsNone) {
  BeginTestSeason();
  EXPECT_TRUE(Season::Active());
  auto& list = Vesko::GlobalSettings<CollectionRemoteSettings>::Instance().seasonSettingsList;
  // The active id and the player's record are still there; losing the settings alone is enough to
  // have no season.
  list.clear();
  EXPECT_FALSE(Season::Active());
}

TEST(Collection, EachWholeAlbumRaisesTheMascotUntilTheLastForm) {
  const Season season = BeginTestSeason();
  std::string rounds;
  while (!season.data.finalFormGiftClaimed) {
    CollectAll(season);
    season.Evolve();
    rounds += fmt::format("{}:{} ", season.data.currentMascotIdx, season.CollectedPieceCount());
  }
  // The first two albums are emptied when the mascot rises. The last one keeps its 18 pieces, and
  // the final gift then ends the loop.
  EXPECT_EQ(rounds, "1:0 2:0 3:18 ");
}

}  // namespace
}  // namespace Game
