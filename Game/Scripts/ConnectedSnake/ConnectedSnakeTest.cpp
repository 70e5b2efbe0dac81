/*
 * Levels with three snakes in a row are run or parsed to see that a chain moves as one, comes
 * apart link by link and that bad links are refused. All tests build their level with Chain, which
 * puts the links and, if wanted, more words for snake a into one template. The first two drag
 * snakes and look at the result, the last one compares the messages of failed parsing.
 */
#include "Game/Scripts/ConnectedSnake/ConnectedSnake.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Game/Scripts/Level/LevelFile.h"
#include "engine/Json.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// Snake a lies on 1,1 and 2,1, b on 3,1 and 4,1, c on 4,0 and 5,0, each with its head first. So
// a's tail touches b's head, and b's tail touches c's head. Doubled braces are plain ones for fmt.
std::string Chain(std::string_view links, std::string_view kind = "") {
  return fmt::format(R"({{ "name": "Chain", "time": 60, "difficulty": "Easy",
    "board": ["R....B", "......", "......", "G....."],
    "legend": {{ "R": {{"hole": "Red"}}, "B": {{"hole": "Blue"}}, "G": {{"hole": "Green"}} }},
    "snakes": [ {{"id": "a", "type": "Red", "body": "1,1 R"{}}}, {{"id": "b", "type": "Blue", "body": "3,1 R"}},
                {{"id": "c", "type": "Green", "body": "4,0 R"}} ],
    "links": [{}] }})",
                     kind, links);
}

TEST(ConnectedSnakes, GoHomeFromTheEndsOfTheirChain) {
  LevelRun run(Chain(R"("a.tail b.head", "b.tail c.head")"));
  EXPECT_FALSE(run.CanTake("a", SnakePartType::End));
  EXPECT_FALSE(run.CanTake("b", SnakePartType::Start));
  EXPECT_FALSE(run.CanTake("b", SnakePartType::End));
  run.Drag("a.head 1,2");
  // All have moved on by one cell: b now has its head on 2,1, where a's tail was, and c has its
  // head on 4,1, where b's tail was.
  EXPECT_EQ(run.Board(), "O....O\n.a....\n.abbc.\nO...c.\n");
}

TEST(ConnectedSnakes, WhoGoesHomeLeavesTheOthersFree) {
  LevelRun run(Chain(R"("a.tail b.head", "b.tail c.head")"));
  run.Drag("a.head 0,2");
  EXPECT_FALSE(run.Snake("a").IsAlive());
  // Still linked to c, but its head has come free, which is why it can be dragged next.
  EXPECT_TRUE(run.Snake("b").HasComponent<ConnectedSnakeComp>());
  run.Drag("b.head 5,2");
  EXPECT_FALSE(run.Snake("b").IsAlive());
  // Its only link went with b, so the component has gone too.
  EXPECT_FALSE(run.Snake("c").HasComponent<ConnectedSnakeComp>());
  run.Drag("c.head 0,1");
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
}

TEST(ConnectedSnakes, LinksThatCannotHoldAreRefused) {
  struct Case {
    std::string_view links, kind, error;
  };
  // Some of these break more than one rule, so the order of the checks counts: the two heads don't
  // touch, yet are refused as heads. The ends of a do touch, so just the rule against linking a
  // snake to itself can refuse them.
  for (const auto& [links, kind, error] : {
           Case{R"("a.tail")", "", "a link is written \"a.tail b.head\""},
           Case{R"("a.tail d.head")", "", "there is no snake 'd'"},
           Case{R"("a.tail b.tail")", "", "linked ends must touch"},
           Case{R"("a.head b.head")", "", "two heads can't be linked: a mouth holds a tail"},
           Case{R"("a.tail a.head")", "", "a snake can't be linked to itself"},
           Case{R"("a.tail b.head", "b.head a.tail")", "", "this end is linked twice"},
           Case{R"("a.tail b.head")", R"(, "straight": true)", "a snake with \"straight\" can't be linked"},
       }) {
    try {
      ParseLevel(Chain(links, kind), "test");
      // Reached when the level is accepted; without it such a case would pass unnoticed.
      ADD_FAILURE() << links;
    } catch (const JsonError& refusal) {
      EXPECT_NE(std::string_view(refusal.what()).find(error), std::string_view::npos) << refusal.what();
    }
  }
}

}  // namespace
}  // namespace Game
