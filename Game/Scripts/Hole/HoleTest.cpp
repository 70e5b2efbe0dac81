/*
 * Plays the kinds of hole in small levels: a shared one locks for each snake and closes after the
 * last, a single one leaves with its snake, a two-sided one judges by the side of approach, and a
 * locked end is refused while the other may enter. These levels all come from kOneHole, with the
 * hole's legend entry rewritten where a test needs it. The last test checks the generated paths
 * without a level.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Hole/SnakePathGenerator.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// Rows are counted from the bottom, so the hole is at 2,2. Each snake has its head next to the
// middle column and its tail at the board's edge.
constexpr auto kOneHole = R"({ "name": "One hole", "time": 60, "difficulty": "Easy",
  "board": ["..R..", ".....", "....."], "legend": { "R": {"hole": "Red"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"}, {"id": "b", "type": "Red", "body": "3,0 R"} ] })";

std::string With(std::string_view word) {
  std::string level = kOneHole;
  // 13 is the length of the text being replaced, "hole": "Red" with its quotes. The spelling in
  // kOneHole must match exactly, or nothing is found and replace throws.
  return level.replace(level.find("\"hole\": \"Red\""), 13, fmt::format(R"("hole": "Red", {})", word));
}

TEST(Hole, TakesOneSnakeAtATimeAndClosesAfterTheLast) {
  LevelRun run(kOneHole);
  const Entity hole = GameGrid(run.GetWorld()).GetCell({2, 2});
  const auto locks = [&]() -> const KeyLocks& { return hole.GetComponent<HoleInteractionComp>().holeLockers; };
  run.Press({1, 0});
  run.Hold({2, 2}, 10);
  // Counted as soon as the slide begins; completedSnakeCount, awaited below, follows when the
  // snake is wholly in.
  EXPECT_EQ(run.State().instantCompletedSnakeCount, 1);
  EXPECT_TRUE(locks().Holds(LockConstants::SnakeEnterHoleKey));
  EXPECT_EQ(run.Board().find('a'), std::string::npos);  // its cells are free at once
  run.Lift();
  while (run.State().completedSnakeCount == 0) run.Frames(1);
  // The lock goes when the snake is counted, without waiting for its entity to disappear.
  EXPECT_TRUE(locks().IsOpen());
  while (run.Snake("a").IsAlive()) run.Frames(1);
  // Gives HoleSystem time to react to the loss of the first snake: another red one is left, so the
  // hole has to stay open.
  run.Frames(2);
  EXPECT_TRUE(locks().IsOpen());

  run.Drag("b.tail 2,1");
  run.Frames(2);
  EXPECT_FALSE(run.Snake("b").IsAlive());
  EXPECT_TRUE(locks().Holds(LockConstants::InfiniteHoleDisabled));
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
}

TEST(Hole, OneForASingleSnakeGoesWithIt) {
  LevelRun run(With(R"("once": true)"));
  const Entity hole = GameGrid(run.GetWorld()).GetCell({2, 2});
  run.Drag("a.head 2,1");
  // The hole stops being one and frees its cell at once, while the entity lives on for its
  // animation.
  EXPECT_FALSE(hole.HasComponent<HoleComp>());
  EXPECT_TRUE(GameGrid(run.GetWorld()).IsEmpty({2, 2}));
  run.Frames(70);
  EXPECT_FALSE(hole.IsAlive());
  // Drags the other snake to the cell where the hole was; it survives because nothing there takes
  // it any more.
  run.Drag("b.head 2,2");
  EXPECT_TRUE(run.Snake("b").IsAlive());
}

TEST(Hole, OneWithTwoSidesAsksFromWhereASnakeComes) {
  struct Case {
    std::string_view sides;
    bool enters;
  };
  // The snake stands at 1,2, left of the hole, so it enters when the left side is red. Red on the
  // right or at the top doesn't help it.
  for (const Case& one : {Case{R"("sides": {"left": "Red", "right": "Blue"})", true},
                          {R"("sides": {"right": "Red", "left": "Blue"})", false},
                          {R"("sides": {"up": "Red", "down": "Blue"})", false}}) {
    LevelRun run(With(one.sides));
    const Entity hole = GameGrid(run.GetWorld()).GetCell({2, 2});
    run.Press({1, 0});
    run.Hold({1, 2}, 20);
    run.Lift();
    ASSERT_EQ(run.Snake("a").HasComponent<SnakeMoveToHoleComp>(), one.enters);
    if (!one.enters) continue;
    EXPECT_EQ(run.Snake("a").GetComponent<SnakeMoveToHoleComp>().enterDirection, Vec2i(1, 0));
    run.Frames(120);
    EXPECT_TRUE(hole.GetComponent<HoleInteractionComp>().CanEnterSnake());  // it waits for the other colour
  }
}

TEST(Hole, AnEndThatMayNotEnterSaysSoAndStays) {
  LevelRun run(kOneHole);
  // Any key closes the lockers. Those of the tail are separate and remain open, which is why the
  // second drag succeeds.
  run.Snake("a").GetComponent<SnakeInteractionComp>().headEnterHoleLockers.Set("test", true);
  run.Drag("a.head 2,1");
  EXPECT_EQ(run.Snake("a").GetComponent<SnakeComp>().pointsGrid.front(), Vec2i(2, 1));
  run.Drag("a.tail 1,2");
  EXPECT_FALSE(run.Snake("a").IsAlive());
}

TEST(SnakePathGenerator, WrigglesALittleAndKeepsItsEnds) {
  const Vec3 line[] = {{0, 0, 0}, {1, 0, 0}};
  std::vector<Vec3> path;
  SnakePathGenerator::CreatePath(line, path, {.pathHalfWidth = 0.08f});
  // Ten steps along a line of length 1, with both ends included.
  ASSERT_EQ(path.size(), 11u);
  float width = 0;
  // The line runs along x, so z is the sideways swing. It has to be visible, yet stay near the
  // half width of 0.08.
  for (Vec3 point : path) width = std::max(width, std::abs(point.z));
  EXPECT_GT(width, 0.03f);
  EXPECT_LT(width, 0.1f);
  EXPECT_LT(glm::distance(path.back(), line[1]), 0.05f);

  std::vector<Vec3> arc;
  SnakePathGenerator::CreateBezierPath({0, 0, 0}, {1.5f, 0, 0}, arc);
  ASSERT_EQ(arc.size(), 15u);
  // Index 7 is the middle of 15 points. There a curve with both ends at height 0 has half the
  // height of its control point: 0.5 * 2 = 1.
  EXPECT_NEAR(arc[7].y, 1, 0.02f);  // half as high as the point that pulls it
}

}  // namespace
}  // namespace Game
