/*
 * Drags a snake towards a hole behind a wall, before and after the wall is broken.
 */
#include "Game/Scripts/RestrictedCell/RestrictedCell.h"

#include <gtest/gtest.h>

#include "tests/LevelRun.h"

namespace Game {
namespace {

TEST(RestrictedCell, BlocksUntilItIsBroken) {
  LevelRun run(
      R"({ "name": "Wall", "time": 60, "difficulty": "Easy", "board": ["..#R"], "legend": { "R": {"hole": "Red"} },
    "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"} ] })");
  run.Drag("a.head 3,0");
  // The head is already beside the wall, so the drag changes nothing.
  EXPECT_EQ(run.Board(), "aa#O\n");
  run.Driver().Systems().Get<RestrictedCellSystem>().BreakRestrictedCell({2, 0});
  EXPECT_EQ(run.Board(), "aa.O\n");
  run.Drag("a.head 3,0");
  EXPECT_FALSE(run.Snake("a").IsAlive());
}

}  // namespace
}  // namespace Game
