/*
 * Plays a small level in which a red snake carries a blue hole, and checks who owns the hole's
 * cell at rest, during a drag and after somebody has gone in. The last test only parses levels and
 * checks which words a carrier may have beside its hole. On a printed board O is a hole and small
 * letters are snakes; rows run from the highest y down to 0.
 */
#include "Game/Scripts/HoleCarrierSnake/HoleCarrierSnake.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Game/Scripts/Snake/Snake.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

constexpr auto kLevel = R"({ "name": "Luggage", "time": 60, "difficulty": "Easy",
  "board": ["R....", ".....", ".....", "....."], "legend": { "R": {"hole": "Red"} },
  "snakes": [ {"id": "a", "type": "Red", "carries": "Blue", "body": "1,2 RR"},
              {"id": "b", "type": "Blue", "body": "3,0 R"} ] })";

TEST(HoleCarrierSnake, IsFreeOnceSomebodyHasUsedItsHole) {
  LevelRun run(kLevel);
  EXPECT_EQ(run.Board(), "O....\n.aaO.\n.....\n...bb\n");
  // This brings the head right below the red hole at 0,3, which has its own colour, yet it must
  // not go in.
  run.Drag("a.head 0,2");
  ASSERT_TRUE(run.Snake("a").IsAlive());  // not with a hole behind it
  EXPECT_EQ(run.Board(), "O....\naaO..\n.....\n...bb\n");
  run.Drag("b.head 2,1");
  // The blue snake is gone, but the hole stays on its cell and is no longer part of snake a, which
  // now has two cells.
  EXPECT_EQ(run.Board(), "O....\naaO..\n.....\n.....\n");
  EXPECT_EQ(run.Snake("a").GetComponent<SnakeComp>().pointsGrid.size(), 2u);
  // The head already rests beside the red hole, so the snake backs off by its tail and comes
  // again, this time without the lock.
  run.Drag("a.tail 0,1");
  run.Drag("a.head 0,2");
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete) << run.Board();
}

TEST(HoleCarrierSnake, HoldsTheHoleItselfWhileItIsDragged) {
  LevelRun run(kLevel);
  run.Press({1, 2});
  run.Hold({1, 1}, 30);
  // While the finger is down, cell 2,2 shows the snake and not the hole. It turns into O only
  // after the lift below.
  EXPECT_EQ(run.Board(), "O....\n.aa..\n.a...\n...bb\n");
  run.Lift();
  run.Frames(30);
  EXPECT_EQ(run.Board(), "O....\n.aO..\n.a...\n...bb\n");
  const GameObject& hole = *run.Snake("a").GetComponent<HoleCarrierSnakeComp>().holeGoe;
  EXPECT_LT(glm::distance(hole.transform.Position(), run.PlaceOf({2, 2})), 0.05f);
}

// The last cell goes with the hole, and a king's hole would be chained until he is home.
TEST(HoleCarrierSnake, RefusesWhatWouldLockItForEver) {
  // The body "1,1 RRR" has four cells, so index 3 is the hole. The king is refused because the
  // blue snake in this level isn't royal.
  for (const auto& [word, isRefused] : {std::pair(R"("turret": 3)", true),
                                        {R"("turret": 2)", false},
                                        {R"("worker": [1, 3])", true},
                                        {R"("worker": [1, 2])", false},
                                        {R"("hollow": [2])", true},
                                        {R"("hollow": [1])", false},
                                        {R"("royal": true)", true}}) {
    const std::string level = fmt::format(
        R"({{ "name": "Luggage", "time": 60, "difficulty": "Easy", "board": ["R......", ".......", "......."],
      "legend": {{ "R": {{"hole": "Red"}} }},
      "snakes": [ {{"id": "a", "type": "Red", "carries": "Blue", {}, "body": "1,1 RRR"}}, {{"id": "b", "type": "Blue", "body": "3,0 R"}} ] }})",
        word);
    if (isRefused)
      EXPECT_THROW(ParseLevel(level, "test"), JsonError) << word;
    else
      EXPECT_NO_THROW(ParseLevel(level, "test")) << word;
  }
}

}  // namespace
}  // namespace Game
