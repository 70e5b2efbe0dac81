/*
 * Checks which holes get chained, when they open again, and that a chain does not keep a new hole
 * from growing. The first level has two kings and sends them home one after the other, with other
 * snakes trying the holes in between; the second leaves its king where he is while a spawner
 * brings up a hole of another colour.
 */
#include "Game/Scripts/RoyalSnake/RoyalSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/HoleSpawner/HoleSpawner.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// A hole with two sides is the king's, too, when one of them has his colour.
TEST(RoyalSnake, ChainsTheHolesOfAllOthersUntilAllKingsAreHome) {
  LevelRun run(
      R"({ "name": "Kings", "time": 60, "difficulty": "Easy", "board": ["R..M..B", ".......", ".......", "......."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"},
                "M": {"hole": "Mint", "sides": {"left": "Mint", "right": "Green"}} },
    "snakes": [ {"id": "a", "type": "Red", "royal": true, "body": "0,1 D"}, {"id": "b", "type": "Blue", "body": "6,1 D"},
                {"id": "c", "type": "Green", "royal": true, "body": "4,2 D"}, {"id": "d", "type": "Mint", "body": "2,1 D"},
                {"id": "e", "type": "Red", "body": "1,1 D"} ] })");
  const auto isChained = [&](Vec2i hole) {
    return GameGrid(run.GetWorld()).GetCell(hole).HasComponent<RoyalSnakeBlockingHoleComp>();
  };
  // The chains are hung by Update, so one frame has to pass before the first look.
  run.Frames(1);
  EXPECT_TRUE(isChained({6, 3}));
  EXPECT_FALSE(isChained({0, 3}));
  // This hole is Mint and Green, and the second king is Green; one fitting side is enough.
  EXPECT_FALSE(isChained({3, 3}));
  // The snake now lies right below its own hole at 6,3, but the lock keeps it out.
  run.Drag("b.head 6,2");
  EXPECT_TRUE(run.Snake("b").IsAlive());
  run.Drag("a.head 0,2");
  // This snake is Red but no king. It gets in because the set of free colours keeps Red after the
  // Red king has gone.
  run.Drag("e.head 0,2");  // the first king's hole stays open
  EXPECT_FALSE(run.Snake("e").IsAlive());
  EXPECT_TRUE(isChained({6, 3}));
  // Remembered now, since the hole loses the component that names its lock when it opens.
  const Entity lock =
      GameGrid(run.GetWorld()).GetCell({6, 3}).GetComponent<RoyalSnakeBlockingHoleComp>().royalSnakeLockModelEntity;
  run.Drag("c.head 4,3");
  run.Frames(1);
  EXPECT_FALSE(isChained({6, 3}));
  run.Drag("b.head 5,3");
  EXPECT_FALSE(run.Snake("b").IsAlive());
  // The lock outlives the chain by its opening animation, a pause and the shrinking.
  run.Frames(60);
  EXPECT_FALSE(lock.IsAlive());
}

TEST(RoyalSnake, ChainsAHoleThatStillGrows) {
  LevelRun run(R"({ "name": "Next", "time": 60, "difficulty": "Easy", "board": ["N...R", ".....", "....."],
    "legend": { "R": {"hole": "Red"}, "N": {"spawner": ["Red", "Blue"]} },
    "snakes": [ {"id": "a", "type": "Red", "body": "0,1 D"}, {"id": "k", "type": "Red", "royal": true, "body": "4,1 D"},
                {"id": "b", "type": "Blue", "body": "2,1 D"} ] })");
  // Once the first snake is home, the spawner's next hole, a Blue one, comes up at 0,2. The king
  // beside 4,2 is never moved, so it has to be chained.
  run.Drag("a.head 0,2");
  run.Frames(120);
  const Entity hole = GameGrid(run.GetWorld()).GetCell({0, 2});
  EXPECT_TRUE(hole.HasComponent<RoyalSnakeBlockingHoleComp>());
  // The growth has come to its end although the hole was chained.
  EXPECT_FALSE(hole.HasComponent<NewSpawningHoleComp>());
}

}  // namespace
}  // namespace Game
