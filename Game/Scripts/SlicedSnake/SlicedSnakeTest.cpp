#include "Game/Scripts/SlicedSnake/SlicedSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/FrozenHole/IceBlock.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

TEST(SlicedSnake, IsWholeWhenItsCutEndsMeet) {
  LevelRun run(R"({ "name": "Halves", "time": 60, "difficulty": "Easy", "board": ["R...", "....", "....", "...."],
    "legend": { "R": {"hole": "Red"} },
    "snakes": [ {"id": "a", "type": "Red", "sliced": "front", "body": "0,2 D"}, {"id": "b", "type": "Red", "sliced": "back", "body": "3,0 U"} ] })");
  EXPECT_EQ(SnakeUtils::GetSnakeCount(run.GetWorld()), 1);
  run.Drag("a.head 1,3");
  EXPECT_TRUE(run.Snake("a").IsAlive());  // at its hole
  run.Drag("a.head 1,1");
  run.Drag("b.tail 2,2");  // its tail comes beside the cut: the wrong end
  EXPECT_TRUE(run.Snake("b").IsAlive()) << run.Board();
  run.Drag("b.head 1,2");
  EXPECT_FALSE(run.Snake("b").IsAlive()) << run.Board();
  const SnakeModelComp& model = run.Snake("a").GetComponent<SnakeModelComp>();
  EXPECT_EQ(run.Snake("a").GetComponent<SnakeComp>().pointsGrid.size(), 4u);
  run.Frames(1);
  EXPECT_TRUE(model.snakeTailModel->ActiveSelf());
  EXPECT_TRUE(model.snakeLegModels[2]->ActiveSelf());
}

TEST(SlicedSnake, LeavesNoIceBehind) {
  LevelRun run(R"({ "name": "Cold halves", "time": 60, "difficulty": "Easy", "board": ["RB..", "....", "...."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "sliced": "front", "body": "2,0 L"},
                {"id": "b", "type": "Red", "sliced": "back", "frozen": 1, "body": "0,0 U"},
                {"id": "c", "type": "Blue", "body": "3,0 U"} ] })");
  run.Frames(10);
  EXPECT_TRUE(run.Snake("b").IsAlive());
  run.Drag("c.tail 1,1");
  run.Frames(30);
  EXPECT_FALSE(run.Snake("b").IsAlive());
  EXPECT_TRUE(run.GetWorld().Q().Include<IceBlockComp>().IsEmpty());
}

}  // namespace
}  // namespace Game
