/*
 * Plays a level with two walls and one firework snake, and checks that both walls stand until
 * their rockets arrive and are gone afterwards.
 */
#include "Game/Scripts/FireworkSnake/FireworkSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Level/GameGrid.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_WAITS_FOR(FireworkMovementComp)

TEST(FireworkSnake, EachWallGetsARocketFromTheHole) {
  LevelRun run(R"({ "name": "Boom", "time": 60, "difficulty": "Easy", "board": ["R.WB", "..W.", "...."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "W": {"fireworkWall": true} },
    "snakes": [ {"id": "a", "type": "Red", "firework": true, "body": "0,0 R"}, {"id": "b", "type": "Blue", "body": "2,0 R"} ] })");
  // The two walls show as #, in the top row and the one below.
  EXPECT_EQ(run.Board(), "O.#O\n..#.\naabb\n");
  run.Press({0, 0});
  // The head now lies under the hole at 0,2. The 20 frames let the snake go in and the box launch,
  // but are too few for the rockets to arrive.
  run.Hold({0, 1}, 20);
  run.Lift();
  EXPECT_FALSE(GameGrid(run.GetWorld()).IsEmpty({2, 1}));  // on their way
  run.Drag("b.tail 3,1");
  // The level is complete once both snakes are home.
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
  run.Frames(120);
  EXPECT_EQ(run.Board(), "O..O\n....\n....\n");
}

}  // namespace
}  // namespace Game
