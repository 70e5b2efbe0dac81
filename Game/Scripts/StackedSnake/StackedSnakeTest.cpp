/*
 * Plays a small level with a red snake over a blue and a green one. The first test sends all three
 * home in turn; the second watches how the blue one is uncovered, once for each end of the red
 * one.
 */
#include "Game/Scripts/StackedSnake/StackedSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Snake/Snake.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// The next snake can't be taken while it has this component, and the first test drags it right
// after the outer one has gone home.
DRAG_WAITS_FOR(StackedInsideSnakeSpawnEffectComp)

constexpr auto kStack = R"({ "name": "Stack", "time": 60, "difficulty": "Easy",
  "board": ["R..B", "....", "....", "G..."],
  "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "G": {"hole": "Green"} },
  "snakes": [ {"id": "a", "type": "Red", "stacked": ["Blue", "Green"], "body": "1,2 DR"} ] })";

TEST(StackedSnake, LeavesTheNextOneWhereItLay) {
  LevelRun run(kStack);
  // The two snakes in the pile count from the start.
  EXPECT_EQ(SnakeUtils::GetSnakeCount(run.GetWorld()), 3);
  // The red hole is at 0,3, right above 0,2. The red snake then lies on 0,2, 1,2 and 1,1, and
  // these are the cells where the board shows the blue one.
  run.Drag("a.head 0,2");
  EXPECT_EQ(run.Board(), "O..O\naa..\n.a..\nO...\n");
  EXPECT_EQ(run.Snake("a").GetComponent<SnakeComp>().type, TovriType::Blue);
  EXPECT_EQ(run.State().state, LevelState::GameState::Game);
  run.Drag("a.head 3,2");
  EXPECT_EQ(run.Snake("a").GetComponent<SnakeComp>().type, TovriType::Green);
  // Green was the last of the pile, so nothing lies under it.
  EXPECT_FALSE(run.Snake("a").HasComponent<StackedSnakeComp>());
  run.Drag("a.head 0,1");
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
}

// By either end; it comes out behind the one that slides off it, and can't be taken before.
TEST(StackedSnake, IsRevealedFromTheEndThatIsLeftFirst) {
  // The first pair holds the head and the second one the tail, so the body is uncovered from
  // opposite ends.
  for (const auto& [end, hole] : {std::pair(Vec2i(1, 2), Vec2i(0, 2)), {Vec2i(2, 1), Vec2i(0, 3)}}) {
    LevelRun run(kStack);
    run.Press(end);
    const Entity outer = run.Snake("a");
    while (!outer.HasComponent<SnakeMoveToHoleComp>()) run.Hold(hole);
    run.Lift();
    Entity next = Entity::Null;
    run.GetWorld().Q().For([&](Entity one, const StackedInsideSnakeSpawnEffectComp&) { next = one; });
    std::size_t shown = 0;
    while (next.HasComponent<StackedInsideSnakeSpawnEffectComp>()) {
      EXPECT_FALSE(next.GetComponent<SnakeInteractionComp>().inputLockers.IsOpen());
      const std::size_t points = next.GetComponent<SnakeComp>().pointsWorld.size();
      // The visible part may stay the same from one frame to the next, but it must not shrink.
      EXPECT_GE(points, shown);
      shown = points;
      run.Frames(1);
    }
    // The next one is free as soon as the outer has slid off it, which is before the outer is
    // gone.
    EXPECT_TRUE(outer.IsAlive());
    EXPECT_TRUE(next.GetComponent<SnakeInteractionComp>().inputLockers.IsOpen());
    EXPECT_EQ(next.GetComponent<SnakeComp>().pointsWorld.size(), 21u);
  }
}

}  // namespace
}  // namespace Game
