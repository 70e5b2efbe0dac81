/*
 * Plays the frenzy through simulated levels and menus, from earning tokens to winning, leaving or
 * giving up, and then each kind of bonus. Most tests start with BeginFrenzy, change settings or
 * saved data, and then drive frames, taps and drags before they look at the state. ComboRing and
 * PlanWheelStop are tested directly with numbers, without a level. The wheel tests share
 * TakeFromWheel, which loads a level, spins and claims a prize chosen beforehand.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/WinFrenzy/FortuneWheelData.h"
#include "Game-Meta/WinFrenzy/MagicTimer.h"
#include "Game-Meta/WinFrenzy/WinFrenzyMenu.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "Game/Scripts/Tool/ToolData.h"
#include "app/ProgressData.h"
#include "engine/graphics/Camera.h"
#include "services/Settings.h"
#include "tests/LevelRun.h"
#include "tests/LogCapture.h"
#include "tests/MenuRun.h"

namespace Game {
namespace {

using FrenzyState = WinFrenzyData::WinFrenzyState;
using Prize = PrizeStepTypeFortuneWheel;

// Hands out the settings for writing, where WinFrenzySettings::Get gives them only for reading.
WinFrenzySettings& Settings() {
  return GlobalSettings<WinFrenzySettings>::Instance();
}

// The player is in the middle of a frenzy of this kind.
void BeginFrenzy(WinFrenzyType type) {
  Settings().winFrenzyType = type;
  // Before anything else opens that shows itself.
  ProgressData::Get().lastUnlockedLevel = Settings().showAfterReachedLevel = Settings().unlockReachedLevel = 2;
  WinFrenzyData& data = WinFrenzyData::Get();
  // Called for its side effect: it stores the current cost in the session. Without it, the next
  // call could find a different cost and reset the state and tokens set below.
  data.GetActiveTokenCost();
  data.tutorialShown = true;
  data.state = FrenzyState::Active;
  data.token = Settings().activeTokenCost;
}

constexpr auto kLevel = R"({ "name": "Three", "time": 60, "difficulty": "Easy",
  "board": ["R.BG", "....", ".#..", "...."], "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "G": {"hole": "Green"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "0,1 D"}, {"id": "b", "type": "Blue", "body": "2,1 D"},
              {"id": "c", "type": "Green", "body": "3,1 D"} ] })";

// With a cost of 2 the wins leave 0, 1, 2 and 2 tokens: the first comes before the tutorial and
// pays nothing, and the fourth finds the bar full.
TEST(WinFrenzy, BeginsAfterEnoughWins) {
  Settings().activeTokenCost = 2;
  ProgressData::Get().lastUnlockedLevel = Settings().showAfterReachedLevel = Settings().unlockReachedLevel = 2;
  WinFrenzyData& data = WinFrenzyData::Get();
  for (int wins = 1; wins <= 4; ++wins) {
    LevelRun run(kLevel);
    run.Driver().Systems().Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
    run.Frames(90);  // until all is shown, or the coins wait for ever
    EXPECT_EQ(data.token, std::clamp(wins - 1, 0, 2)) << "after " << wins;
    data.tutorialShown = true;  // the first win came before it
  }
  EXPECT_FALSE(data.IsActive()) << "only the menu begins it";
  const MenuRun menu;
  EXPECT_TRUE(data.IsActive());
  // The saved count is already 2, but the button follows the display value, which gets there
  // during the frames below.
  EXPECT_EQ(menu.The<EventButtonCompWinFrenzy>().lastDisplayToken, 0) << "they are still on their way";
  menu.Frames(400);
  EXPECT_EQ(menu.The<EventButtonCompWinFrenzy>().lastDisplayToken, 2);
}

TEST(WinFrenzy, GivingUpShowsWhatWillEnd) {
  BeginFrenzy(WinFrenzyType::TimeBank);
  LevelRun run(kLevel);
  LevelEndDetectionSystem::ForceFail(run.GetWorld());
  run.Frames(90);
  run.Click("giveUpButton");
  run.Frames(10);
  // The emblem is picked by the kind's position in the enum, and TimeBank is the second, as the
  // jar is in the list of pictures.
  EXPECT_EQ(FindObject("winFrenzyContentGO")->FindChild("Icon")->Get<Image>()->sprite, "time-jar");
}

TEST(WinFrenzy, GoesOnUntilALevelIsLost) {
  struct Case {
    const char* end;
    bool goesOn;
  };
  // Leaving ends the frenzy in the next menu, because loseEvent is still set; giving up ends it
  // within the level. A fail alone costs nothing as long as the player plays on and wins.
  for (const auto& [end, goesOn] :
       {Case{"win", true}, {"leave", false}, {"fail, play on, win", true}, {"give up", false}}) {
    BeginFrenzy(WinFrenzyType::MagicTimer);
    CurrencyData::Get().goldCoin = 1000;
    {
      // The inner scope closes the level before the menu is built, as when a player goes back.
      LevelRun run(kLevel);
      // A touch begins the level and so puts the frenzy at stake; the case of leaving depends on
      // it.
      run.Press({3, 1});
      run.Lift();
      const std::string_view how = end;
      if (how.starts_with("fail") || how == "give up") {
        LevelEndDetectionSystem::ForceFail(run.GetWorld());
        run.Frames(90);
      }
      if (how.starts_with("fail")) {
        run.Click("playOnButton");
        run.Frames(60);
      }
      if (how == "give up")
        for (int page = 0; page < 2; ++page) {
          // Checked before each of the two clicks, so the frenzy must outlast the first page and
          // end only after the second.
          EXPECT_TRUE(WinFrenzyData::Get().IsActive()) << "told first, then lost";
          run.Click("giveUpButton");
          run.Frames(60);
        }
      // Matches both the plain win and the one after playing on; leaving triggers nothing.
      if (how.ends_with("win")) run.Driver().Systems().Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
      run.Frames(30);
    }
    const MenuRun menu;
    EXPECT_EQ(WinFrenzyData::Get().IsActive(), goesOn) << end;
    EXPECT_EQ(WinFrenzyData::Get().token, goesOn ? Settings().activeTokenCost : 0) << end;
  }
}

TEST(WinFrenzy, ChangedCostsKeepWhatAWinFindsAndEndWhatRuns) {
  BeginFrenzy(WinFrenzyType::MagicTimer);
  WinFrenzyData& data = WinFrenzyData::Get();
  data.state = FrenzyState::Inactive;
  data.token = 5;
  Settings().activeTokenCost = 8;
  // The save still holds the old cost, so this call resets the session on its way. The five tokens
  // were added to the one before that, and 6 fits under the new cost of 8.
  data.IncreaseToken(1);
  EXPECT_EQ(data.token, 6);

  data.state = FrenzyState::Active;
  Settings().activeTokenCost = 4;
  // Merely asking for the cost notices the change from 8 to 4 and ends the running frenzy.
  EXPECT_EQ(data.GetActiveTokenCost(), 4);
  EXPECT_FALSE(data.IsActive());
  EXPECT_EQ(data.token, 0);
}

TEST(WinFrenzy, LessonLeadsToTheRules) {
  // BeginFrenzy isn't used here, since it would mark the tutorial as shown and there would be no
  // lesson.
  ProgressData::Get().lastUnlockedLevel = Settings().showAfterReachedLevel = Settings().unlockReachedLevel = 2;
  MenuRun menu;
  menu.Frames(30);
  menu.Tap(*FindObject("EventButtonWinFrenzy"));
  menu.Frames(5);
  EXPECT_TRUE(menu.Has<InfoPopupCompWinFrenzy>());
  EXPECT_TRUE(WinFrenzyData::Get().tutorialShown);
}

TEST(ComboRing, PaysWhenItIsFilledQuickly) {
  struct Case {
    float secondsBetween;
    int pays;
  };
  // The ring loses one a second. At 4 seconds apart it goes 15, 11, 26, 22, 37 and passes 30 with
  // the third snake. At 12 seconds it goes 15, 3, 18, 6, 21 and never gets there.
  for (const auto& [secondsBetween, pays] : {Case{0.2f, 1}, {4, 1}, {12, 0}}) {
    ComboRing ring{.targetTime = 30};
    int paid = 0, filled = 0;
    for (int snake = 0; snake < 3; ++snake) {
      filled += ring.Add(15);
      for (float passed = 0; passed < secondsBetween; passed += 1 / 60.0f) paid += ring.Update(1 / 60.0f);
    }
    // Forty seconds, longer than a target of 30 takes to drain, so the ring must be empty at the
    // end.
    for (int frame = 0; frame < 2400; ++frame) paid += ring.Update(1 / 60.0f);
    EXPECT_EQ(paid, pays) << secondsBetween;
    EXPECT_EQ(filled, pays) << secondsBetween;
    EXPECT_EQ(ring.visualCurrentTime, 0);
  }
}

// Three levels in ten have no third one.
TEST(ComboRing, IsFilledByTwoQuickSnakes) {
  // Uses the settings in force instead of fixed numbers, so a change of balance that makes two
  // snakes too few shows up here.
  ComboRing ring{.targetTime = Settings().targetFillAmount};
  EXPECT_FALSE(ring.Add(Settings().fillAmountPerSnake));
  // Five seconds go by between the two snakes.
  for (int frame = 0; frame < 5 * 60; ++frame) ring.Update(1 / 60.0f);
  EXPECT_TRUE(ring.Add(Settings().fillAmountPerSnake));
}

TEST(MagicTimer, BringsSecondsForSnakesInQuickSuccession) {
  BeginFrenzy(WinFrenzyType::MagicTimer);
  Settings().targetFillAmount = 10;
  // One snake isn't enough for 10, but two give 16 less the seconds between them, so they fill the
  // ring if they come within six seconds.
  Settings().fillAmountPerSnake = 8;
  LevelRun run(kLevel);
  run.Drag("a.head 0,2");
  run.Drag("b.head 2,2");
  run.Frames(40);
  run.Frames(160);
  EXPECT_EQ(run.State().magicTimerUsedCount, 1);
  EXPECT_EQ(run.State().levelTimer.Duration(), 60 + static_cast<float>(Settings().extraTimePerCombo));
  EXPECT_EQ(run.State().collectingTimeCount, 0);
}

TEST(TimeBank, KeepsTheSecondsLeftForTheNextLevel) {
  BeginFrenzy(WinFrenzyType::TimeBank);
  Settings().maxStoredTime = 3;
  TimeBankData& bank = TimeBankData::Get();
  bank.storedSeconds = 2;
  LevelRun run(kLevel);
  run.Frames(400);
  // The level's own 60 seconds and the 2 from the bank.
  EXPECT_EQ(run.State().levelTimer.Duration(), 62);
  EXPECT_EQ(bank.storedSeconds, 2) << "they come again until the level is won";

  run.Press({3, 1});
  run.Lift();
  run.Frames(60);
  const float played = run.State().levelTimer.TimePassed();
  run.Driver().Systems().Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
  run.Frames(5);
  // Far more than three seconds are left, so the bank takes only its maximum.
  EXPECT_EQ(bank.storedSeconds, 3);
  run.Frames(600);
  EXPECT_TRUE(FindObject("LevelComplete"));
  EXPECT_NEAR(run.State().levelTimer.TimePassed(), played, 0.1f) << "the level took as long as it took";
  // About a second of the 62 has been played, so less than 59 left means that seconds came off the
  // clock without counting as time passed.
  EXPECT_LT(run.State().levelTimer.TimeRemaining(), 59);
}

TEST(PowerBall, LetsAToolWorkTwice) {
  BeginFrenzy(WinFrenzyType::PowerBall);
  ToolData::Get().freezeTimeToolCount = 1;
  LevelRun run(kLevel);
  MenuRun::Tap(*FindObject("FreezeTime")->FindChild("Active/UseButtonMono"));
  EXPECT_EQ(run.State().freezeTimer.Duration(),
            2 * static_cast<float>(ToolSettings::Get().freezeTimeDurationInSeconds));
  // The doubled effect uses up a single tool.
  EXPECT_EQ(ToolData::Get().freezeTimeToolCount, 0);
}

TEST(FortuneWheel, ComesToRestAtItsPrize) {
  struct Case {
    float angle, wanted, speed;
    FloatRange allowed;
    float degrees, seconds;
  };
  for (const Case& one : {Case{80, 0, 720, {2, 4}, 820, 2.278f},
                          {330, 0, 1080, {1, 2}, 1070, 1.981f},
                          {80, 0, 720, {0.5f, 1}, 460, 1.278f},
                          {100, 300, 720, {2, 4}, 900, 2.5f}}) {
    // The wheel turns downwards and rests 20 degrees below the wanted angle: 80 - 820 = -740,
    // which is 340, for a wanted 0. It slows evenly, so the time is twice the way divided by the
    // speed: 2 * 820 / 720 = 2.278 seconds.
    const WheelStop stop = PlanWheelStop(one.angle, one.wanted, one.speed, one.allowed);
    EXPECT_NEAR(stop.degrees, one.degrees, 0.1f) << one.angle;
    EXPECT_NEAR(stop.seconds, one.seconds, 0.01f) << one.angle;
  }
}

void TakeFromWheel(Prize prize, const char* level) {
  BeginFrenzy(WinFrenzyType::FortuneWheel);
  // Stored before the level loads, so the outcome doesn't depend on chance.
  FortuneWheelData::Get().storedPriceType = prize;
  Scenes::Load(level);
  Scenes::EnterLoaded();
  MenuRun::Frames(30);
  MenuRun::Tap(*FindObject("SpinButton"));
  MenuRun::Frames(600);
  MenuRun::Tap(*FindObject("ClaimButton"));
  MenuRun::Frames(120);
}

void BreakWall(Vec2i wall) {
  const GridComp& grid = GameGrid(MenuRun::GetWorld());
  const Vec2 place(Camera::Main()->WorldToScreen(grid.GridPosToWorldPos(wall)));
  // Each phase gets a frame of its own, so the game sees the finger go down and then lift.
  for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
    Input::Inject({0, place, phase});
    MenuRun::Frames(1);
  }
  // Holds only if the hammer is in hand, so this also checks that the tool was given.
  EXPECT_TRUE(grid.IsEmpty(wall));
}

// What has no target on this board becomes frozen time. The player's own tools stay as they are.
TEST(FortuneWheel, GivesToolsForThisLevel) {
  struct Case {
    const char* level;
    bool hasWalls;
  };
  for (const auto& [level, hasWalls] : {Case{"004", true}, {"013", false}}) {
    ToolData& tools = ToolData::Get();
    // One of each, so that a prize paid from the player's own stock would show in the counts
    // below.
    tools.hammerToolCount = tools.freezeTimeToolCount = 1;
    TakeFromWheel(Prize::HammerTool, level);

    const FortuneWheelData& wheel = FortuneWheelData::Get();
    World& world = MenuRun::GetWorld();
    const LevelState& state = *world.GetInjection<LevelState>();
    // With walls the game waits for the hammer to be used; without them the timer is frozen
    // instead and play goes on.
    EXPECT_EQ(state.state == LevelState::GameState::Tool, hasWalls);
    EXPECT_EQ(state.freezeTimer.Duration() > 0, !hasWalls);
    if (hasWalls) BreakWall({1, 3});
    MenuRun::Frames(60);
    EXPECT_EQ(state.state, LevelState::GameState::Game);
    EXPECT_FALSE(state.fortuneWheelToolUseActive);
    EXPECT_EQ(tools.hammerToolCount, 1);
    EXPECT_EQ(tools.freezeTimeToolCount, 1);
    EXPECT_EQ(wheel.storedPriceType, Prize::HammerTool) << "for who leaves before he has begun";
    // Beginning the level is what uses up the stored prize; until then it is kept.
    LevelTimerSystem::StartLevel(world);
    EXPECT_EQ(wheel.storedPriceType, Prize::None);
  }
}

TEST(FortuneWheel, GivesSeveralToolsOneAfterTheOther) {
  TakeFromWheel(Prize::MultiTool, "004");
  const LevelState& state = *MenuRun::GetWorld().GetInjection<LevelState>();
  // The tools come in a fixed order, and time freezes only after the wall is broken.
  EXPECT_EQ(state.freezeTimer.Duration(), 0) << "the hammer is still in hand";
  BreakWall({1, 3});
  MenuRun::Frames(60);
  EXPECT_GT(state.freezeTimer.Duration(), 0);
  EXPECT_EQ(state.state, LevelState::GameState::Tool) << "the glove comes last";
}

TEST(FortuneWheel, BringsBoostersWithoutTakingAny) {
  BeginFrenzy(WinFrenzyType::FortuneWheel);
  FortuneWheelData::Get().storedPriceType = Prize::ExtraTimeBooster;
  // The wheel spins by itself here, so the test only taps the claim button.
  Settings().fortuneWheelType = FortuneWheelType::AutoSpin;
  Scenes::Load("013");
  Scenes::EnterLoaded();
  const float before = FindBehaviour<LevelController>()->State().levelTimer.Duration();
  MenuRun::Frames(600);
  MenuRun::Tap(*FindObject("ClaimButton"));
  MenuRun::Frames(400);
  EXPECT_GT(FindBehaviour<LevelController>()->State().levelTimer.Duration(), before);
}

}  // namespace
}  // namespace Game
