#include "Game/Scripts/TurretHolderSnake/TurretHolderSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Level/GameGrid.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_WAITS_FOR(TurretBulletComp, ShotTurretBlockerComp)
DRAG_HOLDS_FOR(ShotTurretBlockerComp)

// It points to the right, but another snake lies in between.
TEST(TurretHolderSnake, ShootsAlongAFreeLineBeforeAHoleTakesIt) {
  LevelRun run(R"({ "name": "Line", "time": 60, "difficulty": "Easy", "board": ["R....", "....T", "....."],
    "legend": { "R": {"hole": "Red"}, "T": {"turretTarget": true} },
    "snakes": [ {"id": "a", "type": "Red", "turret": 1, "body": "1,1 L"}, {"id": "b", "type": "Red", "body": "3,1 D"} ] })");
  const GridComp grid = GameGrid(run.GetWorld());
  const Entity target = grid.GetCell({4, 1});
  run.Drag("a.tail 0,1");
  run.Frames(60);
  EXPECT_TRUE(run.Snake("a").IsAlive());
  EXPECT_EQ(grid.GetCell({4, 1}), target);
  run.Drag("b.tail 2,0");
  EXPECT_FALSE(target.IsAlive());
  EXPECT_TRUE(grid.IsEmpty({4, 1}));
  run.Drag("a.tail 0,1");
  EXPECT_FALSE(run.Snake("a").IsAlive());
}

// So that one sees where it will shoot.
TEST(TurretHolderSnake, TurnsWithTheLastCell) {
  LevelRun run(R"({ "name": "Turn", "time": 60, "difficulty": "Easy", "board": ["R.T", "...", "..."],
    "legend": { "R": {"hole": "Red"}, "T": {"turretTarget": true} },
    "snakes": [ {"id": "a", "type": "Red", "turret": 1, "body": "1,0 L"} ] })");
  run.Drag("a.head 1,2");
  run.Frames(60);
  const Transform& turret = GetTransform(run.Snake("a").GetComponent<TurretHolderComp>().turretEntity);
  EXPECT_GT(turret.Forward().z, 0.99f);
}

}  // namespace
}  // namespace Game
