/*
 * Plays small levels of nested dolls and checks how the next doll takes over from the one that
 * went into a hole. The first test drags three dolls home in turn and looks at colour, cells and
 * the end of the level. The second moves frame by frame, to catch the next doll between the outer
 * one's start into the hole and its own landing.
 */
#include "Game/Scripts/MatryoshkaSnake/MatryoshkaSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Snake/Snake.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_WAITS_FOR(MatroshkaSnakeFallDownComp)

constexpr auto kDolls = R"({ "name": "Dolls", "time": 60, "difficulty": "Easy",
  "board": ["R...B", ".....", ".....", ".....", "G...."],
  "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "G": {"hole": "Green"} },
  "snakes": [ {"id": "a", "type": "Red", "matryoshka": ["Blue", "Green"], "body": "1,3 RDD"} ] })";

// With its head at 0,3 the red body covers four cells; without the first, 1,3, 2,3 and 2,2 are
// left to the blue doll. That one goes tail first, which leaves two cells to the green doll, the
// last.
TEST(MatryoshkaSnake, DropsTheNextOneOntoItsCellsButTheFirst) {
  LevelRun run(kDolls);
  EXPECT_EQ(SnakeUtils::GetSnakeCount(run.GetWorld()), 3);
  run.Drag("a.head 0,3");
  EXPECT_EQ(run.Board(), "O...O\n.aa..\n..a..\n.....\nO....\n");
  EXPECT_EQ(run.Snake("a").GetComponent<SnakeComp>().type, TovriType::Blue);
  EXPECT_EQ(run.Snake("a").GetComponent<SnakeComp>().pointsWorld.front().y, 0);
  run.Drag("a.tail 4,3");
  EXPECT_EQ(run.Snake("a").GetComponent<SnakeComp>().type, TovriType::Green);
  EXPECT_EQ(run.Snake("a").GetComponent<SnakeComp>().pointsGrid.size(), 2u);
  EXPECT_FALSE(run.Snake("a").HasComponent<MatryoshkaSnakeComp>());
  run.Drag("a.head 0,1");
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
}

// Also the smallest doll, and whichever end goes first.
TEST(MatryoshkaSnake, WaitsUntilTheOneBelowHasLeft) {
  for (const auto& [end, hole] : {std::pair(Vec2i(1, 2), Vec2i(0, 2)), {Vec2i(3, 2), Vec2i(4, 2)}}) {
    LevelRun run(R"({ "name": "Doll", "time": 60, "difficulty": "Easy", "board": ["R...R", ".....", "....."],
      "legend": { "R": {"hole": "Red"} },
      "snakes": [ {"id": "a", "type": "Red", "matryoshka": ["Red"], "body": "1,1 RR"} ] })");
    run.Press({end.x, 1});
    // Kept as an entity, because the name "a" passes on to the next doll.
    const Entity outer = run.Snake("a");
    while (!outer.HasComponent<SnakeMoveToHoleComp>()) run.Hold(hole);
    Entity next = Entity::Null;
    run.GetWorld().Q().For([&](Entity one, const MatroshkaSnakeFallDownComp&) { next = one; });
    // The fall no longer waits once the outer doll is on its way into the hole, but input stays
    // shut until the landing.
    EXPECT_FALSE(next.GetComponent<MatroshkaSnakeFallDownComp>().waitOtherSnakeDone);
    EXPECT_FALSE(next.GetComponent<SnakeInteractionComp>().inputLockers.IsOpen());
    run.Lift();
    while (next.HasComponent<MatroshkaSnakeFallDownComp>()) run.Frames(1);
    EXPECT_TRUE(next.GetComponent<SnakeInteractionComp>().inputLockers.IsOpen());
  }
}

}  // namespace
}  // namespace Game
