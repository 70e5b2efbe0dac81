/*
 * Holds the stick end of a snake beside a hole of its own colour, expects a refusal in red that
 * fades back to wood, and then wins the level with the head.
 */
#include "Game/Scripts/HeadOnlySnake/HeadOnlySnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Hole/Hole.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

TEST(HeadOnlySnake, ItsStickFitsIntoNoHole) {
  LevelRun run(R"({ "name": "Stick", "time": 60, "difficulty": "Easy", "board": ["..R", "...", "..."],
    "legend": { "R": {"hole": "Red"} }, "snakes": [ {"id": "a", "type": "Red", "headOnly": true, "body": "0,0 R"} ] })");
  const Entity snake = run.Snake("a");
  // A copy, but its reference still leads to the live stick, so the lambda reads the current
  // material.
  const HeadOnlySnakeComp state = snake.GetComponent<HeadOnlySnakeComp>();
  const auto stick = [&] { return state.stickTailModelGo->GetInChildren<MeshRenderer>()->material; };
  const auto wood = stick();
  // The body runs right from its head at 0,0, so this grabs the stick end.
  run.Press({1, 0});
  run.Hold({2, 1}, 20);
  EXPECT_FALSE(snake.HasComponent<SnakeMoveToHoleComp>());
  EXPECT_NE(stick(), wood);
  run.Lift();
  run.Frames(60);
  EXPECT_EQ(stick(), wood);

  run.Drag("a.head 1,2");
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
}

}  // namespace
}  // namespace Game
