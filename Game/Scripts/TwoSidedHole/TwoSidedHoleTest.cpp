/*
 * Checks a hole with a red left and a blue right side, in the middle of an open board. The drags
 * show who is let in from where, that the remaining colour may then come from any side, and that a
 * finger on the hole itself leads a snake round to her own side. The last test feeds the parser
 * words that it must refuse.
 */
#include "Game/Scripts/TwoSidedHole/TwoSidedHole.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

std::string Level(std::string_view words) {
  // Doubled braces are literal ones for fmt; the single pair takes the words for the hole at 2,2.
  return fmt::format(R"({{ "name": "Sides", "time": 60, "difficulty": "Easy",
    "board": [".....", ".....", "..H..", ".....", "....."], "legend": {{ "H": {{ {} }} }},
    "snakes": [ {{"id": "a", "type": "Red", "body": "0,0 R"}}, {{"id": "b", "type": "Blue", "body": "3,0 R"}} ] }})",
                     words);
}

TEST(TwoSidedHole, TakesOneColourFromEachSideAndTheLastFromAnywhere) {
  struct Case {
    std::string_view first, second, then;  // drags; nobody enters by the first
  };
  // Red first tries 3,2, the blue side, and stays out; from 1,2 she goes in. Blue then enters from
  // below, at 2,1, which was closed to both before.
  for (const Case& one : {Case{"a.head 3,2", "a.head 1,2", "b.head 2,1"}, {"b.head 2,1", "b.head 3,2", "a.head 2,3"}}) {
    LevelRun run(Level(R"("hole": "Red", "sides": {"left": "Red", "right": "Blue"})"));
    const Entity hole = GameGrid(run.GetWorld()).GetCell({2, 2});
    run.Drag(one.first);
    EXPECT_TRUE(run.Snake("a").IsAlive() && run.Snake("b").IsAlive()) << one.first;
    run.Drag(one.second);
    // The colour still to be served, not the side: whoever made the second drag is home.
    const TovriType left = one.second[0] == 'a' ? TovriType::Blue : TovriType::Red;
    EXPECT_EQ(hole.GetComponent<HoleComp>().type, left);
    run.Drag(one.then);
    EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
    run.Frames(90);
    EXPECT_FALSE(hole.IsAlive());
  }
}

// The shortest way would end where she can't go in.
TEST(TwoSidedHole, WhoPointsAtItIsLedToTheSideThatTakesHer) {
  for (const char* drag : {"a.head 2,2", "b.head 2,2"}) {
    LevelRun run(Level(R"("hole": "Red", "sides": {"left": "Red", "right": "Blue"})"));
    run.Drag(drag);
    EXPECT_EQ(run.State().completedSnakeCount, 1) << drag << "\n" << run.Board();
  }
}

TEST(TwoSidedHole, HasTwoOppositeSides) {
  for (const char* words :
       {R"("hole": "Red", "sides": {"left": "Red", "up": "Blue"})", R"("hole": "Red", "sides": {"left": "Red"})",
        R"("hole": "Blue", "sides": {"left": "Red", "right": "Blue"})"})
    EXPECT_THROW(ParseLevel(Level(words), "test"), JsonError) << words;
}

}  // namespace
}  // namespace Game
