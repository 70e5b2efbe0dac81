/*
 * Plays a level whose blue hole needs two snakes home, and follows the number on the ice down to
 * the break. It also checks that the waiting snake does not go in by itself when the hole opens.
 */
#include "Game/Scripts/FrozenHole/FrozenHole.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

TEST(FrozenHole, OpensWhenTwoOthersAreHome) {
  LevelRun run(R"({ "name": "Ice", "time": 60, "difficulty": "Easy", "board": ["R...B", ".....", "....."],
    "legend": { "R": {"hole": "Red"}, "B": {"frozen": 2, "hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "body": "0,0 R"}, {"id": "b", "type": "Blue", "body": "4,0 L"},
                {"id": "c", "type": "Red", "body": "0,1 R"} ] })");
  // Rows count from the bottom, so B in the top row of three is at y = 2.
  const Entity hole = GameGrid(run.GetWorld()).GetCell({4, 2});
  // Fetched while the hole is still frozen, because it loses the component when the ice breaks.
  const Entity ice = hole.GetComponent<FrozenHoleComp>().iceEntity;
  const Ref<TextMesh> counter = ice.GetComponent<IceBlockComp>().counterText;
  EXPECT_EQ(counter->text, "2");
  // Right below the blue hole, yet the lock keeps the snake out.
  run.Drag("b.head 4,1");
  EXPECT_TRUE(run.Snake("b").IsAlive());
  // The head lies there already, under the red hole, so taking it is enough.
  run.Drag("c.head 0,1");
  EXPECT_EQ(counter->text, "1");
  run.Drag("a.head 0,1");
  EXPECT_FALSE(ice.IsAlive());
  EXPECT_TRUE(run.Snake("b").IsAlive());  // it enters when it is next taken
  run.Press({4, 1});
  run.Frames(1);
  EXPECT_TRUE(run.Snake("b").HasComponent<SnakeMoveToHoleComp>());
}

}  // namespace
}  // namespace Game
