/*
 * Plays a tiny level with one snake frame by frame and checks when it counts as won or lost: by
 * the clock, by a forced fail, by a bomb or by the trigger for tools. Each test builds its own
 * run, changes the world, lets frames pass and then reads the level state, because a request only
 * takes effect at a later check.
 */
#include <gtest/gtest.h>

#include "Game/Scripts/BombHolderSnake/BombHolderSnake.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "engine/Templates.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

using State = LevelState::GameState;

constexpr auto kShort = R"({ "name": "Short", "time": 2, "difficulty": "Easy",
  "board": ["..R", "...", "..."], "legend": { "R": {"hole": "Red"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"} ] })";

TEST(LevelEnd, TheClockRunsFromTheFirstTouchAndThenLoses) {
  LevelRun run(kShort);
  run.Frames(200);
  EXPECT_EQ(run.State().levelTimer.TimePassed(), 0);
  run.Press({1, 0});
  // The level lasts 2 seconds, about 120 frames: after 118 it still runs, and after 122 it is
  // lost.
  run.Frames(118);
  EXPECT_EQ(run.State().state, State::Game);
  run.Frames(4);
  EXPECT_EQ(run.State().state, State::LevelFailed);
  EXPECT_EQ(run.State().failReason, FailReason::OutOfTime);
  EXPECT_EQ(run.State().failCounter, 1);
  // A level that stays lost must not count the same loss again.
  run.Frames(30);
  EXPECT_EQ(run.State().failCounter, 1);
}

TEST(LevelEnd, ASnakeOnItsWayIntoTheHoleCannotLoseAnyMore) {
  LevelRun run(kShort);
  run.Press({1, 0});
  run.Hold({2, 1}, 10);
  // The snake has to count as completed while the state is still Game, or the forced fail below
  // would meet an ordinary running level.
  ASSERT_EQ(run.State().instantCompletedSnakeCount, 1);
  LevelEndDetectionSystem::ForceFail(run.GetWorld());
  run.Frames(1);
  EXPECT_TRUE(run.State().levelTimer.Done());
  EXPECT_EQ(run.State().state, State::Game);
  run.Frames(60);
  EXPECT_EQ(run.State().state, State::LevelComplete);
}

TEST(LevelEnd, ABombLosesBeforeTheClockDoes) {
  LevelRun run(kShort);
  SnakeBombComp& bomb = Instantiate(run.GetWorld(), *FindTemplate("SnakeBomb")).GetComponent<SnakeBombComp>();
  // The bomb has 1 second and the clock 2, so the forced fail stops at about 1 second passed and
  // names the bomb.
  bomb.bombTimer = Timer(1);
  run.Press({1, 0});
  LevelEndDetectionSystem::ForceFail(run.GetWorld());
  run.Frames(1);
  EXPECT_EQ(run.State().failReason, FailReason::BombExplode);
  EXPECT_NEAR(run.State().levelTimer.TimePassed(), 1, 0.05f);
  EXPECT_TRUE(bomb.explosionEffectGo->ActiveSelf());
  run.Frames(60);
  EXPECT_FALSE(bomb.explosionEffectGo->ActiveSelf());  // the last screen has come
}

TEST(LevelEnd, BonusesOnTheirWayHoldItBackAndToolsMayForceIt) {
  LevelRun run(kShort);
  LevelState& level = *run.GetWorld().GetInjection<LevelState>();
  // While this is not taken back by DecreaseCollectingTime, even the trigger does not win the
  // level.
  level.IncreaseCollectingTime();
  run.Driver().Systems().Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
  run.Frames(3);
  EXPECT_EQ(level.state, State::Game);
  level.DecreaseCollectingTime();
  run.Frames(1);
  EXPECT_EQ(level.state, State::LevelComplete);
  EXPECT_TRUE(level.levelStarted);
  EXPECT_EQ(level.initialSnakeCount, 1);
}

}  // namespace
}  // namespace Game
