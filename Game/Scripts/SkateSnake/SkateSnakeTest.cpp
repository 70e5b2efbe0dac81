/*
 * Drags loaded skates across small levels and looks at the board, the riders and the end of the
 * game. Level builds the board they mostly share, with room for other words of snake b, another
 * lower skate row and another bottom row. Rows are written from the top, so the last one has y 0.
 */
#include "Game/Scripts/SkateSnake/SkateSnake.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "tests/LevelRun.h"

namespace Game {
namespace {

std::string Level(std::string_view rider, std::string_view skate = ".SS..", std::string_view board = "....B") {
  return fmt::format(R"({{ "name": "Sleepers", "time": 60, "difficulty": "Easy",
    "board": ["R....", ".....", ".....", "{}"], "over": [[".....", ".....", ".SS..", "{}"]],
    "legend": {{ "R": {{"hole": "Red"}}, "B": {{"hole": "Blue", "sides": {{"left": "Blue", "right": "Red"}}}},
                "W": {{"stone": 0}}, "S": {{"skate": true}} }},
    "snakes": [ {{"id": "a", "type": "Red", "body": "1,1 R"}}, {{"id": "b", "type": "Blue", {}}} ] }})",
                     board, skate, rider);
}

TEST(SkateSnake, CarriesSleepersToTheirHoles) {
  LevelRun run(Level(R"("body": "2,0 L")"));
  EXPECT_EQ(run.Board(), "O....\n.....\n.##..\n.##.O\n");
  EXPECT_FALSE(run.CanTake("b", SnakePartType::Start));
  run.Press({2, 0});
  // The skate goes up by two, which brings the head of a to (1,3), beside the hole at (0,3). It
  // goes in while the skate is still held.
  run.Hold({2, 2}, 60);
  EXPECT_EQ(run.Board(), "O##..\n.##..\n.....\n....O\n");
  EXPECT_FALSE(run.Snake("a").HasComponent<SnakeOnSkateComp>());
  EXPECT_EQ(run.Snake("b").GetComponent<SnakeComp>().pointsGrid, (std::vector<Vec2i>{{2, 2}, {1, 2}}));
  EXPECT_LT(GetTransform(run.Snake("b")).LocalScale().x, 1);
  run.Lift();
  EXPECT_EQ(GetTransform(run.Snake("b")).LocalScale().x, 1);

  run.Drag("1,2 2,0");  // beside the side that takes its colour
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
  EXPECT_EQ(run.Board(), "O....\n.....\n.....\n....O\n");
  EXPECT_TRUE(run.GetWorld().Q().Include<SkateComp>().IsEmpty());
}

TEST(SkateSnake, KeepsWhoLiesUnderARider) {
  LevelRun run(R"({ "name": "Bunk", "time": 60, "difficulty": "Easy", "board": ["R...", "....", "...B"],
    "over": [["....", "....", "SS.."]], "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "S": {"skate": true} },
    "snakes": [ {"id": "a", "type": "Red", "stacked": ["Blue"], "body": "0,0 R"} ] })");
  run.Drag("0,0 0,1");
  EXPECT_EQ(run.Board(), "O...\n##..\n...O\n");
  EXPECT_FALSE(run.CanTake("a", SnakePartType::Start));
  // Brings the skate to (1,0) and (2,0), so the blue snake lies beside its hole at (3,0) with its
  // last cell and not its head.
  run.Drag("0,1 1,0");
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete) << run.Board();
}

TEST(SkateSnake, IsRefusedWhereItCannotCarry) {
  // In turn: b lies half beside the skate, b has a word no rider may have, the skate leaves out
  // b's cell (1,0), and a stone lies under the skate.
  for (const std::string& level : {Level(R"("body": "3,0 L")"), Level(R"("body": "2,0 L", "dirty": true)"),
                                   Level(R"("body": "2,0 L")", "S.SSS"), Level(R"("body": "3,0 U")", ".SS..", ".W..B")})
    EXPECT_THROW(ParseLevel(level, "test"), JsonError) << level;
}

}  // namespace
}  // namespace Game
