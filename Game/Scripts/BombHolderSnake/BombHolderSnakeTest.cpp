/*
 * Plays a small level frame by frame, once until the bomb's time is over and once with its snake
 * brought home just before. The level's own 60 seconds are long enough not to end first.
 */
#include "Game/Scripts/BombHolderSnake/BombHolderSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Level/LevelContext.h"
#include "core/Sound.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

constexpr auto kLevel = R"({ "name": "Tick", "time": 60, "difficulty": "Easy", "board": ["R.B", "...", "...", "..."],
  "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "0,1 D"}, {"id": "b", "type": "Blue", "bomb": 7, "body": "2,1 D"} ] })";

TEST(BombHolderSnake, LosesTheLevelWhenItsTimeIsOver) {
  LevelRun run(kLevel);
  const Entity bomb = run.Snake("b").GetComponent<BombHolderSnakeComp>().bombEntity;
  const SnakeBombComp& state = bomb.GetComponent<SnakeBombComp>();
  run.Frames(120);
  EXPECT_EQ(state.timerText->text, "7");  // the player hasn't begun
  run.Press({0, 1});
  // Just over 2 of the 7 seconds are gone, so just under 5 are left and the warning has begun.
  run.Frames(60 * 2 + 1);
  EXPECT_TRUE(state.bombWarningSoundEntity.IsAlive());
  run.GetWorld().GetInjection<LevelEvents>()->onFreeze(true);
  EXPECT_TRUE(state.bombWarningSoundEntity.GetComponent<AudioSourceComp>().IsPaused());
  // Calling the event only told its listeners; the level itself runs on, and these 5 seconds use
  // up the rest.
  run.Frames(60 * 5);
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelFailed);
  EXPECT_EQ(run.State().failReason, FailReason::BombExplode);
  EXPECT_TRUE(state.explosionEffectGo->ActiveSelf());
}

TEST(BombHolderSnake, IsSafeFromTheMomentInWhichAHoleTakesIt) {
  LevelRun run(kLevel);
  const Entity bomb = run.Snake("b").GetComponent<BombHolderSnakeComp>().bombEntity;
  run.Press({0, 1});
  run.Lift();
  // One second is left; the frames after the drag would use it up if the bomb still counted.
  run.Frames(60 * 6);
  run.Drag("b.head 2,3");
  run.Frames(60);
  EXPECT_FALSE(bomb.IsAlive());
  EXPECT_EQ(run.State().state, LevelState::GameState::Game);
}

}  // namespace
}  // namespace Game
