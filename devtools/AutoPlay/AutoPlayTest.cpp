/*
 * Plays scripts and the picker's routine frame by frame and judges them by log lines and level
 * state. A script goes to Play before the LevelRun is made, because the system takes it up in
 * PreAwake. Faulty scripts are tried at both places that refuse them: Read throws, while a level
 * that already runs logs the reason and stops.
 */
#include <gtest/gtest.h>

#include "app/App.h"
#include "app/ProgressData.h"
#include "devtools/AutoPlay/AutoPlay.h"
#include "engine/FrameLoop.h"
#include "tests/LevelRun.h"
#include "tests/LogCapture.h"

using namespace Game;

namespace {

constexpr auto kLevel =
    R"({ "name": "Two", "time": 60, "difficulty": "Easy", "board": ["R....", ".....", "....B", "....."],
  "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "0,0 RR"}, {"id": "b", "type": "Blue", "body": "4,3 LL"} ] })";

TEST(AutoPlay, PlaysAScript) {
  LogCapture log;
  // Snake a covers 0,0 to 2,0. The first move shifts it by one cell, so its other end then lies at
  // 1,0, where the second move takes hold.
  AutoPlayer::Play(AutoPlayer::Read(R"({ "scenePath": "any",
    "actions": ["BonusTimeUsed", "SnakeMove", "SnakeMove", "LevelCompleted"],
    "snakeMoveList": [ {"oldPosGrid": [2, 0], "newPosGrid": [3, 0]}, {"oldPosGrid": [1, 0], "newPosGrid": [0, 2]} ] })",
                                    "script"));
  LevelRun run(kLevel);
  for (int i = 0; i < 600 && !log.Has("[AutoPlay] Finished"); ++i) run.Frames(1);
  EXPECT_TRUE(log.Has("[AutoPlay] Start"));
  // One of the two snakes got home, so LevelComplete here comes from the script's LevelCompleted
  // action.
  EXPECT_EQ(run.State().completedSnakeCount, 1);
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
}

TEST(AutoPlay, AnActionThatIsImpossibleEndsTheScript) {
  // Both entries pass Read and lie on the board, but 4,0 holds no snake and 1,0 holds a snake
  // instead of a wall. act keeps returning false until the blocked timer ends the script.
  for (const auto& [action, entry] : {std::pair("SnakeMove", R"("snakeMoveList": [{"oldPosGrid": [4, 0]}])"),
                                      {"HammerUsed", R"("hammerUsedList": [{"posGrid": [1, 0]}])"}}) {
    LogCapture log;
    AutoPlayer::Play(
        AutoPlayer::Read(fmt::format(R"({{"scenePath": "any", "actions": ["{}"], {}}})", action, entry), "script"));
    LevelRun run(kLevel);
    run.Frames(700);
    EXPECT_TRUE(log.Has(fmt::format("[AutoPlay] it can't go on at action 1, {}: the script ends", action)));
    EXPECT_TRUE(run.Snake("a").IsAlive());
  }
}

TEST(AutoPlay, StaysOnTheBoard) {
  LogCapture log;
  AutoPlayer::Play(AutoPlayer::Read(
      R"({ "scenePath": "any", "actions": ["SnakeMove"],
           "snakeMoveList": [ {"oldPosGrid": [2, 0], "newPosGrid": [2147483647, 0]} ] })",
      "script"));
  LevelRun run(kLevel);
  run.Frames(10);
  EXPECT_TRUE(log.Has("there is a cell that is not on the board at action 1, SnakeMove: the script ends"));
}

TEST(AutoPlay, AScriptIsChecked) {
  for (const auto& [text, why] : std::vector<std::pair<std::string, std::string>>{
           {R"({ "actions": [] })", "it names no level"},
           {R"({ "scenePath": "001", "actions": ["LevelFailed", "BonusTimeUsed"] })", "before the first move only"},
           {R"({ "scenePath": "001", "actions": ["SnakeMove"] })", "each SnakeMove needs an entry"}}) {
    try {
      AutoPlayer::Read(text, "script");
      ADD_FAILURE() << why;
    } catch (const std::runtime_error& fault) {
      EXPECT_NE(std::string(fault.what()).find(why), std::string::npos) << fault.what();
    }
  }
}

TEST(AutoPlay, ThePickerGoesFromLevelToLevel) {
  LogCapture log;
  ASSERT_TRUE(App::Enter("Preload"));
  PickerAutoPlayMono::StartAutoPlay();
  // At most 12000 steps of a thirtieth of a second, which is 400 seconds of game time.
  for (int i = 0; i < 12000 && ProgressData::Get().lastUnlockedLevel < 4; ++i) FrameLoop::Step(1.0f / 30);
  EXPECT_EQ(ProgressData::Get().lastUnlockedLevel, 4);
  PickerAutoPlayMono::EndAutoPlay();
  FrameLoop::Step(1.0f / 30);
  EXPECT_EQ(FindBehaviour<PickerAutoPlayMono>(), nullptr);
}

}  // namespace
