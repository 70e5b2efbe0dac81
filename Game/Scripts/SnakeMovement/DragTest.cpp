/*
 * Drags joined and hollow snakes, a rope, a hose, a box and a growing snake through small levels
 * and checks what becomes of them. A test builds a LevelRun from a board, presses a cell, moves
 * the finger and then reads cells and components. Row 0 is the lowest line of a board, and a
 * snake's cells are listed from its head.
 */
#include <gtest/gtest.h>

#include "Game/Scripts/ConnectedSnake/ConnectedSnake.h"
#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/HollowSnake/HollowSnake.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/MovableBox/MovableBox.h"
#include "Game/Scripts/RopeCarrierSnake/RopeCarrierSnake.h"
#include "Game/Scripts/SnakeMovement/SnakeMovementBasicEffectSystem.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/VacuumCleaner/VacuumCleaner.h"
#include "engine/Templates.h"
#include "tests/LevelRun.h"

// What special snakes and things ask of a drag.
namespace Game {
namespace {

// b's tail at a's head.
constexpr auto kTwo = R"({ "name": "Two", "time": 60, "difficulty": "Easy",
  "board": ["R......B", "........", "........", "........"], "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "2,0 LL"}, {"id": "b", "type": "Blue", "body": "5,0 LL"} ] })";

using Cells = std::vector<Vec2i>;

const Cells& CellsOf(const LevelRun& run, std::string_view id) {
  return run.Snake(id).GetComponent<SnakeComp>().pointsGrid;
}

TEST(Drag, JoinedSnakesMoveAsOne) {
  LevelRun run(kTwo);
  const Entity a = run.Snake("a"), b = run.Snake("b");
  // The link is set on both snakes with the two parts swapped, since each describes it from its
  // own side.
  a.AddComponent(ConnectedSnakeComp{{{b, SnakePartType::End, SnakePartType::Start}}});
  b.AddComponent(ConnectedSnakeComp{{{a, SnakePartType::Start, SnakePartType::End}}});
  run.Press({5, 0});
  EXPECT_TRUE(a.HasComponent<SnakeInHandComp>() && b.HasComponent<SnakeInHandComp>());  // both know that it begins
  run.Hold({5, 2}, 40);
  run.Lift();
  run.Frames(30);
  // The six joined cells move two steps: b turns up its column, and a's front two cells are 4,0
  // and 3,0, which b has left.
  EXPECT_EQ(CellsOf(run, "b"), (Cells{{5, 2}, {5, 1}, {5, 0}})) << run.Board();
  EXPECT_EQ(CellsOf(run, "a"), (Cells{{4, 0}, {3, 0}, {2, 0}})) << run.Board();
  for (std::string_view id : {"a", "b"})
    EXPECT_LT(glm::distance(run.Snake(id).GetComponent<SnakeComp>().pointsWorld.front(),
                            run.PlaceOf(CellsOf(run, id).front())),
              0.01f);

  // Only a is locked, yet the finger goes for b, whose head now lies at 5,2.
  a.GetComponent<SnakeInteractionComp>().inputLockers.Set("test", true);
  run.Press({5, 2});
  EXPECT_FALSE(b.HasComponent<SnakeWalkerFollowerComp>());  // one that can't move holds all
}

TEST(Drag, AHollowSnakeLeavesItsGapsFreeAndStopsWhenSomebodyIsInside) {
  LevelRun run(kTwo);
  const GridComp& grid = GameGrid(run.GetWorld());
  // Index 1 is b's middle cell, which lies at 5,1 after the drag.
  HollowSnakeSystem::SetupHollowSnake(run.Snake("b"), {1});
  run.Press({5, 0});
  run.Hold({5, 2}, 40);
  EXPECT_EQ(CellsOf(run, "b"), (Cells{{5, 2}, {5, 1}, {5, 0}}));
  EXPECT_TRUE(grid.IsEmpty({5, 1}));
  // An entity without components is enough to fill the gap.
  const Entity visitor = run.GetWorld().CreateEntity();
  grid.SetCell(visitor, {5, 1});
  run.Hold({7, 2}, 40);
  EXPECT_EQ(CellsOf(run, "b").front(), Vec2i(5, 2));
  // The snake must not write itself over whoever stands in its gap.
  EXPECT_EQ(grid.GetCell({5, 1}), visitor);
}

TEST(Drag, AFingerTakesRopesHosesAndBoxes) {
  struct Case {
    Vec2i press;
    bool rope, hose, box;
  };
  // Each case gets a fresh level and one press, and all three things are checked, so that a press
  // which takes the wrong one shows up too.
  for (const Case& one :
       {Case{{2, 2}, true, false, false}, {{6, 2}, false, true, false}, {{3, 0}, false, false, true}}) {
    LevelRun run(R"({ "name": "Things", "time": 60, "difficulty": "Easy",
      "board": ["R.......", "......V.", "........", "...X...."],
      "legend": { "R": {"hole": "Red"}, "V": {"vacuum": true}, "X": {"box": "xy"} },
      "snakes": [ {"id": "a", "type": "Red", "body": "2,0 LL"} ] })");
    World& world = run.GetWorld();
    const Entity rope = Instantiate(world, GetTemplate("SnakeRope"));
    RopeComp& line = rope.GetComponent<RopeComp>();
    line.pointsGrid = {{2, 2}, {1, 2}};
    // The rope's two cells are one step apart, and a line has one point more than it has edges.
    line.worldPointsCount = SnakeUtils::EdgeCount(1) + 1;
    SnakeUtils::SnapWorldPointsByGridPoints(GameGrid(world), line.worldPointsCount, line.pointsGrid, line.pointsWorld);
    const Entity hose = GameGrid(world).GetCell({6, 2}), box = GameGrid(world).GetCell({3, 0});
    run.Press(one.press);
    EXPECT_EQ(rope.HasComponent<RopeWalkerFollowerComp>(), one.rope);
    EXPECT_EQ(hose.HasComponent<VacuumCleanerInputMovementComp>(), one.hose);
    EXPECT_EQ(box.HasComponent<MovableBoxMovementComp>(), one.box);  // though a snake's end is as near
    EXPECT_TRUE(run.State().levelStarted);

    // The finger ends 0.2 beside the middle of 4,3, so that the snap on release can be told from
    // the finger's own place.
    run.Touch(run.PlaceOf({4, 3}) + Vec3(0.2f, 0, 0), TouchPhase::Moved);
    run.Lift();
    if (one.rope) {
      const Entity walker = rope.GetComponent<RopeWalkerFollowerComp>().snakeRopeWalkerEntity;
      const DragBody& body = walker.GetComponent<RopeWalkerComp>().body;
      EXPECT_TRUE(body.inputDone);
      // The allowed 0.01 is far below the 0.2 by which the finger was off: the target has really
      // moved to the middle.
      EXPECT_LT(glm::distance(body.target, run.PlaceOf({4, 3})), 0.01f);
    }
    EXPECT_FALSE(box.HasComponent<MovableBoxMovementComp>());
  }
}

TEST(Drag, AnAppleMakesItsSnakeGrowWhileItIsHeld) {
  LevelRun run(R"({ "name": "Apple", "time": 60, "difficulty": "Easy",
    "board": [".......B", "........", ".....A..", "........"],
    "legend": { "B": {"hole": "Blue"}, "A": {"apple": "Blue"} },
    "snakes": [ {"id": "b", "type": "Blue", "body": "5,0 LL"} ] })");
  // The entity is kept from before the drag, to ask afterwards whether it is still alive.
  const Entity apple = GameGround(run.GetWorld()).At({5, 1}).apple;
  run.Press({5, 0});
  run.Hold({5, 2}, 40);
  EXPECT_FALSE(apple.IsAlive());
  // Two steps alone would leave three cells, 5,2 down to 5,0. The fourth, 4,0, is what the apple
  // added at the tail.
  EXPECT_EQ(CellsOf(run, "b"), (Cells{{5, 2}, {5, 1}, {5, 0}, {4, 0}})) << run.Board();
  run.Lift();
  run.Frames(30);
  const SnakeComp& snake = run.Snake("b").GetComponent<SnakeComp>();
  // Growth has to reach the points as well as the cells: their number fits the new count, and the
  // last one lies in the middle of the new tail cell.
  EXPECT_EQ(snake.snakeWorldPointsCount, static_cast<int>(snake.pointsWorld.size()));
  EXPECT_LT(glm::distance(snake.pointsWorld.back(), run.PlaceOf({4, 0})), 0.01f);
}

}  // namespace
}  // namespace Game
