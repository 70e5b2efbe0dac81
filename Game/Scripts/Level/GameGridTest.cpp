/*
 * Checks the rules for entering and releasing cells on a small field with a wall, a hole and a red
 * snake. Apple, floor and smoke are written straight into the ground, without the systems that
 * would normally lay them, so each kind of mover can be asked about each obstacle by itself.
 */
#include "Game/Scripts/Level/GameGrid.h"

#include <gtest/gtest.h>

#include "tests/LevelRun.h"

namespace Game {
namespace {

constexpr auto kField = R"({ "name": "Field", "time": 60, "difficulty": "Easy",
  "board": ["....R", "#....", ".....", ".....", "....."], "legend": { "R": {"hole": "Red"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "0,2 RR"} ] })";

TEST(GameGrid, TellsWhoMayEnterWhat) {
  // The top row of the field is y 4, so the wall in the second row is 0,3. The snake covers 0,2 to
  // 2,2.
  constexpr Vec2i kFree{0, 0}, kWall{0, 3}, kSnake{1, 2}, kApple{1, 0}, kFloor{2, 0}, kSmoke{3, 0}, kOutside{-1, 0};
  LevelRun run(kField);
  const GridComp& grid = GameGrid(run.GetWorld());
  GridContainer<CellGround>& ground = GameGround(run.GetWorld());
  // The apple must be a living entity, because a dead or null one stops nobody. The same goes for
  // the smoke below.
  ground.SetCell(kApple, {.apple = run.GetWorld().CreateEntity(), .appleType = TovriType::Red});
  ground.SetCell(kFloor, {.floor = TovriType::Red});
  ground.SetCell(kSmoke, {.smoke = run.GetWorld().CreateEntity()});

  struct Case {
    const char* who;
    Mover mover;
    std::vector<Vec2i> enters;  // besides the free cell
  };
  for (const Case& one : {
           Case{"red snake", Mover::Snake(TovriType::Red, true), {kApple, kFloor}},
           Case{"red snake, tail first", Mover::Snake(TovriType::Red, false), {kFloor}},
           Case{"blue snake", Mover::Snake(TovriType::Blue, true), {}},
           Case{"rope", Mover::Rope(), {}},
           Case{"cone", Mover::Cone(), {kFloor}},
           Case{"hose", Mover::Hose(), {kFloor, kSmoke}},
           Case{"box", Mover::Box(), {kApple, kSmoke}},
           Case{"picked snake", Mover::PickedSnake(), {kSnake, kApple, kFloor, kSmoke}},
       }) {
    std::vector<Vec2i> enters;
    // The vectors are compared in order, so the lists above must name their cells in the order of
    // this loop.
    for (Vec2i cell : {kWall, kSnake, kApple, kFloor, kSmoke, kOutside})
      if (CanMoveToCell(grid, ground, cell, one.mover)) enters.push_back(cell);
    EXPECT_EQ(enters, one.enters) << one.who;
    EXPECT_TRUE(CanMoveToCell(grid, ground, kFree, one.mover)) << one.who;
  }
}

// Release by a stranger must leave the cell alone, or a late release could free a cell that
// someone else holds by then.
TEST(GameGrid, OnlyItsHolderReleasesACell) {
  LevelRun run(kField);
  const GridComp& grid = GameGrid(run.GetWorld());
  const Entity snake = run.Snake("a"), other = run.GetWorld().CreateEntity();
  Release(grid, other, {0, 2});
  EXPECT_EQ(grid.GetCell({0, 2}), snake);
  Release(grid, snake, {0, 2});
  EXPECT_TRUE(grid.IsEmpty({0, 2}));
}

}  // namespace
}  // namespace Game
