/*
 * Plays small levels and compares the board as text, where letters are snakes, O is a hole and # a
 * blocked cell. A seam exists only beside a landed cone, so counting seams shows how many have
 * arrived, while the board shows which cells are held.
 */
#include "Game/Scripts/WorkerSnake/WorkerSnake.h"

#include <gtest/gtest.h>

#include "tests/LevelRun.h"

namespace Game {
namespace {

// The argument only names the component type; its value is not used.
int Count(const LevelRun& run, auto component) {
  int count = 0;
  run.GetWorld().Q().Include<decltype(component)>().For([&](Entity) { ++count; });
  return count;
}

// Rows are written from the top, but y counts from the bottom. The body of a covers (1,2), (1,1)
// and (1,0); its placer is on (1,1), so the cones belong on (0,1) and (2,1).
constexpr auto kRoad = R"({ "name": "Road", "time": 60, "difficulty": "Easy",
  "board": ["B...R", ".....", ".....", "....."], "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
  "snakes": [ {"id": "a", "type": "Red", "worker": [1], "body": "1,2 DD"},
              {"id": "b", "type": "Blue", "body": "3,0 L"} ] })";

TEST(WorkerSnake, KeepsOthersOutBesideItsPlacers) {
  LevelRun run(kRoad);
  run.Frames(60);
  EXPECT_EQ(run.Board(), "O...O\n.a...\n#a#..\n.abb.\n");
  EXPECT_EQ(Count(run, ConeConnectorLineComp{}), 2);
  run.Drag("b.head 2,2");
  EXPECT_EQ(run.Board(), "O...O\n.abb.\n#a#..\n.a...\n");  // round the cone

  run.Press({1, 2});
  // The placer's cell is now (1,2) and b lies on (2,2), which leaves only (0,2).
  run.Hold({1, 3}, 30);
  EXPECT_EQ(run.Board(), "Oa..O\n#abb.\n.a...\n.....\n");  // one has no place now
}

TEST(WorkerSnake, TakesItsConesWithIt) {
  LevelRun run(kRoad);
  run.Frames(60);
  run.Press({1, 2});
  run.Hold({1, 2}, 40);
  EXPECT_EQ(Count(run, ConeConnectorLineComp{}), 0);
  EXPECT_EQ(Count(run, TrafficConeAnimComp{}), 0);  // all on its back
  run.Lift();
  run.Frames(60);
  EXPECT_EQ(Count(run, ConeConnectorLineComp{}), 2);
  run.Drag("a.head 3,3");
  // Update removes the placers and cones in a frame in which it finds their owner gone.
  run.Frames(1);
  EXPECT_FALSE(run.Snake("a").IsAlive());
  EXPECT_EQ(run.Board(), "O...O\n.....\n.....\n..bb.\n");
  EXPECT_EQ(Count(run, TrafficConeComp{}) + Count(run, TrafficConePlacerComp{}), 0);
}

TEST(WorkerSnake, HasThreeConesForTheEndOfItsBody) {
  // The placer is on (2,1), the last cell. Of its free sides (3,1) and (2,0) get a cone and (2,2)
  // has smoke, so the third cone stays on the back. The # on (0,0) is the vacuum.
  LevelRun run(R"({ "name": "End", "time": 60, "difficulty": "Easy", "board": ["R....", ".....", ".....", "....."],
    "legend": { "R": {"hole": "Red"}, "M": {"smoke": true}, "V": {"vacuum": true} },
    "over": [[".....", "..M..", ".....", "V...."]],
    "snakes": [ {"id": "a", "type": "Red", "worker": [1], "body": "1,1 R"} ] })");
  EXPECT_EQ(run.Board(), "O....\n.....\n.aa#.\n#.#..\n");  // none under smoke
}

TEST(WorkerSnake, PutsNoConeIntoItsOwnGap) {
  // The hollow cell is (2,1), right beside the placer on (1,1). It looks empty on the board but
  // still counts as body, so the cones go above and below.
  LevelRun run(R"({ "name": "Gap", "time": 60, "difficulty": "Easy", "board": ["R....", ".....", ".....", "....."],
    "legend": { "R": {"hole": "Red"} },
    "snakes": [ {"id": "a", "type": "Red", "worker": [1], "hollow": [2], "body": "0,1 RRR"} ] })");
  run.Frames(60);
  EXPECT_EQ(run.Board(), "O....\n.#...\naa.a.\n.#...\n");
  EXPECT_TRUE(run.CanTake("a", SnakePartType::Start));
}

}  // namespace
}  // namespace Game
