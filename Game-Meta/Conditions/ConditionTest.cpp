/*
 * Runs the kinds of condition through a table of cases: a config is read from JSON, a condition is
 * made from it, visits of the menu are fed to it and the outcome is compared. The player's data
 * and the settings are global, so it matters whether they change before or after the condition is
 * made. Before each visit the condition is written to JSON and read back, so a count that is not
 * saved would fall short. A second test checks what happens to a met condition when the data turns
 * against it.
 */
#include "Game-Meta/Conditions/Condition.h"

#include <gtest/gtest.h>

#include "Game-Meta/Collection/CollectionSettings.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "app/ProgressData.h"
#include "engine/Json.h"
#include "services/Settings.h"

using namespace Game;
using namespace Vesko;

namespace {

struct Offer {
  std::vector<std::shared_ptr<ConditionConfig>> conditions;
};
VES_FIELDS(Offer, conditions)

// Visits of the main menu, each with what was played before it: W won, L lost level 40; w and l the same in level 41.
struct Case {
  const char* config;
  // One string per visit and one letter per level, in the order played. An empty string is a visit
  // with nothing played, which still lets a condition look at the player's data.
  std::vector<const char*> visits;
  bool met;
  std::vector<const char*> purchases = {};
  // The player's win streak when the condition is made, and during the visits.
  int streakAtFirst = 0, streakNow = 0;
};

class Conditions : public testing::TestWithParam<Case> {};

TEST_P(Conditions, AreMet) {
  const Case& test = GetParam();
  ProgressData::Get().lastUnlockedLevel = 40;
  ProgressData::Get().winStreakCount = test.streakAtFirst;
  GlobalSettings<CollectionRemoteSettings>::Instance().enabled = false;
  for (const char* product : test.purchases) PurchaseData::Get().AddHistoryEntry(product);

  Offer offer;
  ReadJson(fmt::format(R"({{"conditions": [{}]}})", test.config), offer, Dialect::Authored);
  Condition condition(*offer.conditions.at(0));
  // Changed only after the condition is made, because WinStreakLostCondition notes the streak at
  // its start: 4 and then 0 is a loss, 4 and then 5 is not.
  ProgressData::Get().winStreakCount = test.streakNow;
  for (const char* visit : test.visits) {
    LevelHistory played;
    for (const char* at = visit; *at; ++at)
      played.push_back({.levelWon = std::toupper(*at) == 'W', .levelNo = std::isupper(*at) ? 40 : 41});
    // Read into a fresh object, so that nothing outside the saved fields is carried over to the
    // next visit.
    Condition stored;
    ReadJson(WriteJson(condition, Dialect::Document), stored, Dialect::Document);
    condition = stored;
    condition.Update(&played);
  }
  EXPECT_EQ(condition.IsMet(), test.met);
  // Has to work for met and unmet cases alike. No Update comes in between, as that could take the
  // collection condition back.
  condition.ForceComplete();
  EXPECT_TRUE(condition.IsMet());
}

// Worth 4.99, 9.99, 1.99 and 19.99.
const std::vector<const char*> kFour = {"tovrifen_bundle_1", "tovrifen_bundle_2", "tovrifen_coin_pack_1",
                                        "tovrifen_coin_pack_4"};

// LLW with a minimum of 2 is not met, because the win sets the streak to 0 before it is compared;
// WL and then L reach 2 over two visits. LWl loses once in level 40 and once in 41, so it takes
// another l to make 2 in one level. For kFour the average is that of the three dearest, (19.99 +
// 9.99 + 4.99) / 3 = 11.66, which lies between 11.6 and 11.7; all four would give 9.24. An unknown
// product is worth 0 and so fits 0 to 0.
INSTANTIATE_TEST_SUITE_P(
    All, Conditions,
    testing::Values(
        Case{R"({"type": "FailStreakCountConditionConfig", "minFailStreakCount": 2})", {"LLW"}, false},
        Case{R"({"type": "FailStreakCountConditionConfig", "minFailStreakCount": 2})", {"WL", "L"}, true},
        Case{R"({"type": "LevelLoseCountInSessionConditionConfig", "targetLevelLose": 2})", {"LW", "W"}, false},
        Case{R"({"type": "LevelLoseCountInSessionConditionConfig", "targetLevelLose": 2})", {"LW", "L"}, true},
        Case{R"({"type": "LevelWinCountInSessionConditionConfig", "targetLevelWin": 2})", {"LW", "W", "L"}, true},
        Case{R"({"type": "LoseSameLevelConditionConfig", "targetLoseCount": 2})", {"LWl"}, false},
        Case{R"({"type": "LoseSameLevelConditionConfig", "targetLoseCount": 2})", {"LWl", "l"}, true},
        Case{R"({"type": "WinStreakConditionConfig", "winStreakCount": 2})", {"WWL"}, true},
        Case{R"({"type": "WinStreakConditionConfig", "winStreakCount": 2})", {"WL", "W"}, false},
        Case{R"({"type": "WinStreakLostConditionConfig", "minWinStreakCount": 3, "maxWinStreakCount": 5})",
             {""},
             true,
             {},
             4,
             0},
        Case{R"({"type": "WinStreakLostConditionConfig", "minWinStreakCount": 3, "maxWinStreakCount": 5})",
             {""},
             false,
             {},
             6,
             0},
        Case{R"({"type": "WinStreakLostConditionConfig", "minWinStreakCount": 3, "maxWinStreakCount": 5})",
             {""},
             false,
             {},
             4,
             5},
        Case{R"({"type": "AveragePurchaseConditionConfig", "maxAveragePurchase": -1})", {""}, true},
        Case{R"({"type": "AveragePurchaseConditionConfig", "minAveragePurchase": 11.6, "maxAveragePurchase": 11.7})",
             {""},
             true,
             kFour},
        Case{R"({"type": "AveragePurchaseConditionConfig", "minAveragePurchase": 5, "maxAveragePurchase": 9.99})",
             {""},
             false,
             {"tovrifen_bundle_2"}},
        Case{R"({"type": "BiggestPurchaseConditionConfig", "minPurchaseAmount": 7, "maxPurchaseAmount": 13})",
             {""},
             false,
             kFour},
        Case{R"({"type": "BiggestPurchaseConditionConfig", "minPurchaseAmount": 0, "maxPurchaseAmount": 0})",
             {""},
             true,
             {"unknown"}},
        Case{R"({"type": "LTVConditionConfig"})", {""}, true},
        Case{R"({"type": "LTVConditionConfig", "minLTV": 1, "maxLTV": -1})", {""}, false},
        Case{R"({"type": "NoAdsConditionConfig"})", {""}, true},
        Case{R"({"type": "NoAdsConditionConfig", "adsRemoved": true})", {""}, false},
        Case{R"({"type": "PaidUserConditionConfig"})", {""}, false},
        Case{R"({"type": "PaidUserConditionConfig"})", {""}, true, kFour},
        Case{R"({"type": "CollectionConditionConfig"})", {""}, true},
        Case{R"({"type": "CollectionConditionConfig", "enabled": true})", {""}, false}));

TEST(Condition, OnceMetStaysMet) {
  Offer offer;
  // Here the kinds are named by their id, in the Engine dialect, where the cases above give a type
  // in the Authored one.
  ReadJson(R"({"conditions": [{"id": "no_ads_condition"}, {"id": "collection_condition"}]})", offer, Dialect::Engine);
  Condition noAds(*offer.conditions.at(0)), collection(*offer.conditions.at(1));
  GlobalSettings<CollectionRemoteSettings>::Instance().enabled = false;
  for (Condition* one : {&noAds, &collection}) one->Update(nullptr);
  // Both conditions ask for false, so after these two changes neither would be met anew. noAds
  // keeps its flag because Meet does not clear it.
  PurchaseData::Get().adsRemoved = true;
  GlobalSettings<CollectionRemoteSettings>::Instance().enabled = true;
  for (Condition* one : {&noAds, &collection}) one->Update(nullptr);
  EXPECT_TRUE(noAds.IsMet());
  EXPECT_FALSE(collection.IsMet()) << "the one that follows its setting";
}

}  // namespace
