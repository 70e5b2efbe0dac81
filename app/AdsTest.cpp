/*
 * Runs the ad rules and AdUtils against a local publisher and local analytics. Time passes only
 * through frames stepped by hand, so the timers have exact values, and the tests end ads
 * themselves through the publisher's events.
 */
#include "app/Ads.h"

#include <gtest/gtest.h>

#include "app/CustomSceneManager.h"
#include "app/PlayerData.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "services/Settings.h"
#include "services/sdk/PublisherAnalytics.h"
#include "tests/LogCapture.h"

using namespace Vesko;

namespace SDK {
namespace {

// Each test gets a new fixture, with both local services put in place before LoadServices runs.
class AdRules : public testing::Test {
 protected:
  AdRules() {
    PublisherAds::Replace(publisher);
    PublisherAnalytics::Replace(analytics);
    ServiceProvider::LoadServices();
    // Frames of length zero let the start-up run without moving any timer.
    frames(2, 0);
    Game::PlayerData::Get();  // a new player is reported
    // Drops what the start has reported, so a test counts only its own lines.
    analytics.reports.lines.clear();
  }
  static void frames(int count, float seconds = 0.1f) {
    for (int i = 0; i < count; ++i) FrameLoop::Step(seconds);
  }
  static void enter(std::string_view scene) {
    // A failed assertion leaves only this helper; the test that called it goes on.
    ASSERT_TRUE(Scenes::Load(scene));
    Scenes::EnterLoaded();
  }
  static AdSettings& settings() { return GlobalSettings<AdSettings>::Instance(); }
  // The cast is unchecked and relies on the handler in the service being an AdRuleHandler.
  static AdRuleHandler& rules() { return *static_cast<AdRuleHandler*>(AdService::Instance()->adRuleHandler.Get()); }

  LocalAds publisher;
  LocalAnalytics analytics;
};

TEST_F(AdRules, SayWhyNoAdComes) {
  settings() = {.interDisplayIntervalInSeconds = 30, .firstInterDisplayTimeAfterStartInSeconds = 20};
  EXPECT_EQ(rules().SkipInterRules(),
            "* First inter display timer is not completed\n* Inter interval timer is not completed\n");
  // 30 is above the 20 for the first ad and exactly meets the interval, which is enough because
  // the rules ask for less than.
  rules().firstInterDisplayTimer = rules().interIntervalTimer = 30;
  EXPECT_FALSE(rules().SkipInter());

  Game::CustomSceneManager::LoadLevel(6, 1, 1);
  settings().interDisplayLevelFrequency = 2;
  // At level 6 with frequency 2, first level 4 gives 2 % 2 = 0 and no reason, 3 gives 3 % 2 = 1,
  // and 7 lies ahead, so only the level itself is named.
  for (const auto& [first, reason] : {std::pair{4, ""},
                                      {3, "* Inter display level frequency 3%2 => 1 != 0\n"},
                                      {7, "* Before first level to display inter 6 < 7\n"}}) {
    settings().firstLevelToDisplayInter = first;
    EXPECT_EQ(rules().SkipInterRules(), reason) << first;
  }
  // A frequency of 1 adds no reason, which leaves the day and the purchase.
  settings() = {.interDisplayLevelFrequency = 1, .firstDayToDisplayInter = 1};
  Game::PurchaseData::Get().adsRemoved = true;
  EXPECT_EQ(rules().SkipInterRules(), "* Before first day to display inter 0 < 1\nAds Removed\n");
  EXPECT_FALSE(rules().SkipRewarded());
}

// Each of the three conditions is set alone, with the settings cleared in between, to show that
// one is enough.
TEST_F(AdRules, HoldForTheBannerToo) {
  settings() = {};
  EXPECT_FALSE(rules().SkipBanner());
  settings().firstDayToDisplayBanner = 1;
  EXPECT_TRUE(rules().SkipBanner());
  settings() = {.noBanner = true};
  EXPECT_TRUE(rules().SkipBanner());
  settings() = {};
  Game::PurchaseData::Get().adsRemoved = true;
  EXPECT_TRUE(rules().SkipBanner());
}

TEST_F(AdRules, OnlyTimeInLevelsCounts) {
  enter("ui");  // every scene that is no menu is a level
  frames(4, 1);
  EXPECT_EQ(rules().interIntervalTimer, 4);
  // The start of the ad already resets the interval; its end below does so again after 3 more
  // seconds.
  AdService::Instance()->ShowRewarded({}, {});
  EXPECT_EQ(rules().interIntervalTimer, 0);
  frames(3, 1);
  publisher.rewardedEnded(RewardedResult::Skipped);
  EXPECT_EQ(rules().interIntervalTimer, 0);
  enter("MainMenu");
  frames(2, 1);
  // 4 seconds before the ad and 3 during it. The 2 in the menu do not count, and an ad does not
  // reset this timer.
  EXPECT_EQ(rules().firstInterDisplayTimer, 7);
}

// A skipped and a failed ad look the same to the caller, and both are reported as failed.
TEST_F(AdRules, ARewardedAdIsReportedFromTapToEnd) {
  Ecs::World world;
  std::string answers;
  const auto show = [&] {
    AdUtils::ShowRewarded(world, 9, RewardedAdCategory::Income, RewardedAdSource::Shop, "coins",
                          [&](bool watched) { answers += watched ? "watched " : "left "; });
  };
  for (const RewardedResult result : {RewardedResult::Finished, RewardedResult::Skipped, RewardedResult::Failed}) {
    show();
    publisher.rewardedEnded(result);
  }
  EXPECT_EQ(answers, "watched left left ");
  EXPECT_EQ(publisher.calls.Last(), "show rewarded Income Shop coins");
  publisher.hasAds = false;
  show();
  EXPECT_EQ(answers, "watched left left ") << "without an ad nobody is told but the player";
  // Which popup comes depends on whether the machine is online.
  EXPECT_TRUE(FindObject("NoAdsToDisplayPopup") || FindObject("NoInternetConnectionPopup"));
  // Three ads with two reports each, and a last tap that found no ad: 7 lines.
  const std::vector<std::string> expected{"tapped", "completed", "tapped", "failed", "tapped", "failed", "tapped"};
  // Stops the test on a wrong number, as the loop below indexes both lists.
  ASSERT_EQ(analytics.reports.lines.size(), expected.size());
  for (std::size_t i = 0; i < expected.size(); ++i)
    EXPECT_EQ(analytics.reports.lines[i], "event rw_ad_" + expected[i] + " level 9 type=coins");
}

TEST_F(AdRules, AnInterstitialSaysWhereItCame) {
  settings() = {};
  bool closed = false;
  AdUtils::ShowInter(InterstitialAdSource::LevelComplete, [&] { closed = true; });
  EXPECT_EQ(publisher.calls.Last(), "show interstitial LevelComplete");
  // The callback waits for the ad to be dismissed, not merely shown.
  publisher.interstitialDismissed();
  EXPECT_TRUE(closed);
}

}  // namespace
}  // namespace SDK
