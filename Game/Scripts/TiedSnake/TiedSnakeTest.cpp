/*
 * Drags snakes that hang on one spool through a small level and compares the printed board, the
 * cells and the drawn points. The cases are the pull home, backing up, a touch that leaves no
 * cell, the break in a hole and a snake that has grown.
 */
#include "Game/Scripts/TiedSnake/TiedSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Level/GameGrid.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// The top row comes first, so row 1 is the third line: "a" has its head at 0,1 and its tail at
// 1,1, beside the spool at 2,1.
constexpr auto kSpool = R"({ "name": "Spool", "time": 60, "difficulty": "Easy",
  "board": ["R...B", ".....", "..S..", "....."],
  "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "S": {"spool": ["a", "b"]}, "A": {"apple": "Red"} },
  "over": [[".....", ".....", ".....", "....."]],
  "snakes": [ {"id": "a", "type": "Red", "body": "0,1 R"}, {"id": "b", "type": "Blue", "body": "4,1 L"} ] })";

void WaitForPull(LevelRun& run, std::string_view snake) {
  for (int frame = 0; frame < 120; ++frame) {
    run.Frames(1);
    if (run.Snake(snake).GetComponent<SnakeTiedComp>().state == SnakeTiedComp::State::Idle) return;
  }
  ADD_FAILURE() << "still pulled";
}

TEST(TiedSnake, IsPulledBackAlongItsWay) {
  LevelRun run(kSpool);
  EXPECT_FALSE(run.CanTake("a", SnakePartType::End));
  run.Press({0, 1});
  run.Hold({0, 0}, 20);
  run.Hold({3, 0}, 60);
  EXPECT_EQ(run.Board(), "O...O\n.....\n###bb\n##aa.\n");  // nobody crosses its chain
  run.Lift();
  run.Frames(1);
  EXPECT_EQ(run.Board(), "O...O\n.....\naa#bb\n.....\n");
  // The cells are home after one frame, but the drawn head is still beyond 1,0.
  EXPECT_GT(run.Snake("a").GetComponent<SnakeComp>().pointsWorld.front().x, run.PlaceOf({1, 0}).x);
  EXPECT_TRUE(run.Snake("a").GetComponent<SnakeTiedComp>().chainPullSoundEntity.IsAlive());
  run.Press({0, 1});
  run.Lift();
  EXPECT_EQ(run.Snake("a").GetComponent<SnakeTiedComp>().state, SnakeTiedComp::State::Pulling);
  WaitForPull(run, "a");
  EXPECT_EQ(run.Snake("a").GetComponent<SnakeComp>().pointsWorld.front(), run.PlaceOf({0, 1}));
  EXPECT_TRUE(run.CanTake("a", SnakePartType::Start));
}

TEST(TiedSnake, BacksUpOnlyAlongItsChainAndNotBeyondWhereItBegan) {
  LevelRun run(kSpool);
  const auto cells = [&] { return run.Snake("a").GetComponent<SnakeComp>().pointsGrid; };
  run.Press({0, 1});
  run.Hold({0, 0}, 20);
  run.Hold({3, 0}, 60);
  for (const int x : {2, 1}) run.Hold({x, 0}, 30);
  EXPECT_EQ(cells(), (std::vector<Vec2i>{{1, 0}, {0, 0}}));
  // The last cell asked for, 1,1, is under its own tail, so it stays where it began.
  for (const Vec2i cell : {Vec2i(0, 0), {0, 1}, {1, 1}}) run.Hold(cell, 30);
  EXPECT_EQ(cells(), (std::vector<Vec2i>{{0, 1}, {1, 1}}));
}

TEST(TiedSnake, LiesOnItsCellsWhenItNeverLeftThem) {
  LevelRun run(kSpool);
  run.Press({0, 1});
  // Moves the finger within one cell, so the way gets no longer.
  run.Touch(run.PlaceOf({0, 1}) + Vec3(0, 0, 0.4f), TouchPhase::Moved);
  run.Frames(10);
  run.Lift();
  run.Frames(2);
  const Entity snake = run.Snake("a");
  EXPECT_EQ(snake.GetComponent<SnakeTiedComp>().state, SnakeTiedComp::State::Idle);
  EXPECT_EQ(snake.GetComponent<SnakeComp>().pointsWorld.front(), run.PlaceOf({0, 1}));
}

TEST(TiedSnake, BreaksItsChainInAHoleAndTheLastOneFreesTheSpool) {
  LevelRun run(kSpool);
  run.Drag("a.head 0,2");
  run.Frames(2);
  // The chain is gone, but the spool stays as long as "b" is there.
  EXPECT_EQ(run.Board(), "O...O\n.....\n..#bb\n.....\n");
  run.Drag("b.head 4,2");
  run.Frames(2);
  EXPECT_EQ(run.Board(), "O...O\n.....\n.....\n.....\n");
}

TEST(TiedSnake, IsPulledBackWithWhatItHasEaten) {
  std::string level = kSpool;
  // Puts an apple at 2,3; with both brackets the search finds the row in "over", not the one in
  // "board".
  level.replace(level.find("[[\"....."), 8, "[[\"..A..");
  LevelRun run(level);
  run.Press({0, 1});
  run.Hold({0, 2}, 20);
  run.Hold({2, 3}, 60);
  EXPECT_EQ(run.Board(), "Oaa.O\n#a...\n###bb\n.....\n");
  run.Lift();
  WaitForPull(run, "a");
  // It has three cells now, and the first three of the way are 1,1, then 0,1 and 0,2, so the head
  // rests one cell further than it began.
  EXPECT_EQ(run.Board(), "O...O\na....\naa#bb\n.....\n");
}

}  // namespace
}  // namespace Game
