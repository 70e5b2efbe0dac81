/*
 * Plays small levels with a box in them and compares the printed board after a drag. The cases
 * cover the axes of a box, what stops it, and the shape it must have.
 */
#include "Game/Scripts/MovableBox/MovableBox.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "tests/LevelRun.h"

namespace Game {
namespace {

// The board gets two rows from the caller and a fixed lowest one with the hole at its left and the
// snake at its right.
std::string Level(std::string_view axes, std::string_view board, std::string_view over = ".....") {
  return fmt::format(R"({{ "name": "Box", "time": 60, "difficulty": "Easy", "board": [{}, "R...."],
    "legend": {{ "R": {{"hole": "Red"}}, "X": {{"box": "{}"}}, "F": {{"floor": "Red"}}, "A": {{"apple": "Red"}} }},
    "over": [["{}", ".....", "....."]], "snakes": [ {{"id": "a", "type": "Red", "body": "3,0 R"}} ] }})",
                     board, axes, over);
}

TEST(MovableBox, GoesWhereItsArrowsPoint) {
  struct Case {
    std::string_view axes, drag, after;
  };
  // Rows count from the bottom, so the box starts on (1,1) and (2,1). Held by its left cell and
  // dragged to column 4 it ends at column 3, since its right cell is at the edge. Dragged to (0,0)
  // it goes left but not down, where the hole is.
  for (const Case& one : {Case{"x", "1,1 2,1", ".....\n..##.\nO..aa\n"},
                          {"x", "2,1 0,1", ".....\n##...\nO..aa\n"},
                          {"x", "1,1 1,2", ".....\n.##..\nO..aa\n"},
                          {"y", "1,1 3,2", ".##..\n.....\nO..aa\n"},
                          {"xy", "1,1 4,2", "...##\n.....\nO..aa\n"},
                          {"xy", "1,1 0,0", ".....\n##...\nO..aa\n"}}) {
    LevelRun run(Level(one.axes, R"(".....", ".XX..")"));
    run.Drag(one.drag);
    EXPECT_EQ(run.Board(), one.after) << one.axes << " " << one.drag;
  }
}

TEST(MovableBox, StopsBeforeWhatLiesThere) {
  LevelRun mat(Level("x", R"("X....", ".....")", "...F."));
  mat.Drag("0,2 4,2");
  EXPECT_EQ(mat.Board().substr(0, 5), "..#..");
  LevelRun wall(Level("xy", R"("X.#..", ".....")"));
  wall.Press({0, 2});
  wall.Hold({4, 2}, 60);
  // The box is at column 1 and the wall at column 2; both print as #. The row below is free, yet
  // the box stays.
  EXPECT_EQ(wall.Board(), ".##..\n.....\nO..aa\n") << "it makes no detour";
}

TEST(MovableBox, IsARectangle) {
  // Three joined cells that span two by two.
  EXPECT_THROW(ParseLevel(Level("x", R"("X....", "XX...")"), "test"), JsonError);
}

}  // namespace
}  // namespace Game
