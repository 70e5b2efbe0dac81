/*
 * Plays small levels with injected touches and checks which snake the finger holds, by which end,
 * and when it is let go. Most cases share one board with two snakes of three cells in the bottom
 * row: a on 2,0 to 0,0 and b on 4,0 to 6,0, with both heads next to the free cell 3,0. A snake
 * counts as held while it has a SnakeWalkerFollowerComp, which outlasts the finger until its
 * walker is through, so the cases run some frames before they expect it gone.
 */
#include <gtest/gtest.h>

#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/Look/SnakeFace.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "core/ui/Popups.h"
#include "engine/FrameLoop.h"
#include "engine/Input.h"
#include "engine/graphics/Camera.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// Two snakes, head to head with a cell between them.
constexpr auto kTwo = R"({ "name": "Two", "time": 60, "difficulty": "Easy",
  "board": ["R......B", "........", "........", "........"], "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "2,0 LL"}, {"id": "b", "type": "Blue", "body": "4,0 RR"} ] })";

bool IsHeld(const LevelRun& run, std::string_view id) {
  return run.Snake(id).HasComponent<SnakeWalkerFollowerComp>();
}

TEST(GameInput, TakesTheNearestEndWithinTwoCells) {
  struct Case {
    Vec3 beside;  // from 3,0
    std::string_view snake;
    bool byTail;
  };
  // From 3,0 both heads are 1 away, so a shift of 0.1 decides: 0.9 to one and 1.1 to the other.
  // The last point is 2.1 off the row and thus beyond the reach of 2 from every end; then the
  // level must not start either.
  for (const Case& one : {Case{{-0.1f, 0, 0}, "a", false},
                          {{0.1f, 0, 0}, "b", false},
                          {{-2, 0, 0}, "a", true},  // on the middle: as far from its head as from its tail
                          {{0, 0, 2.1f}, "", false}}) {
    LevelRun run(kTwo);
    run.Touch(run.PlaceOf({3, 0}) + one.beside, TouchPhase::Began);
    EXPECT_EQ(IsHeld(run, "a"), one.snake == "a");
    EXPECT_EQ(IsHeld(run, "b"), one.snake == "b");
    if (!one.snake.empty())
      EXPECT_EQ(run.Snake(one.snake).GetComponent<SnakeWalkerFollowerComp>().followReverse, one.byTail);
    EXPECT_EQ(run.State().levelStarted, !one.snake.empty());
  }
}

TEST(GameInput, LockedSnakesRefuseAndRemovedOnesAreNotFound) {
  LevelRun run(kTwo);
  run.Snake("a").GetComponent<SnakeInteractionComp>().inputLockers.Set("test", true);
  run.Press({2, 0});
  EXPECT_FALSE(IsHeld(run, "a") || IsHeld(run, "b"));
  EXPECT_TRUE(run.State().levelStarted);  // the player has begun all the same
  run.Lift();

  run.Snake("a").GetComponent<SnakeInteractionComp>().ignoreInputLogicLockers.Set("test", true);
  // The cell between the heads is equally near to both, so b can only be counted on because a is
  // no longer looked at.
  run.Press({3, 0});
  EXPECT_TRUE(IsHeld(run, "b"));
}

TEST(GameInput, LockedEndsRefuseOnTheirOwn) {
  LevelRun run(kTwo);
  run.Snake("a").GetComponent<SnakeInteractionComp>().tailGrabLockers.Set("test", true);
  // The tail of a lies here. The refusal must not spread to the head, which is pressed next.
  run.Press({0, 0});
  EXPECT_FALSE(IsHeld(run, "a"));
  run.Lift();
  run.Press({2, 0});
  EXPECT_TRUE(IsHeld(run, "a"));
}

TEST(GameInput, ARefusedSnakeShakesItsHeadUnlessItsKindAnswers) {
  for (const bool kindAnswers : {false, true}) {
    LevelRun run(kTwo);
    const Entity snake = run.Snake("a");
    auto& interaction = snake.GetComponent<SnakeInteractionComp>();
    interaction.inputLockers.Set("test", true);
    interaction.refusalLockers.Set("test", kindAnswers);
    const Transform& neck = snake.GetComponent<SnakeModelComp>().snakeHeadModel->Get<SnakeFace>()->neck->transform;
    const Quat before = neck.LocalRotation();
    float farthest = 0;
    run.Press({2, 0});
    // Takes the largest angle over 30 frames, as the neck swings out and back and a single frame
    // could miss it. Afterwards it has to point forward as before.
    for (int frame = 0; frame < 30; ++frame, run.Frames(1))
      farthest = std::max(farthest, glm::degrees(glm::angle(neck.LocalRotation() * glm::inverse(before))));
    EXPECT_EQ(farthest > 10, !kindAnswers) << farthest;
    EXPECT_LT(glm::distance(neck.LocalRotation() * kForward, before * kForward), 0.001f);
  }
}

// Down, away and up within a frame or two, also on a slow phone.
TEST(GameInput, TheEndOfAFlickCounts) {
  for (const float seconds : {1 / 60.0f, 1 / 30.0f, 1 / 15.0f}) {
    LevelRun run(kTwo);
    const auto touch = [&](Vec2i cell, TouchPhase phase) {
      Input::Inject({0, Vec2(Camera::Main()->WorldToScreen(run.PlaceOf(cell))), phase});
    };
    // All three touches are queued before the first frame runs, so the drag has to arrive at 2,2
    // although the finger is already gone.
    touch({2, 0}, TouchPhase::Began);
    touch({2, 2}, TouchPhase::Moved);
    touch({2, 2}, TouchPhase::Ended);
    // The same second of play in each case, cut into about 60, 30 or 15 frames.
    for (float time = 0; time < 1; time += seconds) FrameLoop::Step(seconds);
    EXPECT_EQ(run.Snake("a").GetComponent<SnakeComp>().pointsGrid.front(), Vec2i(2, 2)) << seconds;
    EXPECT_FALSE(IsHeld(run, "a")) << seconds;
  }
}

TEST(GameInput, SeesTheFingerLeaveWhileAToolIsArmed) {
  LevelRun run(kTwo);
  LevelState& level = *run.GetWorld().GetInjection<LevelState>();
  run.Press({2, 0});
  run.Hold({2, 1}, 20);
  level.state = LevelState::GameState::Tool;  // by a second finger
  // The finger leaves while Update neither presses nor steers. Were the release missed, a would
  // still be open to input and the drag of b would pull it along.
  run.Lift();
  run.Frames(20);
  level.state = LevelState::GameState::Game;
  run.Press({4, 0});
  run.Hold({4, 2}, 20);
  EXPECT_FALSE(IsHeld(run, "a"));
  EXPECT_TRUE(IsHeld(run, "b"));
}

TEST(GameInput, APopupTakesTheSnakeOffTheFinger) {
  LevelRun run(kTwo);
  run.Press({2, 0});
  run.Hold({2, 1}, 5);
  const Entity popup = run.GetWorld().CreateEntity(UI::PopupComp());
  run.Frames(2);
  EXPECT_TRUE(run.State().paused);
  // Lifted while the popup has the level paused; the snake must not hang on the finger once play
  // goes on.
  run.Lift();
  run.Frames(10);
  popup.Destroy();
  run.Frames(30);
  EXPECT_FALSE(IsHeld(run, "a"));

  const std::string before = run.Board();
  run.Press({4, 0});
  run.Hold({4, 2}, 30);
  EXPECT_TRUE(IsHeld(run, "b"));
  // The cells of a have to be where they were before b was dragged.
  EXPECT_EQ(run.Board().find("aa"), before.find("aa"));
}

}  // namespace
}  // namespace Game
