/*
 * Plays a level through to show that a lock waits for the last key of its own type, and that keys
 * of another type leave it shut.
 */
#include "Game/Scripts/SnakeLocking/SnakeLocking.h"

#include <gtest/gtest.h>

#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_WAITS_FOR(KeyMoveToLockComp, DestroyChainComp)

TEST(LockedSnake, IsFreeWhenTheLastOfItsKeysHasTurned) {
  LevelRun run(R"({ "name": "Locks", "time": 60, "difficulty": "Easy", "board": ["R...B", ".....", ".....", "....."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "key": "k", "body": "0,1 D"}, {"id": "b", "type": "Red", "key": "k", "body": "1,1 D"},
                {"id": "c", "type": "Blue", "lock": "k", "body": "4,2 DD"}, {"id": "d", "type": "Blue", "lock": "m", "body": "3,1 D"},
                {"id": "e", "type": "Red", "key": "m", "body": "2,1 D"} ] })");
  EXPECT_FALSE(run.CanTake("c", SnakePartType::Start));
  // Rows count from the bottom, so 0,2 is the cell right under the red hole.
  run.Drag("a.head 0,2");
  EXPECT_FALSE(run.CanTake("c", SnakePartType::Start));
  run.Drag("b.head 0,2");
  EXPECT_FALSE(run.CanTake("d", SnakePartType::Start));  // another lock
  // The head of c has been under the blue hole from the start: once free, it goes in without
  // having to move.
  run.Drag("c.head 4,2");
  EXPECT_FALSE(run.Snake("c").IsAlive());
  run.Drag("e.head 0,2");
  run.Drag("d.head 4,2");
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
}

}  // namespace
}  // namespace Game
