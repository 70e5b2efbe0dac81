/*
 * Checks that a mat holds back a snake of another colour, lets one of its own colour through and
 * lights up.
 */
#include <gtest/gtest.h>

#include "Game/Scripts/GridCellModel/GridCellModel.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// The only ways up lead over mats.
TEST(ColorFloor, OnlySnakesOfItsColourStepOnIt) {
  LevelRun run(R"({ "name": "Mats", "time": 60, "difficulty": "Easy", "board": ["R...B", "##.##", "....."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "F": {"floor": "Red"} },
    "over": [[".....", "..F..", "....."]],
    "snakes": [ {"id": "a", "type": "Red", "body": "0,0 R"}, {"id": "b", "type": "Blue", "body": "4,0 L"} ] })");
  const GridCellModelComp& tile =
      run.Driver().Systems().Get<GridCellModelSystem>().TileAt({2, 1}).GetComponent<GridCellModelComp>();
  run.Drag("b.head 2,2");
  // The Blue snake gets to 2,0 and no further, as the only gap in the middle row holds the Red
  // mat.
  EXPECT_EQ(run.Board(), "O...O\n##.##\naabb.\n");
  // Clears 2,0, which the Red snake must cross to reach the gap.
  run.Drag("b.head 4,0");
  run.Press({0, 0});
  run.Hold({2, 2}, 10);
  EXPECT_NE(tile.meshRenderer->material, tile.defaultMaterial) << "the mat lights up like a tile";
  run.Lift();
  run.Drag("a.head 1,2");
  EXPECT_FALSE(run.Snake("a").IsAlive());
}

}  // namespace
}  // namespace Game
