/*
 * Checks that scissors cut the ribbon after their snake gets home, that a second pair copes with a
 * ribbon already cut, and that a level with scissors but no ribbon is refused. Both tests fill the
 * two gaps in kLevel, either with the ribbon's ends or with empty cells.
 */
#include "Game/Scripts/ScissorsHolderSnake/ScissorsHolderSnake.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Game/Scripts/Ribbon/Ribbon.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_WAITS_FOR(ScissorsMoveToRibbonComp)

constexpr auto kLevel =
    R"({{ "name": "Snip", "time": 60, "difficulty": "Easy", "board": ["R...B", "{}...{}", ".....", "R...B"],
  "legend": {{ "R": {{"hole": "Red"}}, "B": {{"hole": "Blue"}}, "T": {{"ribbon": true}} }},
  "snakes": [ {{"id": "a", "type": "Red", "scissors": true, "body": "0,1 R"}},
              {{"id": "b", "type": "Red", "scissors": true, "body": "2,1 R"}},
              {{"id": "c", "type": "Blue", "body": "2,0 R"}} ] }})";

TEST(ScissorsHolderSnake, CutsTheRibbonWhenItGetsHome) {
  LevelRun run(fmt::format(kLevel, "T", "T"));
  EXPECT_EQ(run.Board(), "O...O\n#####\naabb.\nO.ccO\n");
  // Pressed and held by hand, because Drag would wait until the scissors have arrived, and the
  // ribbon could not be seen still whole.
  run.Press({0, 1});
  run.Hold({0, 0}, 10);
  run.Lift();
  EXPECT_EQ(run.Board(), "O...O\n#####\n..bb.\nO.ccO\n");  // the scissors are on their way
  // The snake comes to lie on 0,2, a cell that the ribbon held before.
  run.Drag("c.head 0,2");
  EXPECT_EQ(run.Board(), "O...O\nc....\nc.bb.\nO...O\n");

  run.Drag("b.head 1,0");  // finds nothing left to cut
  // Leaves time for the second scissors to shrink away and for the ribbon's ends to finish their
  // tween.
  run.Frames(30);
  EXPECT_EQ(run.GetWorld().Q().Include<ScissorsComp>().NumberOfEntities(), 0);
  EXPECT_EQ(run.GetWorld().Q().Include<RibbonHolderComp>().NumberOfEntities(), 0);
}

TEST(ScissorsHolderSnake, NeedsARibbon) {
  // The legend still knows the ribbon, but no cell of the board uses it.
  EXPECT_THROW(ParseLevel(fmt::format(kLevel, ".", "."), "test"), JsonError);
}

}  // namespace
}  // namespace Game
