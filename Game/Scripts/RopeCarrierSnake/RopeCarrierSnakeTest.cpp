/*
 * Plays two small levels to check what becomes of a rope when its snake gets home before the
 * required count is reached, and when the count is reached first. In the first case the rope stays
 * on the grid as an obstacle that can be dragged; in the second the snake goes home without it.
 * Board rows count from the bottom, so the top row of the first level has y 3.
 */
#include "Game/Scripts/RopeCarrierSnake/RopeCarrierSnake.h"

#include <gtest/gtest.h>

#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_WAITS_FOR(RopeFallDownComp, RopeWalkerComp)

TEST(RopeCarrierSnake, LeavesItsRopeInTheWayUntilEnoughAreHome) {
  LevelRun run(R"({ "name": "Jute", "time": 60, "difficulty": "Easy",
    "board": ["R....", ".....", "...f.", "B...."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "f": {"floor": "Red"} },
    "snakes": [ {"id": "a", "type": "Red", "rope": 2, "body": "1,2 RR"}, {"id": "b", "type": "Blue", "body": "4,0 U"} ] })");
  const Entity rope = run.Snake("a").GetComponent<RopeCarrierSnakeComp>().ropeEntity;
  // The snake enters the hole at 0,3 from 0,2, and the rope keeps the three cells from 0,2 to 2,2.
  run.Drag("a.head 0,2");
  EXPECT_EQ(run.Board(), "O....\n###..\n....b\nO...b\n");
  EXPECT_EQ(rope.GetComponent<RopeComp>().requiredSnakes.left, 1);

  run.Drag("2,2 3,1");  // no floor lets it pass
  EXPECT_EQ(run.Board(), "O....\n.###.\n....b\nO...b\n");
  // Dragging the other end pulls the rope back by the cell it had gained.
  run.Drag("1,2 0,2");
  EXPECT_EQ(run.Board(), "O....\n###..\n....b\nO...b\n");

  run.Drag("b.head 1,0");
  EXPECT_EQ(run.Board(), "O....\n.....\n.....\nO....\n");
  EXPECT_FALSE(rope.IsAlive());
}

TEST(RopeCarrierSnake, LosesARopeWhoseTimeIsOver) {
  LevelRun run(R"({ "name": "Jute", "time": 60, "difficulty": "Easy", "board": ["R...B", ".....", "....."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "rope": 1, "body": "1,0 RR"}, {"id": "b", "type": "Blue", "body": "4,0 U"} ] })");
  // One snake at home is enough for this rope, so it vanishes while its own snake is still on the
  // board.
  run.Drag("b.tail 4,1");
  EXPECT_FALSE(run.Snake("a").HasComponent<RopeCarrierSnakeComp>());
  run.Drag("a.head 0,1");
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
}

}  // namespace
}  // namespace Game
