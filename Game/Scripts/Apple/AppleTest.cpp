/*
 * Plays one small level with two red apples and checks who may eat them, how the sign on the red
 * hole counts down and when that hole opens. The steps build on each other: the wrong eaters come
 * first, while both apples are still there.
 */
#include "Game/Scripts/Apple/Apple.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_WAITS_FOR(AppleEatingComp)

TEST(Apple, IsEatenByTheHeadOfItsColour) {
  LevelRun run(R"({ "name": "Apples", "time": 60, "difficulty": "Easy", "board": ["R.A.B", "..A..", "....."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "A": {"apple": "Red"} },
    "snakes": [ {"id": "a", "type": "Red", "body": "0,0 R"}, {"id": "b", "type": "Blue", "body": "4,0 L"} ] })");
  // Rows count from the bottom, so the first letter of the board is cell 0,2.
  const Entity hole = GameGrid(run.GetWorld()).GetCell({0, 2});
  const auto sign = [&] {
    return hole.GetComponent<HoleLockedByAppleComp>().lockTextEntity.GetComponent<HoleLockTextComp>().text->text;
  };
  EXPECT_FALSE(GameGrid(run.GetWorld()).GetCell({4, 2}).HasComponent<HoleLockedByAppleComp>());
  EXPECT_EQ(sign(), "2");
  run.Drag("b.head 2,1");
  run.Drag("a.tail 2,1");
  // Five letters and a line break come before the second row, so index 8 is column 2 there: cell
  // 2,1.
  EXPECT_EQ(run.Board()[8], '.') << "blue is the wrong colour, and a tail doesn't eat";
  run.Drag("b.head 4,0");
  run.Drag("a.head 0,1");
  EXPECT_TRUE(run.Snake("a").IsAlive()) << "its hole is shut";

  run.Drag("a.head 2,1");
  EXPECT_EQ(sign(), "1");
  const auto snake = [&]() -> const SnakeComp& { return run.Snake("a").GetComponent<SnakeComp>(); };
  EXPECT_EQ(snake().pointsGrid.size(), 3u);
  // Not a drag, since that would wait until the bite is done, and here it has to be seen halfway.
  run.Press({2, 1});
  run.Hold({2, 2}, 6);
  EXPECT_TRUE(run.Snake("a").HasComponent<AppleEatingComp>());
  run.Hold({2, 2}, 30);
  EXPECT_EQ(snake().pointsGrid.size(), 4u);
  // Four cells are three stretches of 10 points, and one point for the end.
  EXPECT_EQ(snake().pointsWorld.size(), 31u);
  run.Lift();
  run.Frames(30);
  EXPECT_FALSE(hole.HasComponent<HoleLockedByAppleComp>());
  run.Drag("a.head 1,2");
  EXPECT_FALSE(run.Snake("a").IsAlive());
}

}  // namespace
}  // namespace Game
