/*
 * Plays levels with halved snakes and checks when two halves join, what the joined snake keeps and
 * how a level file counts them. The head of a back half is its cut, so "b.head" drags the end that
 * has to meet the other half.
 */
#include "Game/Scripts/SlicedSnake/SlicedSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/FrozenHole/IceBlock.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

TEST(SlicedSnake, IsWholeWhenItsCutEndsMeet) {
  LevelRun run(R"({ "name": "Halves", "time": 60, "difficulty": "Easy", "board": ["R...", "....", "....", "...."],
    "legend": { "R": {"hole": "Red"} },
    "snakes": [ {"id": "a", "type": "Red", "sliced": "front", "body": "0,2 D"}, {"id": "b", "type": "Red", "sliced": "back", "body": "3,0 U"} ] })");
  // The two halves count as one snake, even before they meet.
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
  // setSliced hid the tail while a was a front half, and join has to show it again with the leg.
  EXPECT_TRUE(model.snakeTailModel->ActiveSelf());
  EXPECT_TRUE(model.snakeLegModels[2]->ActiveSelf());
}

TEST(SlicedSnake, LeavesNoIceBehind) {
  LevelRun run(R"({ "name": "Cold halves", "time": 60, "difficulty": "Easy", "board": ["RB..", "....", "...."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "sliced": "front", "body": "2,0 L"},
                {"id": "b", "type": "Red", "sliced": "back", "frozen": 1, "body": "0,0 U"},
                {"id": "c", "type": "Blue", "body": "3,0 U"} ] })");
  // The cut cells (1,0) and (0,0) touch from the start, so only the ice on b keeps the halves
  // apart.
  run.Frames(10);
  EXPECT_TRUE(run.Snake("b").IsAlive());
  // The tail of c comes beside its hole at (1,2). Once c is in, the ice is gone and the halves can
  // join.
  run.Drag("c.tail 1,1");
  run.Frames(30);
  EXPECT_FALSE(run.Snake("b").IsAlive());
  EXPECT_TRUE(run.GetWorld().Q().Include<IceBlockComp>().IsEmpty());
}

// Where its stars burst. Its gap stays one, and no cut eats an apple.
TEST(SlicedSnake, JoinsWhereTheCellsMeet) {
  LevelRun run(R"({ "name": "Arch", "time": 60, "difficulty": "Easy", "board": ["R....", ".....", "A....", "....."],
    "legend": { "R": {"hole": "Red"}, "A": {"apple": "Red"} },
    "snakes": [ {"id": "a", "type": "Red", "sliced": "front", "hollow": [1], "body": "4,3 LL"},
                {"id": "b", "type": "Red", "sliced": "back", "body": "0,0 R"} ] })");
  run.Drag("b.head 0,1");
  // The cut came to the apple at (0,1), and a length of still two cells shows that it wasn't
  // eaten.
  EXPECT_EQ(run.Snake("b").GetComponent<SnakeComp>().pointsGrid.size(), 2u) << run.Board();
  run.Drag("b.head 1,2");
  run.Press(run.Snake("b").GetComponent<SnakeComp>().pointsGrid.front());
  // Goes on only until b is gone, so the search for the stars follows right after the joining.
  for (int i = 0; i < 60 && run.Snake("b").IsAlive(); ++i) run.Hold({1, 3});
  const GameObject* stars = FindObject("SliceJoinedEffect");
  ASSERT_TRUE(stars);
  EXPECT_EQ(GameGrid(run.GetWorld()).WorldPosToGridPos(stars->transform.Position()), Vec2i(1, 3));
  run.Lift();
  run.Frames(60);
  // This is the hollow second cell of a, which has to stay free in the joined snake too.
  EXPECT_TRUE(GameGrid(run.GetWorld()).IsEmpty({3, 3}));
  EXPECT_TRUE(run.CanTake("a", SnakePartType::Start));
}

// The ice on c waits for two snakes, but a and b can only leave as one, so it would never melt and
// the file is refused.
TEST(SlicedSnake, CountsAsOneForWhatWaits) {
  EXPECT_THROW(
      ParseLevel(
          R"({ "name": "Never", "time": 60, "difficulty": "Easy", "board": ["........", "........", "........", "R......."],
                 "legend": { "R": {"hole": "Red"} },
                 "snakes": [ {"id": "a", "type": "Red", "sliced": "front", "body": "3,2 R"}, {"id": "b", "type": "Red", "sliced": "back", "body": "6,1 L"},
                             {"id": "c", "type": "Red", "frozen": 2, "body": "0,3 R"} ] })",
          "test"),
      JsonError);
}

}  // namespace
}  // namespace Game
