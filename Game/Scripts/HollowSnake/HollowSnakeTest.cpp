/*
 * Plays small levels around a snake with a gap in its body and compares the printed board after
 * drags. Cells are x,y with y counted from the bottom, while the board prints its top row first.
 * Each drag starts from where the last one ended.
 */
#include "Game/Scripts/HollowSnake/HollowSnake.h"

#include <gtest/gtest.h>

#include "tests/LevelRun.h"

namespace Game {
namespace {

TEST(HollowSnake, LetsOthersPassBelowAndWaitsForThem) {
  LevelRun run(R"({ "name": "Arch", "time": 60, "difficulty": "Easy", "board": ["R....", ".....", ".....", "B...."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "hollow": [2], "body": "1,2 RRR"}, {"id": "b", "type": "Blue", "body": "3,1 L"} ] })");
  // Body 1,2 RRR covers x 1 to 4, and hollow index 2 leaves x 3 open: that is b's way up.
  EXPECT_EQ(run.Board(), "O....\n.aa.a\n..bb.\nO....\n");
  EXPECT_TRUE(run.CanTake("a", SnakePartType::Start));
  run.Drag("b.head 3,3");
  EXPECT_EQ(run.Board(), "O..b.\n.aaba\n.....\nO....\n");
  // b now lies in the gap at 3,2, which holds a until b has left.
  EXPECT_FALSE(run.CanTake("a", SnakePartType::Start));
  run.Drag("b.tail 3,1");
  run.Drag("b.tail 3,0");
  EXPECT_EQ(run.Board(), "O....\n.aa.a\n...b.\nO..b.\n");
  // 0,2 lies just below the red hole at 0,3, so this drag takes a home.
  run.Drag("a.head 0,2");
  EXPECT_FALSE(run.Snake("a").IsAlive());
}

// What comes out from under it is hollow, too, and takes no cell from who is in a gap.
TEST(HollowSnake, HandsItsGapsOn) {
  LevelRun run(R"({ "name": "Arches", "time": 60, "difficulty": "Easy", "board": ["R....", ".....", ".....", "B...."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "hollow": [1], "stacked": ["Blue"], "body": "1,2 RRR"} ] })");
  run.Drag("a.head 0,2");
  EXPECT_EQ(run.Board(), "O....\na.aa.\n.....\nO....\n");
}

TEST(HollowSnake, NeedsATail) {
  // Two cells have the indexes 0 and 1, so hollow index 1 would take away the tail.
  EXPECT_THROW(ParseLevel(R"({ "name": "No tail", "time": 60, "difficulty": "Easy", "board": ["R..."],
                 "legend": { "R": {"hole": "Red"} },
                 "snakes": [ {"id": "a", "type": "Red", "hollow": [1], "body": "1,0 R"} ] })",
                          "test"),
               JsonError);
}

}  // namespace
}  // namespace Game
