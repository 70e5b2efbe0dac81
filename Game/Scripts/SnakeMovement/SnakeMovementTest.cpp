/*
 * Checks how an ordinary snake follows a finger, first in a small field with known results and
 * then in all levels with random fingers. The small tests press, hold and lift through LevelRun
 * and compare cells, points or the head's scale. The long one checks rules that have to hold in
 * each frame whatever the finger does, so it needs no expected positions.
 */
#include <gtest/gtest.h>

#include "Game/Scripts/Crate/Crate.h"
#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/HollowSnake/HollowSnake.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/SkateSnake/SkateSnake.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/StackedSnake/StackedSnake.h"
#include "engine/Files.h"
#include "engine/FrameLoop.h"
#include "engine/Random.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// A field of 5 x 5 with a snake from 0,2 to 2,2 and a wall above its head; its hole is far away.
constexpr auto kField = R"({ "name": "Field", "time": 60, "difficulty": "Easy",
  "board": ["....R", "#....", ".....", ".....", "....."], "legend": { "R": {"hole": "Red"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "0,2 RR"} ] })";

std::vector<Vec2i> Cells(std::initializer_list<Vec2i> cells) {
  return cells;
}

TEST(SnakeMovement, FollowsTheFingerAndBacksUp) {
  struct Case {
    const char* what;
    Vec2i held, to;
    std::vector<Vec2i> body;
  };
  for (const Case& one : {
           // The body starts as 0,2, 1,2, 2,2 and is compared head first, also when the tail is
           // held. Pulling the tail to 4,2 and pushing the head to 2,2 therefore end in the same
           // cells.
           Case{"round the wall's corner", {0, 2}, {0, 0}, Cells({{0, 0}, {0, 1}, {0, 2}})},
           Case{"into the wall: stays", {0, 2}, {0, 3}, Cells({{0, 2}, {1, 2}, {2, 2}})},
           Case{"by the tail", {2, 2}, {4, 2}, Cells({{2, 2}, {3, 2}, {4, 2}})},
           Case{"the head pushed along its body backs up", {0, 2}, {2, 2}, Cells({{2, 2}, {3, 2}, {4, 2}})},
       }) {
    LevelRun run(kField);
    run.Press(one.held);
    run.Hold(one.to, 60);
    run.Lift();
    // Time to slide into the middle of a cell and for the drag to end, which the follower check
    // below relies on.
    run.Frames(30);
    EXPECT_EQ(run.Snake("a").GetComponent<SnakeComp>().pointsGrid, one.body) << one.what << '\n' << run.Board();
    EXPECT_FALSE(run.Snake("a").HasComponent<SnakeWalkerFollowerComp>()) << one.what;
  }
}

TEST(SnakeMovement, AnswersInTheFrameOfTheTouch) {
  LevelRun run(kField);
  // 0.4 to the right is still within the tail's own cell, so what shows here is the lean and not a
  // step.
  run.Touch(run.PlaceOf({2, 2}) + Vec3(0.4f, 0, 0), TouchPhase::Began);
  const SnakeComp& snake = run.Snake("a").GetComponent<SnakeComp>();
  EXPECT_GT(snake.tailMovement.x, 0.05f);
  run.Hold({4, 2});
  // The finger is two cells away, but the tail may not jump there.
  EXPECT_LT(snake.pointsWorld.back().x - run.PlaceOf({2, 2}).x, 0.7f);  // at its speed, a third of a cell a frame
}

TEST(SnakeMovement, AHeadLeansButIsDrawnBesideWhoStopsIt) {
  for (const bool isBlocked : {true, false}) {
    LevelRun run(kField);
    const Vec2i towards = isBlocked ? Vec2i(0, 3) : Vec2i(0, 1);  // the wall, and a free cell
    run.Press({0, 2});
    // 0.48 of the way to the next cell is still within the head's own, and just below the 0.49 at
    // which a lean is cut.
    run.Touch(Lerp(run.PlaceOf({0, 2}), run.PlaceOf(towards), 0.48f), TouchPhase::Moved);
    run.Frames(60);
    const SnakeComp& snake = run.Snake("a").GetComponent<SnakeComp>();
    const float leans = glm::distance(snake.pointsWorld.front(), run.PlaceOf({0, 2}));
    const float drawn = glm::distance(snake.interpolatedPointsWorld.front(), run.PlaceOf({0, 2}));
    // The points that the drag works with lean equally far in both cases. Only the drawn ones are
    // held back to 0.2 by the wall.
    EXPECT_NEAR(leans, 0.48f, 0.02f);
    EXPECT_NEAR(drawn, isBlocked ? 0.2f : 0.48f, 0.02f);
  }
}

TEST(SnakeMovement, HeadsKeepTheirShapeAtAnyFrameRate) {
  // From a smooth frame to a very long one: 0.3 seconds is about 18 of the short steps in which
  // the head's spring is moved.
  for (const float seconds : {1 / 60.0f, 0.1f, 0.3f}) {
    LevelRun run(kField);
    run.Press({0, 2});
    run.Lift();
    const Transform& head = run.Snake("a").GetComponent<SnakeModelComp>().snakeHeadModel->transform;
    for (float time = 0; time < 2; time += seconds) {
      FrameLoop::Step(seconds);
      // Checked after each step, since the squash comes right after the release and is gone by the
      // end.
      ASSERT_NEAR(head.LocalScale().y, 1, 0.25f) << seconds;
    }
    // Exact equality can be asked for because a head at rest is set to 1 and not left at the
    // spring's last value.
    EXPECT_EQ(head.LocalScale(), Vec3(1)) << seconds;
  }
}

// The index counts the snake's cells from its head. A snake that isn't hollow has no gaps.
bool IsGap(Entity snake, int index) {
  if (!snake.HasComponent<HollowSnakeComp>()) return false;
  return std::ranges::find(snake.GetComponent<HollowSnakeComp>().spaceIndexList, index) !=
         snake.GetComponent<HollowSnakeComp>().spaceIndexList.end();
}

// Whatever a finger does: the board stays whole, bodies keep their length, nothing leaps, and all come to rest.
TEST(SnakeMovement, StandsWanderingFingers) {
  // A fixed seed, so that a failing run can be repeated.
  RandomGenerator random(7);
  for (const std::string& level : Files::AssetNames("levels")) {
    LevelRun run(level);
    const GridComp grid = GameGrid(run.GetWorld());
    const Vec2 half = grid.description.Size() * 0.5f;
    for (int round = 0; round < 4; ++round) {
      std::vector<Entity> snakes;
      // Gathered anew each round, as snakes may have gone into their holes in the round before.
      run.GetWorld().Q().Include<SnakeComp>().Exclude<SnakeMoveToHoleComp>().For(
          [&](Entity snake) { snakes.push_back(snake); });
      if (snakes.empty()) break;
      const Entity held = snakes[static_cast<std::size_t>(random.Range(0, static_cast<int>(snakes.size())))];
      const std::vector<Vec3>& body = held.GetComponent<SnakeComp>().pointsWorld;
      // The goal starts where the finger is, so the first frame already picks a random one.
      Vec3 finger = random.Range(0, 2) ? body.front() : body.back(), goal = finger;
      const float speed = random.Range(0.02f, 0.2f);
      run.Touch(finger, TouchPhase::Began);
      const auto isHeld = [&] { return held.IsAlive() && !held.HasComponent<SnakeMoveToHoleComp>(); };
      std::vector<Vec3> drawn;
      // The furthest that a drawn point has moved since the last call. The first call has nothing
      // to compare with and gives 0. Points are paired by index, so the line must not get shorter
      // between two calls.
      const auto leap = [&] {
        const std::vector<Vec3>& now = held.GetComponent<SnakeComp>().interpolatedPointsWorld;
        float furthest = 0;
        for (std::size_t i = 0; i < drawn.size(); ++i) furthest = std::max(furthest, glm::distance(now[i], drawn[i]));
        drawn = now;
        return furthest;
      };
      for (int frame = 0; frame < 150 && isHeld(); ++frame) {
        if (finger == goal) goal = {random.Range(-half.x, half.x), 0, random.Range(-half.y, half.y)};
        finger = MoveTowards(finger, goal, speed);
        run.Touch(finger, TouchPhase::Moved);
        ASSERT_LT(leap(), 0.6f) << level << '\n' << run.Board();  // nor when a hole takes it
        // Counts all cells of all snakes, and those whose holder on the grid is the snake itself
        // or something that may stand there in its place. The two are equal as long as no snake
        // has lost a cell.
        int cells = 0, taken = 0;
        // A failed ASSERT in here leaves only the lambda, not the test.
        run.GetWorld().Q().Exclude<SnakeMoveToHoleComp>().For([&](Entity entity, const SnakeComp& snake) {
          if (!entity.HasComponent<StackedInsideSnakeSpawnEffectComp>())  // it is still under another one
            ASSERT_EQ(static_cast<int>(snake.pointsWorld.size()), snake.snakeWorldPointsCount);
          for (std::size_t i = 0; i < snake.pointsGrid.size(); ++i, ++cells) {
            const Entity holder = grid.GetCell(snake.pointsGrid[i]);
            taken += holder == entity || holder.HasComponent<CrateComp>() ||  // which holds what lies below it
                     holder.HasComponent<SkateComp>() || holder.HasComponent<HoleComp>() ||  // a carried one
                     IsGap(entity, static_cast<int>(i));
            if (i > 0) ASSERT_TRUE(IsNeighbor(snake.pointsGrid[i], snake.pointsGrid[i - 1])) << run.Board();
          }
        });
        ASSERT_EQ(taken, cells) << level << '\n' << run.Board();
      }
      run.Frames(60);
      if (isHeld()) {
        // Sets the drawn points to compare with. The finger has been still for 60 frames, so one
        // more frame must change next to nothing.
        leap();
        run.Frames(1);
        EXPECT_LT(leap(), 0.001f) << level << '\n' << run.Board();
      }
      run.Lift();
      run.Frames(60);
      // Each drag is an entity of its own, so one left over here would be a drag that never ended,
      // even if its snake is gone.
      EXPECT_TRUE(run.GetWorld().Q().Include<SnakeWalkerComp>().IsEmpty()) << level << '\n' << run.Board();
    }
  }
}

}  // namespace
}  // namespace Game
