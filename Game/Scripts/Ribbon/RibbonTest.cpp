/*
 * Checks that a stretched ribbon shuts its whole row, and that a level is refused if its ribbon
 * can't be stretched.
 */
#include "Game/Scripts/Ribbon/Ribbon.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "tests/LevelRun.h"

namespace Game {
namespace {

// T is an end of the ribbon and S a stone; the lowest row is free for the snake.
std::string Level(std::string_view top, std::string_view middle, std::string_view body = "0,0 R") {
  return fmt::format(R"({{ "name": "Ribbon", "time": 60, "difficulty": "Easy", "board": ["{}", "{}", "...."],
    "legend": {{ "R": {{"hole": "Red"}}, "T": {{"ribbon": true}}, "S": {{"stone": 0}} }},
    "snakes": [ {{"id": "a", "type": "Red", "body": "{}"}} ] }})",
                     top, middle, body);
}

TEST(Ribbon, NobodyPassesBetweenItsEnds) {
  LevelRun run(Level("R...", "T..T"));
  EXPECT_EQ(run.Board(), "O...\n####\naa..\n");
  const auto& ribbon = run.GetWorld().Q().Singleton<RibbonComp>().Get<RibbonComp>();
  EXPECT_EQ(ribbon.gridPoints.size(), 4u);
  // The points are 0.1 apart, so the last may be about one step off the end.
  EXPECT_NEAR(glm::distance(ribbon.points.front(), ribbon.points.back()), 3, 0.11f);
  run.Drag("a.tail 3,2");
  // Skips two rows of four cells and their line ends. The snake follows the finger sideways but
  // stays below the ribbon.
  EXPECT_EQ(run.Board().substr(10), "..aa\n");
}

TEST(Ribbon, IsRefusedWhereItCannotBeStretched) {
  struct Case {
    std::string_view top, middle, body;
  };
  // In turn: a single end, two ends out of line, three ends, a stone between the ends, and a snake
  // whose body reaches up between them.
  for (const Case& one : {Case{"R...", "T...", "0,0 R"},
                          {"RT..", "T...", "0,0 R"},
                          {"RT.T", "T...", "0,0 R"},
                          {"R...", "TS.T", "0,0 R"},
                          {"R...", "T..T", "1,0 U"}})
    EXPECT_THROW(ParseLevel(Level(one.top, one.middle, one.body), "test"), JsonError) << one.top << one.middle;
}

}  // namespace
}  // namespace Game
