/*
 * Checks the race in two ways: on its data alone, by moving a test clock and calling Update, and
 * through a simulated menu whose frames, taps and popups are driven by hand. The fixture resets
 * the session and fixes the time. A test then typically joins a stage with rivals of a chosen win
 * rate, wins levels or lets time pass, and looks at the state that results.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/MineDash/MineDashData.h"
#include "Game-Meta/MineDash/MineDashMenu.h"
#include "Game-Meta/MineDash/MineDashStagePopup.h"
#include "Game-Meta/Shop/Offers/OfferData.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "app/LevelList.h"
#include "app/PlayerData.h"
#include "app/TimeManager.h"
#include "core/tutorial/Highlight.h"
#include "core/ui/Popups.h"
#include "engine/Input.h"
#include "engine/Json.h"
#include "tests/LevelRun.h"
#include "tests/LogCapture.h"
#include "tests/MenuRun.h"

using namespace Game;
using namespace Vesko;

namespace {

class MineDash : public testing::Test {
 protected:
  MineDash() {
    OpenAlone<MineDashSettings>();
    TestTimeProvider::SetDateTime(now);
    // Without this the menu would begin with the lesson, which only one test wants.
    race.tutorialShown = true;
    race.ResetSession();
    OfferData::Get().lastRateUsShowDay = 100000;
  }
  static MineDashSettings& settings() { return GlobalSettings<MineDashSettings>::Instance(); }
  StageDataMineDash& stage() { return race.stageData; }
  // Rivals who always lose, or nearly always win.
  void Join(int winRate = 0) {
    // Changes a copy, so the shared settings keep their rates. A weakEnemyWinRate of 0 leaves a
    // rival who is ahead at his ordinary rate.
    StageSettingsMineDash rules = settings().GetStageSettings(race.currentStage);
    rules.winRateForEasyLevel = rules.winRateForMediumLevel = rules.winRateForHardLevel =
        rules.winRateForVeryHardLevel = winRate;
    rules.weakEnemyWinRate = 0;
    Ecs::World world;
    race.StartNewStage(world, rules);
  }
  void WinLevels(int count) {
    for (int i = 0; i < count; ++i) stage().PlayerLevelWin();
  }
  void After(TimeSpan time) {
    TestTimeProvider::AddDateTime(time);
    race.Update();
  }
  int Highest() {
    int step = 0;
    for (const OtherPlayerDataMineDash& rival : stage().otherPlayerDataList) step = std::max(step, rival.realStep);
    return step;
  }
  static void Close(MenuRun& menu) {
    UI::PopupStack::Topmost(menu.GetWorld()).GetComponent<UI::PopupComp>().closePopup = true;
    menu.Frames(60);
  }

  // The 37 seconds matter: a session ends on the full minute a day later, so 24 hours after
  // joining it has been over for 37 seconds.
  const DateTime now = DateTime::FromDate(2026, 3, 10, 9, 41, 37);
  MineDashData& race = MineDashData::Get();
};

TEST_F(MineDash, ADayBeginsWithTheFirstStage) {
  const TimeSpan before = HeartData::Get().UnlimitedTimeLeft();
  Join();
  EXPECT_EQ(race.sessionTimer.GetEndTime(), DateTime::FromDate(2026, 3, 11, 9, 41));
  EXPECT_EQ((HeartData::Get().UnlimitedTimeLeft() - before).Minutes(), settings().dailyUnlimitedHeartMin);
  std::vector<int> names = race.excludeUserNameIdxList;
  std::ranges::sort(names);
  EXPECT_EQ(std::ranges::adjacent_find(names), names.end());

  // One win more than the stage has levels must not disturb the result.
  WinLevels(stage().stageSettings.levelCount + 1);
  race.Update();
  EXPECT_EQ(stage().stageState, StageStateMineDash::Won);
  race.CompleteStage();
  // The second stage begins three hours later, yet the end of the session stays where the first
  // stage put it.
  TestTimeProvider::AddDateTime(TimeSpan::FromHours(3));
  Join();
  EXPECT_EQ(stage().stage, 2);
  EXPECT_EQ(race.sessionTimer.GetEndTime(), DateTime::FromDate(2026, 3, 11, 9, 41));
}

TEST_F(MineDash, RivalsWinByTheirRate) {
  // Rates beyond the range still work: 5000 wins nearly always, -5 never. With 2000 tries the
  // limits of 1980 and 20 leave one percent to chance.
  StageSettingsMineDash rules{.winRateForEasyLevel = 5000, .winRateForHardLevel = -5, .weakEnemyWinRate = 0};
  const auto wins = [&](LevelDifficulty difficulty, bool isAhead) {
    int count = 0;
    for (int i = 0; i < 2000; ++i) count += OtherPlayerDataMineDash::IsLevelWin(difficulty, rules, isAhead);
    return count;
  };
  EXPECT_GT(wins(LevelDifficulty::Easy, true), 1980);
  EXPECT_EQ(wins(LevelDifficulty::Hard, false), 0);
  // Now the weak rate rules the rival who is ahead, while one who is behind keeps his 5000.
  rules.weakEnemyWinRate = 1;
  EXPECT_LT(wins(LevelDifficulty::Easy, true), 20);
  EXPECT_GT(wins(LevelDifficulty::Easy, false), 1980);
}

TEST_F(MineDash, RivalsLoseNoTimeBetweenTwoLooks) {
  Join();
  OtherPlayerDataMineDash& rival = stage().otherPlayerDataList[0];
  const LevelSample level = LevelListSettings::Instance().GetLevelSample(rival.lastUnlockedLevel,
                                                                         rival.realLastUnlockedLevel, rival.loopLevel);
  const float seconds = level.HasTutorial() ? settings().tutorialLevelDurationSec : level.GetLevelTime();
  settings().tutorialLevelDurationSec = seconds;
  // With a level of 60 seconds the look comes after 90. One level is settled and the tick moves to
  // 60, so the other 30 seconds count towards the next.
  After(TimeSpan::FromSeconds(seconds * 1.5));
  EXPECT_EQ(rival.updateTimeTick, (now + TimeSpan::FromSeconds(seconds)).ticks);
  rival.updateTimeTick = now.AddDays(100).ticks;
  race.Update();
  EXPECT_LE(rival.updateTimeTick, TimeProvider::Now().ticks) << "the clock had been ahead";
}

TEST_F(MineDash, WhoIsFirstAtTheTopWins) {
  Join(1000);
  // However long the time, the stage stops with the first rival at the top.
  After(TimeSpan::FromHours(10));
  EXPECT_EQ(stage().lostState, LostStateMineDash::OtherPlayerWon);
  const int top = stage().stageSettings.levelCount;
  EXPECT_EQ(std::ranges::count(stage().otherPlayerDataList, top, &OtherPlayerDataMineDash::realStep), 1);
  race.FailStage();
  EXPECT_EQ(race.progressState, ProgressStateMineDash::WaitingStartNewStage);
  EXPECT_EQ(race.currentStage, 1);

  // A failed stage is joined again under the same number. This time the player is at the top
  // before the rivals are worked out.
  Join(1000);
  WinLevels(top);
  After(TimeSpan::FromHours(10));
  EXPECT_EQ(stage().stageState, StageStateMineDash::Won) << "the player wins a tie";
  EXPECT_LT(Highest(), top);
  LogCapture log;
  race.FailStage();
  EXPECT_TRUE(log.Has("Cannot fail stage that is not lost."));
}

TEST_F(MineDash, ADayLaterItIsOver) {
  Join(1000);
  WinLevels(1);
  // The day's end goes before a rival's win: at the same rate ten hours are enough for one to win,
  // but here none is left at the top.
  After(TimeSpan::FromHours(24));
  EXPECT_EQ(stage().lostState, LostStateMineDash::TimeOut);
  EXPECT_EQ(stage().thisPlayerRealStep, 0) << "was never shown";
  EXPECT_LT(Highest(), stage().stageSettings.levelCount);
  race.FailStage();
  race.Update();
  EXPECT_EQ(race.progressState, ProgressStateMineDash::EventNotStarted);
}

TEST_F(MineDash, WhoGetsToTheTopInTimeHasWonWheneverHeComesBack) {
  for (const bool isInTime : {true, false}) {
    race.ResetSession();
    TestTimeProvider::SetDateTime(now);
    Join();
    WinLevels(stage().stageSettings.levelCount - 1);
    // 23 hours are inside the session, 24 are past its end. The last win comes from a level that
    // is run, and the Update five hours later must judge by when it was won.
    TestTimeProvider::AddDateTime(TimeSpan::FromHours(isInTime ? 23 : 24));
    {
      LevelRun run("001");
      run.Driver().Systems().Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
      run.Frames(2);
    }
    After(TimeSpan::FromHours(5));
    EXPECT_EQ(stage().stageState, isInTime ? StageStateMineDash::Won : StageStateMineDash::Lost);
  }
}

TEST_F(MineDash, TheFirstRaceComesWithALesson) {
  race.tutorialShown = false;
  MenuRun menu(now);
  menu.Frames(5);
  EXPECT_TRUE(menu.Has<Tutorial::HighlightUIComp>());
  MenuRun::Tap(GetGameObject(menu.GetWorld().Q().Include<EventButtonCompMineDash>().Singleton()));
  menu.Frames(40);
  ASSERT_TRUE(menu.Has<JoinPopupCompMineDash>());
  MenuRun::Tap(menu.The<JoinPopupCompMineDash>().startButton->Owner());
  // Long enough for the search for players, the race and the rules on top of it to appear one
  // after another.
  menu.Frames(400);
  EXPECT_TRUE(race.tutorialShown);
  EXPECT_TRUE(menu.Has<StagePopupCompMineDash>());
  EXPECT_TRUE(menu.Has<InfoPopupCompMineDash>());
  EXPECT_FALSE(menu.Has<Tutorial::HighlightUIComp>());
}

TEST_F(MineDash, StepsAndPrizeAreSeen) {
  Join();
  WinLevels(stage().stageSettings.levelCount);
  stage().otherPlayerDataList[0].realStep = 1;
  const int gold = CurrencyData::Get().goldCoin;
  MenuRun menu(now);
  menu.Frames(30);
  ASSERT_TRUE(menu.Has<StagePopupCompMineDash>());
  EXPECT_FALSE(menu.The<StagePopupCompMineDash>().infoButton->Owner().ActiveSelf());
  // While the climb plays, the stage is decided but not yet paid; settle comes after it.
  EXPECT_EQ(CurrencyData::Get().goldCoin, gold);
  // A second for each step and two more, at 60 frames a second. Five steps need 0.5 + 3.5 seconds
  // of climbing and 1.5 of falling, which fits into seven.
  menu.Frames(60 * (stage().stageSettings.levelCount + 2));
  ASSERT_TRUE(menu.Has<StageWinPopupCompMineDash>());
  EXPECT_EQ(CurrencyData::Get().goldCoin, gold + stage().stageSettings.prize);
  EXPECT_EQ(race.currentStage, 2);
  Close(menu);
  EXPECT_TRUE(menu.Has<JoinPopupCompMineDash>());
  EXPECT_FALSE(menu.Has<StagePopupCompMineDash>());
  Close(menu);
  menu.Frames(120);
  EXPECT_EQ(CurrencyData::Get().goldCoin, gold + stage().stageSettings.prize) << "once";
}

// The game was killed while he climbed the last steps.
TEST_F(MineDash, AWonStageIsPaidAlsoWhenItsStepsWereSeenBefore) {
  Join();
  WinLevels(stage().stageSettings.levelCount);
  // Nothing is left to climb, so the payment must follow from the decided stage alone.
  stage().thisPlayerLastSeenStep = stage().thisPlayerRealStep;
  const int coins = CurrencyData::Get().goldCoin;
  MenuRun menu(now);
  menu.Frames(300);
  EXPECT_EQ(CurrencyData::Get().goldCoin, coins + stage().stageSettings.prize);
}

TEST_F(MineDash, ATapWhileItEndsOpensNoSecondPopup) {
  Join();
  const DateTime end = race.sessionTimer.GetEndTime();
  MenuRun menu(end - TimeSpan::FromSeconds(1));
  menu.Frames(60);
  GameObject& button = GetGameObject(menu.GetWorld().Q().Include<EventButtonCompMineDash>().Singleton());
  const auto corners = RectOf(button).WorldCorners();
  const Vec2 place = button.GetInParents<Canvas>()->RootCanvas().WorldToScreen((corners[0] + corners[2]) * 0.5f);
  // The finger goes down before the end and up after it. The end opens the popup by itself, and
  // the release must not open another.
  Input::Inject({0, place, TouchPhase::Began});
  menu.Frames(2);
  TestTimeProvider::SetDateTime(end);
  menu.Frames(1);
  Input::Inject({0, place, TouchPhase::Ended});
  menu.Frames(240);
  EXPECT_EQ(menu.GetWorld().Q().Include<StagePopupCompMineDash>().NumberOfEntities(), 1);
}

TEST_F(MineDash, ItsEndWaitsForTheRulesThatLieOverIt) {
  Join();
  MenuRun menu(now);
  StagePopupSystemMineDash::Open(menu.GetWorld());
  menu.Frames(60);
  menu.Tap(menu.The<StagePopupCompMineDash>().infoButton->Owner());
  menu.Frames(60);
  const Entity rules = UI::PopupStack::Topmost(menu.GetWorld());
  // The time runs out under the open rules, and 240 frames later they must still lie on top, with
  // the end waiting beneath.
  TestTimeProvider::SetDateTime(race.sessionTimer.GetEndTime());
  menu.Frames(240);
  EXPECT_TRUE(UI::PopupStack::IsTopmost(rules));
  Close(menu);
  menu.Frames(180);
  EXPECT_TRUE(FindObject("StageTimeOutPopupMineDash"));
}

TEST_F(MineDash, ATapAnywhereClosesARaceThatGoesOn) {
  Join();
  MenuRun menu(now);
  StagePopupSystemMineDash::Open(menu.GetWorld());
  menu.Frames(15);
  for (const bool isThere : {true, false}) {  // who taps at once has not seen it
    menu.Tap(menu.The<StagePopupCompMineDash>().backgroundImage->Owner());
    menu.Frames(60);
    EXPECT_EQ(menu.Has<StagePopupCompMineDash>(), isThere);
  }
}

// It would begin at the time at which the player left.
TEST_F(MineDash, NobodyJoinsBeforeTheTimeIsKnown) {
  MenuRun menu(now);
  JoinPopupSystemMineDash::Open(menu.GetWorld(), false);
  menu.Frames(60);
  // The same popup gets both taps: refused while the clock is frozen, accepted once it is set
  // again.
  for (const bool isKnown : {false, true}) {
    if (isKnown)
      TestTimeProvider::SetDateTime(now);
    else
      TimeManager::Freeze();
    menu.Frames(2);
    MenuRun::Tap(menu.The<JoinPopupCompMineDash>().startButton->Owner());
    menu.Frames(2);
    EXPECT_EQ(race.progressState == ProgressStateMineDash::InStage, isKnown);
  }
}

TEST_F(MineDash, RefusesStagesWithoutLevels) {
  settings().Check();
  MineDashSettings changed = settings();
  changed.stage2.levelCount = 0;
  EXPECT_THROW(changed.Check(), JsonError);
}

TEST_F(MineDash, AHastySecondTapClosesOnlyItsRules) {
  MenuRun menu(now);
  // Made from the template and not through Open, so no show routine runs. The name hides the
  // fixture's race.
  const Entity race = Instantiate(menu.GetWorld(), GetTemplate("StagePopupMineDash"));
  MenuRun::Frames(90);
  const Entity rules = Instantiate(menu.GetWorld(), GetTemplate("InfoPopupMineDash"));
  MenuRun::Frames(90);
  for (int tap = 0; tap < 2; ++tap) {
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
      // Both taps fall on the same spot within twelve frames; the second comes right after the one
      // that closes the rules and must not pass on to the race.
      Input::Inject({0, Vec2(Screen::Size()) * Vec2(0.5f, 0.03f), phase});
      MenuRun::Frames(3);
    }
  }
  EXPECT_FALSE(rules.HasComponent<UI::PopupComp>());
  EXPECT_TRUE(race.HasComponent<UI::PopupComp>());
}

}  // namespace
