/*
 * Plays a level with one straight snake to show that a drag moves it only along its line and that
 * a push from behind brings it into its hole.
 */
#include "Game/Scripts/SingleDirectionSnake/SingleDirectionSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Hole/Hole.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

constexpr auto kLine = R"({ "name": "Rail", "time": 60, "difficulty": "Easy", "board": [".....", "R....", "....."],
  "legend": { "R": {"hole": "Red"} }, "snakes": [ {"id": "a", "type": "Red", "straight": true, "body": "2,1 R"} ] })";

TEST(SingleDirectionSnake, SlidesAlongItsLineOnly) {
  LevelRun run(kLine);
  run.Drag("a.head 2,2");
  run.Drag("a.tail 3,0");
  EXPECT_EQ(run.Board(), ".....\nO.aa.\n.....\n");
  run.Drag("a.tail 4,1");
  EXPECT_EQ(run.Board(), ".....\nO..aa\n.....\n");
}

TEST(SingleDirectionSnake, IsPushedIntoItsHoleFromBehind) {
  LevelRun run(kLine);
  const Entity snake = run.Snake("a");
  // Held by its tail and pushed one cell to the left, its head comes to (1,1), beside the hole at
  // (0,1).
  run.Press({3, 1});
  run.Hold({2, 1}, 15);
  EXPECT_TRUE(snake.HasComponent<SnakeMoveToHoleComp>());
  EXPECT_FALSE(snake.HasComponent<SingleDirectionSnakeComp>());
}

}  // namespace
}  // namespace Game
