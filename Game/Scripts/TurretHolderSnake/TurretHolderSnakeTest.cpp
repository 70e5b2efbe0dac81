/*
 * Plays small levels and checks when a turret shoots, where it looks and whether it stays on its
 * cell. Each level is built from JSON, moved on by drags, touches or plain frames, and then
 * examined through its entities and grid. The cases cover a blocked and a freed line, a turn of
 * the body, and snakes whose drawn body differs from their cells.
 */
#include "Game/Scripts/TurretHolderSnake/TurretHolderSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Level/GameGrid.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// A drag is not over while a pin flies or a shot target falls, so the checks right after it see
// the final board.
DRAG_WAITS_FOR(TurretBulletComp, ShotTurretBlockerComp)
DRAG_HOLDS_FOR(ShotTurretBlockerComp)

// It points to the right, but another snake lies in between.
TEST(TurretHolderSnake, ShootsAlongAFreeLineBeforeAHoleTakesIt) {
  LevelRun run(R"({ "name": "Line", "time": 60, "difficulty": "Easy", "board": ["R....", "....T", "....."],
    "legend": { "R": {"hole": "Red"}, "T": {"turretTarget": true} },
    "snakes": [ {"id": "a", "type": "Red", "turret": 1, "body": "1,1 L"}, {"id": "b", "type": "Red", "body": "3,1 D"} ] })");
  const GridComp grid = GameGrid(run.GetWorld());
  const Entity target = grid.GetCell({4, 1});
  // The turret sits on 0,1 and looks right. Its ray skips its own snake on 1,1, passes 2,1 and
  // ends at snake b on 3,1, so the target on 4,1 stays and the hole remains locked.
  run.Drag("a.tail 0,1");
  run.Frames(60);
  EXPECT_TRUE(run.Snake("a").IsAlive());
  EXPECT_EQ(grid.GetCell({4, 1}), target);
  // Row 1 is now free as far as the target. The shot follows without touching snake a, and her
  // next drag to the hole succeeds.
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
  // Time for the turret to turn. It starts on 0,0 looking at the head on 1,0, so its forward z is
  // 0 before the drag; 0.99 allows about 8 degrees of error.
  run.Frames(60);
  const Transform& turret = GetTransform(run.Snake("a").GetComponent<TurretHolderComp>().turretEntity);
  EXPECT_GT(turret.Forward().z, 0.99f);
}

// What is drawn is shorter than the snake while she carries a hole, or an apple is on its way through her.
TEST(TurretHolderSnake, KeepsToItsCell) {
  LevelRun carrier(
      R"({ "name": "Luggage", "time": 60, "difficulty": "Easy", "board": ["R......", ".......", "......T", "......."],
    "legend": { "R": {"hole": "Red"}, "T": {"turretTarget": true} },
    "snakes": [ {"id": "a", "type": "Red", "turret": 3, "carries": "Blue", "body": "4,1 LLLL"}, {"id": "b", "type": "Blue", "body": "0,0 R"} ] })");
  // No drag is needed here. The last string of the board is row 0, so the target is on 6,1, in
  // line with the turret on 1,1. Were the turret drawn a cell too far ahead, its pair of cells
  // wouldn't match the snake's and it wouldn't fire.
  carrier.Frames(60);
  EXPECT_TRUE(carrier.GetWorld().Q().Include<TurretBlockerComp>().IsEmpty());

  LevelRun eater(
      R"({ "name": "Apple", "time": 60, "difficulty": "Easy", "board": [".......T", "........", "...A....", "R......."],
    "legend": { "R": {"hole": "Red"}, "T": {"turretTarget": true}, "A": {"apple": "Red"} },
    "snakes": [ {"id": "a", "type": "Red", "turret": 2, "body": "2,1 LL"} ] })");
  eater.Press({2, 1});
  eater.Hold({3, 1}, 1);
  // Checked in every frame, since the drawn body changes while the apple passes through.
  for (int i = 0; i < 40; ++i) {
    eater.Frames(1);
    const Entity snake = eater.Snake("a");
    const Vec3 turret = GetTransform(snake.GetComponent<TurretHolderComp>().turretEntity).Position();
    // Point 20 belongs to cell 2, the turret's, at ten points to a cell. Height is left out of the
    // distance because the turret stands on the snake's back.
    const Vec3 cell = snake.GetComponent<SnakeComp>().interpolatedPointsWorld[20];
    ASSERT_LT(glm::distance(Vec2(turret.x, turret.z), Vec2(cell.x, cell.z)), 0.3f) << i;
  }
}

}  // namespace
}  // namespace Game
