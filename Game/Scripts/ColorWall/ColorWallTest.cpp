/*
 * Plays a board with two Red snakes and a Red wall, and checks that the wall falls with the second
 * snake and not with the first.
 */
#include "Game/Scripts/ColorWall/ColorWall.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Level/GameGrid.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

TEST(ColorWall, StandsUntilTheLastOfItsColourIsGone) {
  LevelRun run(R"({ "name": "Wall", "time": 60, "difficulty": "Easy", "board": ["R.WVB", ".....", "....."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "W": {"wall": "Red"}, "V": {"wall": "Green"} },
    "snakes": [ {"id": "a", "type": "Red", "body": "0,0 R"}, {"id": "b", "type": "Red", "body": "0,1 R"},
                {"id": "c", "type": "Blue", "body": "3,0 R"} ] })");
  const Entity wall = GameGrid(run.GetWorld()).GetCell({2, 2});
  run.Drag("b.head 0,1");
  // The first Red snake is gone, which lowers the count from 2 to 1, and the wall still stands.
  EXPECT_EQ(wall.GetComponent<ColorWallComp>().lastAliveSameTypeSnakeCount, 1);
  EXPECT_EQ(run.Board().substr(0, 5), "O.##O");
  run.Drag("a.head 0,1");
  run.Frames(1);
  EXPECT_EQ(run.Board().substr(0, 5), "O..#O") << "one that no snake belongs to never falls";
  // The cell was free after one frame, but the entity needs longer to finish breaking away.
  run.Frames(30);
  EXPECT_FALSE(wall.IsAlive());
}

}  // namespace
}  // namespace Game
