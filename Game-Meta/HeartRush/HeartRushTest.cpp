/*
 * Drives the race by a clock that is set by hand, since hours, rivals' wins and the end all follow
 * from the time. The first two tests work on HeartRushData alone: they set a time, call Update and
 * read the state. The last goes through the menu, where the start popup leads to the leaderboard
 * and its claim button to the coins.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/Events/Leaderboard.h"
#include "Game-Meta/HeartRush/HeartRushData.h"
#include "Game-Meta/HeartRush/HeartRushSystem.h"
#include "engine/Templates.h"
#include "tests/MenuRun.h"

using namespace Vesko;

namespace Game {
namespace {

using enum HeartRushEventState;

// Noon lies within the opening hours that the cases below allow, so a race can begin.
const DateTime kSaturday = DateTime::FromDate(2026, 3, 14, 12);

TEST(HeartRush, CanBeStartedInItsHoursOnly) {
  // The cases sit close to the edges: on the 14th it is shut at 7:59 and open at 8:00. The night
  // between the days is not open throughout, as 23:30 is shut and 3:00 is open again.
  const std::tuple<int, int, int, bool> cases[] = {{14, 7, 59, false}, {14, 8, 0, true},   {14, 23, 30, false},
                                                   {15, 3, 0, true},   {15, 22, 1, false}, {16, 12, 0, false}};
  for (const auto& [day, hour, minute, isOpen] : cases) {
    TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, day, hour, minute));
    EXPECT_EQ(HeartRushData::Get().GetAvailableState() == EventVisibility::ShowUnlocked, isOpen) << day << " " << hour;
  }
}

TEST(HeartRush, RivalsWinAtTheirOwnPaceUntilTheEnd) {
  TestTimeProvider::SetDateTime(kSaturday);
  HeartRushData& race = HeartRushData::Get();
  CurrencyBase& points = GetCurrency(CurrencyType::HeartRushWinPoint);
  // Points earned outside a race must be dropped, or a player would enter with a lead.
  points.Increase(3);
  EXPECT_EQ(points.RealValue(), 0) << "there is no race";
  race.StartHeartRush();
  ASSERT_EQ(race.racers.size(), 10U);
  for (const HeartRushRacer& racer : race.racers) {
    if (racer.isPlayer) continue;
    EXPECT_GE(racer.timer.durationTicks, 6 * TimeSpan::kMinute);
    EXPECT_LT(racer.timer.durationTicks, 10 * TimeSpan::kMinute);
  }
  // One pace for the nine rivals makes the end exact. Eight wins take 56 minutes and the ninth
  // would come at 63, so 8 wins after three hours show that they stop with the race.
  for (HeartRushRacer& racer : race.racers)
    if (!racer.isPlayer) racer.timer.durationTicks = 7 * TimeSpan::kMinute;
  points.Increase(8);
  TestTimeProvider::SetDateTime(kSaturday + TimeSpan::FromHours(3));
  race.Update();
  EXPECT_EQ(race.eventState, Finished);
  EXPECT_EQ(race.PlayerStanding(), 1) << "ahead of those who have as many";
  EXPECT_EQ(race.racers.back().winPoint, 8);
  // A second Update at the same time must add no wins to a race that is over.
  race.Update();
  EXPECT_EQ(race.racers.back().winPoint, 8);
  // A day later the unclaimed race gives way to Idle without a click.
  TestTimeProvider::SetDateTime(kSaturday.AddDays(1));
  race.Update();
  EXPECT_EQ(race.eventState, Idle);
}

TEST(HeartRush, FromItsPopupToTheGift) {
  MenuRun menu(kSaturday);
  HeartRushSystem& system = menu.Systems().Get<HeartRushSystem>();
  // The system is updated by hand before the menu's frame, so a click set just before is seen in
  // that same step.
  const auto frames = [&](int count) {
    for (int i = 0; i < count; ++i) {
      system.Update();
      menu.Frames(1);
    }
  };
  const auto click = [&](const Ref<UI::ButtonMono>& button) {
    button->clicked = true;
    frames(1);
  };
  Instantiate(menu.GetWorld(), GetTemplate("HeartRushStartPopup"));
  frames(30);
  click(menu.The<HeartRushStartEventPopupComp>().startButton);
  frames(700);
  ASSERT_TRUE(menu.Has<HeartRushPopupComp>());
  EXPECT_FALSE(menu.Has<HeartRushStartEventPopupComp>());
  EXPECT_EQ(HeartData::Get().State(), HeartState::Unlimited);
  EXPECT_EQ(menu.GetWorld().Q().Include<PlayerCardComp>().NumberOfEntities(), 10);

  // Rivals need six minutes or more for a win, so 50 is far beyond what they reach in about an
  // hour.
  GetCurrency(CurrencyType::HeartRushWinPoint).Increase(50);
  TestTimeProvider::SetDateTime(kSaturday + TimeSpan::FromHours(2));
  frames(2);
  // The coins are read just before the click, so that the difference is the gift alone.
  const int coins = GoldCoin::Instance().RealValue();
  click(menu.The<HeartRushPopupComp>().claimButton);
  frames(2);
  EXPECT_EQ(GoldCoin::Instance().RealValue(), coins + 100);
  EXPECT_EQ(HeartRushData::Get().eventState, FinishedWaitingForNext);
}

}  // namespace
}  // namespace Game
