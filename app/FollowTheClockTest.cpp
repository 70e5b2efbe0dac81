/*
 * Moves the game's clock by hours, as a flight, a frozen clock or a stay outside the game does,
 * and checks that timers neither gain nor lose by it. A test sets the time, starts timers in the
 * player's data, moves the clock, lets frames run or calls FollowTheClock itself, and compares the
 * time left. Where local time and UTC are both given, UTC tells how much time has really passed,
 * and the difference is the zone. Rivals in the events are held to the same rule by the event's
 * own clock.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/Heart.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/MineDash/MineDashData.h"
#include "Game-Meta/SessionEvent/SessionEventData.h"
#include "Game-Meta/WipeOut/WipeOutData.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "app/PlayerData.h"
#include "app/TimeManager.h"
#include "engine/Preferences.h"
#include "tests/AllEvents.h"

using namespace Vesko;

namespace Game {
namespace {

// Unlimited boosters start to run only for a player who has got far enough, so tests that measure
// a running one call this first.
void unlockBoosters() {
  ProgressData::Get().lastUnlockedLevel = 20;
}

const DateTime kNoon = DateTime::FromDate(2026, 3, 10, 12), kNineHoursWest = DateTime::FromDate(2026, 3, 10, 3);

TEST(FollowTheClock, AFlightWestMakesNoUnlimitedBoostersLonger) {
  TestTimeProvider::SetDateTime(kNoon);
  unlockBoosters();
  BoosterData::Get().EarnUnlimitedBooster(BoosterType::TimeBooster, TimeSpan::FromMinutes(10));
  MenuRun menu(kNineHoursWest);
  menu.Frames(30);
  // An end kept at 12:10 would, seen from 03:00, leave 550 minutes instead of 10.
  EXPECT_LE(BoosterData::Get().UnlimitedTimeLeft(BoosterType::TimeBooster).TotalMinutes(), 10);
}

TEST(FollowTheClock, AFlightCostsNoTime) {
  // UTC stays at 12:00 and only the local clock moves: zone -8 shows 04:00, zone 9 shows 21:00.
  // The one frame lets the game notice the change.
  const auto fly = [](int zoneInHours) {  // in no time
    const DateTime utc = DateTime::FromDate(2026, 3, 10, 12);
    TimeProvider::ChangeTimeProvider(
        std::make_shared<TestTimeProvider>(DateTime{utc.ticks + zoneInHours * TimeSpan::FromHours(1).ticks}, utc));
    FrameLoop::Step(1.0f / 60);
  };
  unlockBoosters();
  // Emptied so that exactly the 60 minutes earned below are left to measure.
  HeartData::Get().unlimitedTimer = {};
  fly(-8);
  Heart::Instance().EarnUnlimitedHeart(TimeSpan::FromMinutes(60));
  BoosterData::Get().EarnUnlimitedBooster(BoosterType::TimeBooster, TimeSpan::FromMinutes(30));
  ContestTimer& race = MineDashData::Get().sessionTimer;
  race.Start(TimeProvider::Now(), TimeSpan::FromHours(5));
  // The race's own clock, by which its rivals move. It must read the same in each zone, or a
  // flight would let them run ahead or stand still.
  const DateTime forItsRivals = race.Now();
  WipeOutData::Get().StartNewSession(WipeOutVersion::Default);
  const WipeOutSession& pond = *WipeOutData::Get().activeSession;
  const int others = pond.GetRemainingOtherPlayerCount(3);
  // Starting from -8, these are jumps of +9, +8, -17 and -3 hours, so both directions and a change
  // of date are covered.
  for (const int zone : {1, 9, -8, -11}) {
    fly(zone);
    EXPECT_DOUBLE_EQ(HeartData::Get().UnlimitedTimeLeft().TotalMinutes(), 60) << zone;
    EXPECT_DOUBLE_EQ(BoosterData::Get().UnlimitedTimeLeft(BoosterType::TimeBooster).TotalMinutes(), 30) << zone;
    EXPECT_DOUBLE_EQ(race.TimeLeft(TimeProvider::Now()).TotalMinutes(), 300) << zone;
    EXPECT_EQ(race.Now(), forItsRivals) << zone;
    EXPECT_DOUBLE_EQ(pond.sessionTimer.GetTimeLeftOfFirst().TotalMinutes(), 24 * 60) << zone;
    EXPECT_EQ(pond.GetRemainingOtherPlayerCount(3), others) << zone;
  }
  ASSERT_TRUE(PlayerData::SaveImmediately());
  // From here on the timers come from what was saved in zone -11. The game wakes in zone 9, 20
  // hours ahead by the local clock, though no time has passed by UTC.
  App::Reset();
  fly(9);  // while the game was closed
  PlayerData::FollowTheClock();
  EXPECT_DOUBLE_EQ(HeartData::Get().UnlimitedTimeLeft().TotalMinutes(), 60);
  EXPECT_DOUBLE_EQ(MineDashData::Get().sessionTimer.TimeLeft(TimeProvider::Now()).TotalMinutes(), 300);
  EXPECT_EQ(MineDashData::Get().sessionTimer.Now(), forItsRivals);
}

TEST(FollowTheClock, AFlightWestMakesNoLuckyTimeLonger) {
  TestTimeProvider::SetDateTime(kNoon);
  auto& settings = GlobalSettings<SessionEventRemoteSettings>::Instance();
  settings.enableAfterReachedLevel = 1;
  // A certain prize, so that the test does not hang on chance.
  settings.prizingProbabilityAfterConditionMet = 100;
  SessionEventData& lucky = SessionEventData::Get();
  lucky.StartNewDay();
  lucky.state = SessionEventState::Prize;
  ASSERT_TRUE(lucky.TryToGivePrize(ConditionGroup::Win));
  // Noted before the flight, so the test needs no knowledge of how long a prize lasts.
  const double minutes = lucky.prizeTimer.GetTimeLeftOfFirst().TotalMinutes();
  MenuRun menu(kNineHoursWest);
  menu.Frames(30);
  EXPECT_LE(lucky.prizeTimer.GetTimeLeftOfFirst().TotalMinutes(), minutes);
}

TEST(FollowTheClock, AFlightWestMakesNoPauseLonger) {
  TestTimeProvider::SetDateTime(kNoon);
  JoinAllEvents();
  ProgressData::Get().lastUnlockedLevel = ProgressData::Get().realLastUnlockedLevel = 120;
  WipeOutData& pond = WipeOutData::Get();
  pond.periodTimer.StartDaily(kNoon, 0, 0, 0);
  pond.StepFail();
  pond.inActiveSession = false;  // its popup was seen
  SessionEventData& lucky = SessionEventData::Get();
  lucky.StartNewDay();
  // State and timer are set together by hand, as if a prize had just ended.
  lucky.state = SessionEventState::Cooldown;
  lucky.cooldownTimer.Start(TimeSpan::FromMinutes(30));
  MenuRun menu(kNineHoursWest);
  menu.Frames(30);
  // A pause that ends at 12:30 would last 570 minutes when seen from 03:00.
  EXPECT_LE(pond.sessionFailedTimer.GetTimeLeftOfFirst().TotalMinutes(), 30);
  EXPECT_LE(lucky.cooldownTimer.GetTimeLeftOfFirst().TotalMinutes(), 30);
}

// At noon.
MenuRun JoinRaceAndHunt() {
  // The clock is set before anything is joined, so that the timers and the rivals start from noon.
  TestTimeProvider::SetDateTime(kNoon);
  JoinAllEvents();
  OpenAlone<MineDashSettings>();
  MenuRun menu(kNoon);
  MineDashData::Get().StartNewStage(menu.GetWorld(), MineDashSettings::Get().GetStageSettings(1));
  menu.Frames(3);
  return menu;
}

TEST(FollowTheClock, AFlightWestMakesNoDayLongerAndHoldsNoRivals) {
  MenuRun menu = JoinRaceAndHunt();
  const MineDashData& race = MineDashData::Get();

  DateTime now = kNoon;
  // The steps add up: noon on 10 March becomes 16:00 on the 9th, then 15:00 on the 8th. The first
  // step is shorter than a day, the second longer.
  for (const int hours : {20, 25}) {
    now = now - TimeSpan::FromHours(hours);
    TestTimeProvider::SetDateTime(now);
    menu.Frames(3);
    EXPECT_LE(race.sessionTimer.TimeLeft(now).ticks, TimeSpan::kDay);
    EXPECT_LE(AppleHuntData::Get().eventTimer.TimeLeft(now).ticks, TimeSpan::kDay);
    // A rival whose last update lay in the future would stand still until the clock had caught up
    // with it.
    for (const OtherPlayerDataMineDash& rival : race.stageData.otherPlayerDataList)
      EXPECT_LE(rival.updateTimeTick, race.sessionTimer.Now().ticks);
    for (const OtherPlayerAppleHunt& rival : AppleHuntData::Get().sessionData.otherPlayers)
      EXPECT_LE(rival.lastUpdateTimeTick, AppleHuntData::Get().eventTimer.Now().ticks);
  }
}

// Until the time is known, the clock stands where the player last left. After a crash that is before all he has joined.
TEST(FollowTheClock, NoRivalLivesAnHourTwice) {
  MenuRun menu = JoinRaceAndHunt();
  // The frozen clock will stand at 03:00, nine hours before the race and the hunt were joined.
  Preferences::SetText("TimeSyncManager.LastSavedFrozenDateNow", std::to_string(kNineHoursWest.ticks));
  TimeManager::Freeze();
  menu.Frames(3);
  TestTimeProvider::SetDateTime(kNoon);
  // No frame has run since the clock went back to noon, so this is what the frozen frames left.
  // Had they set the rivals to 03:00, the nine hours up to noon would be played a second time.
  for (const OtherPlayerDataMineDash& rival : MineDashData::Get().stageData.otherPlayerDataList)
    EXPECT_EQ(rival.updateTimeTick, kNoon.ticks);
  for (const OtherPlayerAppleHunt& rival : AppleHuntData::Get().sessionData.otherPlayers)
    EXPECT_EQ(rival.lastUpdateTimeTick, kNoon.ticks);
}

TEST(FollowTheClock, TheWidestFlightEndsNoPondHop) {
  WipeOutData& pond = WipeOutData::Get();
  for (const int minute : {0, 2, 4}) {
    const DateTime utc = DateTime::FromDate(2026, 3, 10, 12, minute);
    // The zones are 25 hours apart: the session starts at 02:00 on 11 March, and two minutes later
    // the local clock shows 01:02 on the 10th.
    const TimeSpan zone = TimeSpan::FromHours(minute == 0 ? 14 : -11);
    TimeProvider::ChangeTimeProvider(std::make_shared<TestTimeProvider>(utc + zone, utc));
    PlayerData::FollowTheClock();
    if (minute == 0) pond.StartNewSession(WipeOutVersion::Default);
    pond.FollowTheClock();
    EXPECT_TRUE(pond.IsWipeOutCurrentlyBeingPlayed()) << minute;
  }
}

// The phone's zone can be changed at any time, and no server corrects that.
TEST(FollowTheClock, WhoFliesToAndFroFindsEachDayOnce) {
  using Quota = WipeOutData::DailyQuotaState;
  WipeOutData& pond = WipeOutData::Get();
  int days = 0;
  // At 10:30 UTC the two zones show 23:30 on the 9th and 00:30 on the 11th; at 12:30 they show
  // 01:30 on the 10th and 02:30 on the 11th.
  for (const int hour : {10, 12})  // the widest flight goes over two midnights, or over one
    for (const int zone : {-11, 14, -11, 14, -11, 14}) {
      const DateTime utc = DateTime::FromDate(2026, 3, 10, hour, 30);
      TimeProvider::ChangeTimeProvider(
          std::make_shared<TestTimeProvider>(DateTime{utc.ticks + zone * TimeSpan::FromHours(1).ticks}, utc));
      PlayerData::FollowTheClock();
      pond.FollowTheClock();
      // The quota is used up at once, so finding it available again means that a new day was
      // granted. Twelve landings on three dates may bring two.
      days += std::exchange(pond.dailyQuotaState, Quota::Won) == Quota::Available;
    }
  EXPECT_EQ(days, 2);
}

// Until the server has told the time, the clock stands where the player left.
TEST(FollowTheClock, WhatIsBoughtOutsideTheGameLastsItsTime) {
  // A timer already running would add to the hour that is measured.
  HeartData::Get().unlimitedTimer = {};
  unlockBoosters();
  MenuRun menu;
  menu.Frames(20);
  TimeProvider::ChangeTimeProvider(std::make_shared<TimeProviderWithTimeOffset>(TimeSpan::FromMinutes(-60)));
  // Leaving and coming back freezes the clock, here with a provider set an hour back.
  TellFocus(false);
  TellFocus(true);
  ASSERT_TRUE(TimeProvider::IsFrozen());
  Heart::Instance().EarnUnlimitedHeart(TimeSpan::FromMinutes(60));
  BoosterData::Get().EarnUnlimitedBooster(BoosterType::TimeBooster, TimeSpan::FromMinutes(60));
  // In these frames the clock is released and jumps ahead. An hour counted from the frozen time
  // would be over at once.
  menu.Frames(20);
  ASSERT_FALSE(TimeProvider::IsFrozen());
  EXPECT_NEAR(HeartData::Get().UnlimitedTimeLeft().TotalMinutes(), 60, 1);
  EXPECT_NEAR(BoosterData::Get().UnlimitedTimeLeft(BoosterType::TimeBooster).TotalMinutes(), 60, 1);
}

// The shop sells them to everybody.
TEST(FollowTheClock, UnlimitedBoostersWaitForThePlayersFirstBooster) {
  BoosterData& boosters = BoosterData::Get();
  boosters.EarnUnlimitedBooster(BoosterType::TimeBooster, TimeSpan::FromMinutes(60));
  // Two days are far more than the hour earned, so any time left shows that it has not begun to
  // run.
  MenuRun menu(TimeProvider::Now().AddDays(2));
  menu.Frames(3);
  EXPECT_FALSE(boosters.IsUnlimitedState(BoosterType::TimeBooster));
  EXPECT_NEAR(boosters.UnlimitedTimeLeft(BoosterType::TimeBooster).TotalMinutes(), 60, 1);
  unlockBoosters();
  menu.Frames(3);
  EXPECT_NEAR(boosters.UnlimitedTimeLeft(BoosterType::TimeBooster).TotalMinutes(), 60, 1);
}

// A gift from outside, to a player who was away for two hours.
TEST(FollowTheClock, UnlimitedBoostersThatWaitInTheDocumentLastTheirTime) {
  unlockBoosters();
  // Put straight into the document, without EarnUnlimitedBooster, so it is the game that must turn
  // it into a running timer.
  PlayerData::Get().boosterData.unclaimedUnlimitedByMinutesTimeBooster = 60;
  ASSERT_TRUE(PlayerData::SaveImmediately());
  App::Reset();
  const TimeSpan away = TimeSpan::FromMinutes(120);
  // Both clocks are stored two hours back. An hour started on them would have ended an hour ago by
  // the real time.
  Preferences::SetText("TimeSyncManager.LastSavedFrozenDateNow",
                       std::to_string((DateTime::SystemLocal() - away).ticks));
  Preferences::SetText("TimeSyncManager.LastSavedFrozenDateNowUtc",
                       std::to_string((DateTime::SystemUtc() - away).ticks));
  MenuRun menu;
  menu.Frames(20);
  ASSERT_FALSE(TimeProvider::IsFrozen());
  EXPECT_NEAR(BoosterData::Get().UnlimitedTimeLeft(BoosterType::TimeBooster).TotalMinutes(), 60, 1);
}

}  // namespace
}  // namespace Game
