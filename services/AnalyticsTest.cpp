/*
 * Drives the analytics calls and checks the text that a local publisher records for them. The
 * fixture loads the services and then swaps in its own LocalAnalytics, so that a call ends in a
 * report which Last() reads back. An empty Last() means that nothing has arrived. The run mode is
 * shared by all tests and has to be set before LoadServices, so a test that changes it also puts
 * it back.
 */
#include <gtest/gtest.h>

#include "engine/RunMode.h"
#include "services/AnalyticsEvent.h"
#include "services/AnalyticsUtils.h"
#include "services/CommonEvents.h"
#include "services/sdk/PublisherAnalytics.h"
#include "tests/LogCapture.h"

namespace {

using namespace SDK;

struct Analytics : testing::Test {
  Analytics() {
    Vesko::ServiceProvider::LoadServices();
    PublisherAnalytics::Replace(publisher);
  }
  ~Analytics() override { Vesko::runMode = Vesko::RunMode::Device; }
  std::string Last() const { return publisher.reports.Last(); }
  LocalAnalytics publisher;
};

TEST_F(Analytics, ReachThePublisherUnderItsOwnNames) {
  AnalyticsUtils::LevelStarted(12, "017", 250, true);
  EXPECT_EQ(Last(), "level_started level 12 id LOOP_017 gold_coin=250");
  AnalyticsUtils::LevelCompleted(12, "017", 12.5f, 4, false, 2, 3);
  EXPECT_EQ(Last(), "level_completed level 12 id 017 heart=4 time=12.5 adventurers_gift_step=2 Cw_streak=3");
  // Three left of eight makes 3 / 8 * 100 = 37.5. The report lists heart before reason although
  // LevelFailed sets them the other way round, so the order of the Set calls does not decide the
  // order here.
  AnalyticsUtils::LevelFailed(12, "017", "OutOfTime", 4, false, 2, 8, 3, true);
  EXPECT_EQ(
      Last(),
      "level_failed level 12 id 017 heart=4 reason=OutOfTime fail_remaining_level_percentage=37.5 island_quest_active=True adventurers_gift_step=2");
  // The last two arguments are the snake counts. An initial count of 0 is reported as 0 percent
  // and not divided by.
  AnalyticsUtils::KeepPlayingPurchased(12, 1, 2, 3, 4, 5, 0, 0);
  EXPECT_EQ(
      Last(),
      "event keep_playing_purchased level 12 gold_coin=1 heart=2 fail_count=3 adventurers_gift_step=4 island_quest_step=5 fail_remaining_level_percentage=0");
  AnalyticsUtils::HeartRefillClicked(12);
  EXPECT_EQ(Last(), "event heartrefill_clicked level 12");
  AnalyticsUtils::RarePackInHardLevel(12, false);
  EXPECT_EQ(Last(), "event collection_rare_pack_in_hard_level level 12 claimed=0");
  AnalyticsUtils::BoosterTransaction(12, "Hammer", -1, 2, "used");
  EXPECT_EQ(Last(), "transaction booster_Hammer level 12 amount=-1 final_amount=2 source=used");
}

TEST_F(Analytics, WhatThePublisherDoesNotKnowStaysHere) {
  LogCapture log;
  Vesko::CommonEvents::Inter("start", Vesko::ShowAdResult::Show, 3);
  EXPECT_EQ(Last(), "");
}

struct Renamer : Vesko::BehaviourOf<Renamer, Vesko::ParameterMapModifierBase> {
  void Modify(Vesko::ParameterMap& event) override { event.Set(KeyCustom::BoosterType, std::string("Secret")); }
};
VES_FIELDS(Renamer)
VES_BEHAVIOURS(Renamer)

TEST_F(Analytics, AModifierSeesThemFirst) {
  auto& service = *Vesko::AnalyticsService::Instance();
  service.parameterMapModifier = service.Owner().Add<Renamer>();
  AnalyticsUtils::BoosterUsed(3, "Hammer");
  EXPECT_EQ(Last(), "event booster_used level 3 booster_type=Secret");
}

TEST_F(Analytics, AFaultyEventIsLoggedAndNotSent) {
  LogCapture log;
  // Without a booster type the whole event is dropped, not just the one field.
  Event("booster_used").Send(3);
  EXPECT_TRUE(log.Has("Key not found: booster_type"));
  EXPECT_EQ(Last(), "");
}

TEST(ServiceProvider, EachRunModeHasItsHandlers) {
  Vesko::runMode = Vesko::RunMode::Development;
  Vesko::ServiceProvider::LoadServices();
  // The mode is back at Device before the checks, yet the log handler still answers below:
  // handlers are chosen while loading, not while sending.
  Vesko::runMode = Vesko::RunMode::Device;
  const auto& services = Vesko::ServiceProvider::Instance()->Owner();
  EXPECT_NE(services.FindChild("AnalyticsService/Publisher DISABLED"), nullptr);
  EXPECT_TRUE(services.FindChild("AnalyticsService/Log")->ActiveInHierarchy());
  LogCapture log;
  AnalyticsUtils::AdventurersGiftStreakLost(7, 2);
  EXPECT_TRUE(log.Has(
      "[EditorAnalyticsHandler] adventurers_gift_streak_lost Params: event_name_common_key:adventurers_gift_streak_lost, "
      "level_no_common_key:7, adventurers_gift_step:2, "));
}

}  // namespace
