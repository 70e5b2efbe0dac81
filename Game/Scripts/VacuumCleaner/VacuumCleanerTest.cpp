/*
 * Drives the hose with a finger on a board that also has two snakes, two holes and dust. One test
 * follows what the dust locks and what opens when the hose passes beside it. The other leads the
 * hose out, back over itself and against a hole, and checks its cells after each move.
 */
#include "Game/Scripts/VacuumCleaner/VacuumCleaner.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_WAITS_FOR(VacuumCleanerInputMovementComp, LeafMovementComp)

// Dust on the tail of the red snake, on the blue hole and on free cells.
constexpr auto kDust = R"({ "name": "Dust", "time": 60, "difficulty": "Easy",
  "board": ["R....B", "......", "V.....", "......"],
  "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "V": {"vacuum": true}, "S": {"smoke": true} },
  "over": [[".....S", "......", "......", ".SS..."]],
  "snakes": [ {"id": "a", "type": "Red", "body": "0,0 R"}, {"id": "b", "type": "Blue", "body": "4,0 R"} ] })";

TEST(VacuumCleaner, TakesInTheDustBesideItsHose) {
  LevelRun run(kDust);
  const auto& locks = run.Snake("a").GetComponent<SnakeInteractionComp>();
  // The lock bears the cell of the dust, here 1,0, where the red tail lies.
  EXPECT_TRUE(locks.inputLockers.Holds("SmokeKey_1_0"));
  run.Drag("b.head 2,0");
  // A row takes seven characters with its line break and the top one comes first, so 21 begins the
  // row y = 0 and 14 the row y = 1.
  EXPECT_EQ(run.Board().substr(21), "aa.bb.\n") << "nobody enters a cell with dust";
  run.Drag("b.head 5,2");
  EXPECT_TRUE(run.Snake("b").IsAlive()) << "a hole below dust is shut";

  run.Press({0, 1});
  run.Hold({2, 1}, 20);
  EXPECT_EQ(run.Board().substr(14, 6), "###...");
  EXPECT_TRUE(locks.inputLockers.IsOpen());
  EXPECT_TRUE(GameGround(run.GetWorld()).At({2, 0}).smoke.IsNull());
  // The hose ended at 2,1, and the dust on the blue hole isn't beside it.
  EXPECT_TRUE(GameGround(run.GetWorld()).At({5, 3}).smoke.IsAlive());
  run.Lift();
  run.Frames(60);
  EXPECT_EQ(run.Board().substr(14, 6), "#.....") << "the hose comes back";
  EXPECT_TRUE(run.GetWorld().Q().Include<LeafMovementComp>().IsEmpty());

  run.Drag("b.head 5,0");
  // At 4,3 the nozzle is next to that dust, so the blue hole opens for the next drag.
  run.Drag("0,1 4,3");
  run.Drag("b.head 5,2");
  EXPECT_FALSE(run.Snake("b").IsAlive());
}

TEST(VacuumCleaner, FollowsTheFingerBackAndStopsBeforeOthers) {
  LevelRun run(kDust);
  run.Press({0, 1});
  run.Hold({5, 1}, 40);
  EXPECT_EQ(run.Board().substr(14, 6), "######");
  // The finger is now on the hose itself, so it is drawn in up to there.
  run.Hold({2, 1}, 40);
  EXPECT_EQ(run.Board().substr(14, 6), "###...");
  run.Hold({2, 3}, 40);
  run.Hold({0, 3}, 40);
  const auto& cells = run.GetWorld().Q().Singleton<VacuumCleanerComp>().Get<VacuumCleanerComp>().pointsGrid;
  EXPECT_EQ(cells.back(), Vec2i(1, 3)) << "a hole is no way";
  // No move may leave a gap: each cell touches the one before.
  for (std::size_t i = 1; i < cells.size(); ++i) EXPECT_TRUE(IsNeighbor(cells[i - 1], cells[i]));
  run.Hold({0, 1}, 40);
  EXPECT_EQ(cells.size(), 1u) << "it winds, and comes back the same way";
}

}  // namespace
}  // namespace Game
