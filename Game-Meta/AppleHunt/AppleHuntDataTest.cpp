/*
 * Checks the rules of the hunt without a menu: how rivals play on through time, how places and
 * gift steps follow from apple counts, and when a session is begun, kept or cleared. Settings()
 * hands out the instance the hunt itself reads, so a test changes the rules by writing to it
 * before the call it checks.
 */
#include "Game-Meta/AppleHunt/AppleHuntData.h"

#include <gtest/gtest.h>

#include "app/ProgressData.h"
#include "app/TimeManager.h"
#include "engine/Json.h"
#include "services/Clock.h"
#include "services/Settings.h"
#include "tests/LogCapture.h"

using namespace Vesko;

namespace Game {
namespace {

AppleHuntSettings& Settings() {
  return GlobalSettings<AppleHuntSettings>::Instance();
}

// Plays two levels of 60 s in each of three sittings, an hour apart, and wins them all.
BotSettingsAppleHunt Clockwork() {
  return {"clockwork", {3, 4}, {1, 2}, {30, 30}, {60, 60}, {1.5f, 1.5f}, {60, 60}, 100, 100, 100, 100, 100};
}

TEST(AppleHunt, ARivalLivesTheSameHoweverOftenOneLooks) {
  const DateTime start = DateTime::FromDate(2026, 3, 10, 12);
  // Each call plays a fresh rival through the same time in equal looks. Two days in 10000 looks
  // make steps of 17.28 s, shorter than one level, so levels are also cut by a look.
  const auto livesFor = [&](TimeSpan time, int looks) {
    OtherPlayerAppleHunt rival{.totalSessionCount = 3, .lastUpdateTimeTick = start.ticks};
    rival.firstSessionTimerTick = TimeSpan::FromMinutes(30).ticks;
    for (int i = 1; i <= looks; ++i) rival.Simulate(start + TimeSpan{time.ticks / looks * i}, Clockwork());
    return rival;
  };
  const OtherPlayerAppleHunt once = livesFor(TimeSpan::FromDays(2), 1), often = livesFor(TimeSpan::FromDays(2), 10000);
  EXPECT_EQ(WriteJson(once, Dialect::Document), WriteJson(often, Dialect::Document));
  EXPECT_EQ(once.state, OtherPlayerStateAppleHunt::Finished);
  EXPECT_EQ(once.collectedApple, 1 + 5 + 10 + 20 + 100 + 100);

  // The second level was begun within the minute and a half.
  EXPECT_EQ(livesFor(TimeSpan::FromMinutes(31.9), 1).collectedApple, 1);
  // Half an hour of waiting and two levels of 60 s make exactly 32 minutes: a level counts at the
  // very moment it ends, and 1 + 5 apples are in.
  EXPECT_EQ(livesFor(TimeSpan::FromMinutes(32), 1).collectedApple, 6);
  EXPECT_EQ(livesFor(TimeSpan::FromMinutes(32), 1).state, OtherPlayerStateAppleHunt::Idle);
}

TEST(AppleHunt, ARivalWhoseLevelsTakeNoTimeStillComesToAnEnd) {
  BotSettingsAppleHunt hasty = Clockwork();
  hasty.levelDurationRangeSeconds = {0, 0};
  OtherPlayerAppleHunt rival{.lastUpdateTimeTick = 0, .firstSessionTimerTick = 0};
  rival.Simulate({TimeSpan::kDay}, hasty);
  // Ninety wins: four on the way up and 86 at the top multiplier. Levels of no length do not move
  // the clock, so this also shows that Simulate returns.
  EXPECT_EQ(rival.collectedApple, 1 + 5 + 10 + 20 + 86 * 100);
}

TEST(AppleHunt, WhoHasAsManyApplesStandsAhead) {
  AppleHuntSessionData session;
  EXPECT_EQ(session.GetPlayerOrder(), 1);
  for (const int apples : {30, 40, 30, 10}) session.otherPlayers.push_back({.collectedApple = apples});
  // A tie counts against the player: with 30 apples the 40 and both 30s are ahead, which makes 4,
  // while 31 passes the two 30s and makes 2.
  for (const auto& [apples, order] : {std::pair{30, 4}, {31, 2}, {41, 1}, {0, 5}}) {
    session.collectedApple = apples;
    EXPECT_EQ(session.GetPlayerOrder(), order) << apples;
  }
}

TEST(AppleHunt, ApplesFillOneGiftAfterTheOther) {
  Settings().giftSteps = {{1, 10}, {2, 20}, {3, 30}};
  // Of 35 apples the first step takes 10 and the second 20, which leaves {2, 5}. Exactly 10
  // already moves on to {1, 0}. From 60 on the index is one past the last step and the count stays
  // at 30.
  const std::tuple<int, AppleHuntGiftStepProgress, bool> cases[] = {{0, {0, 0}, false},  {10, {1, 0}, false},
                                                                    {35, {2, 5}, false}, {59, {2, 29}, false},
                                                                    {60, {3, 30}, true}, {999, {3, 30}, true}};
  for (const auto& [apples, progress, isDone] : cases) {
    const AppleHuntSessionData session{.collectedApple = apples};
    EXPECT_EQ(session.GetGiftStepProgressFromCollectedApples(), progress) << apples;
    EXPECT_EQ(session.GetGiftStepProgressFromCollectedApples().IsAllStepsCompleted(), isDone) << apples;
  }
}

TEST(AppleHunt, WhoWasGoodLatelyMeetsBetterRivals) {
  AppleHuntSettings& settings = Settings();
  settings.lastSessionCountToChangeDifficulty = 2;
  settings.customSessionSettingsArray.resize(2);
  settings.customSessionSettingsArray[0].difficultyName = "hard";
  settings.customSessionSettingsArray[0].requirementRanksFromPreviousSessions = {1, 2, 3};
  settings.customSessionSettingsArray[1].difficultyName = "easy";
  settings.customSessionSettingsArray[1].requirementRanksFromPreviousSessions = {7, 8};
  settings.standardSessionSettings.difficultyName = "standard";
  // Only the last two ranks count, and both must fit: {5, 1, 7} is neither hard nor easy, and a
  // single rank is too few.
  const std::pair<std::vector<int>, std::string> cases[] = {
      {{}, "standard"}, {{1}, "standard"}, {{5, 1, 2}, "hard"}, {{5, 1, 7}, "standard"}, {{1, 7, 7}, "easy"}};
  for (const auto& [ranks, name] : cases) EXPECT_EQ(settings.GetSessionByPrevRanks(ranks).difficultyName, name);

  AppleHuntData hunt;
  // A rank is added after the check, so it bears on the next session: the third sees 1 and 2, the
  // fourth 2 and 3. Both are hard, so the streak falls to 1 and rises to 2.
  for (const auto& [rank, streak] : {std::pair{1, 1}, {2, 2}, {3, 1}, {1, 2}}) {
    hunt.StartNewSession();  // standard twice, then hard
    EXPECT_EQ(hunt.difficultyStreak, streak) << hunt.lastSessionDifficultyName;
    hunt.completedSessionRanks.push_back(rank);
  }
}

TEST(AppleHunt, BeginsWithAnAppleAndRivalsOfDifferentNames) {
  AppleHuntData& hunt = AppleHuntData::Get();
  hunt.StartNewSession();
  const auto& rivals = hunt.sessionData.otherPlayers;
  EXPECT_EQ(rivals.size(), 19U);
  std::set<int> names;
  for (const OtherPlayerAppleHunt& rival : rivals) names.insert(rival.nameIdx);
  EXPECT_EQ(names.size(), rivals.size());
  EXPECT_EQ(hunt.sessionData.collectedApple, 1);
  EXPECT_EQ(hunt.eventTimer.GetDuration().ticks, TimeSpan::kDay);
  EXPECT_FALSE(hunt.IsSessionOver());
}

TEST(AppleHunt, ChangedGiftsBeginANewSession) {
  ProgressData::Get().lastUnlockedLevel = Settings().unlockReachedLevel;
  AppleHuntData& hunt = AppleHuntData::Get();
  hunt.CheckSession();
  EXPECT_FALSE(hunt.eventTimer.IsInitialized()) << "the first session begins with the lesson";
  hunt.StartNewSession();
  hunt.tutorialShown = true;
  hunt.sessionData.collectedApple = 50;
  hunt.CheckSession();
  EXPECT_EQ(hunt.sessionData.collectedApple, 50);
  Settings().giftSteps.pop_back();
  // While the time is frozen CheckSession puts the new session off; the next check with a known
  // time begins it.
  TimeManager::Freeze();
  hunt.CheckSession();
  EXPECT_EQ(hunt.sessionData.collectedApple, 50) << "it is not known yet on which day";
  TimeProvider::ResetTimeProvider();
  hunt.CheckSession();
  EXPECT_EQ(hunt.sessionData.collectedApple, 1);
  EXPECT_TRUE(hunt.tutorialShown);

  hunt.completedSessionRanks = {4};
  Settings().enabled = false;
  hunt.CheckSession();
  EXPECT_FALSE(hunt.tutorialShown || hunt.eventTimer.IsInitialized());
  EXPECT_EQ(hunt.completedSessionRanks, std::vector{4});
}

TEST(AppleHunt, WhatTheSettingsNoLongerHaveDoesNoHarm) {
  AppleHuntData hunt;
  hunt.StartNewSession();
  hunt.sessionData.streakIdx = 4;
  hunt.sessionData.otherPlayers[0].streakIdx = -3;
  hunt.sessionData.playerShownProgress.stepIndex = 90;
  Settings().streakMultiplier = {1, 2};
  // Indices from longer settings are drawn into the present range: with two multipliers 4 becomes
  // 1, and -3 becomes 0. The step index may equal the number of steps, as that is where finished
  // gifts stand.
  hunt.OnAfterPlayerLoaded();
  EXPECT_EQ(hunt.sessionData.streakIdx, 1);
  EXPECT_EQ(hunt.sessionData.otherPlayers[0].streakIdx, 0);
  EXPECT_EQ(hunt.sessionData.playerShownProgress.stepIndex, std::ssize(Settings().giftSteps));

  LogCapture log;
  Settings().standardSessionSettings.botIds = {"nobody", "Casual"};
  hunt.StartNewSession();
  EXPECT_EQ(hunt.sessionData.otherPlayers.size(), 1U);
  EXPECT_TRUE(log.Has("Bot settings with id nobody not found"));
}

}  // namespace
}  // namespace Game
