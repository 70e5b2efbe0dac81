/*
 * Plays small levels with dirty snakes through LevelRun and checks what washing changes. A dirty
 * snake that is dragged to its hole stays on the board; after its time with the bucket it gets its
 * own look back and can go home. The other tests cover the parser, which refuses two dirty snakes
 * with a single bucket, and the cleaning sound, which must not play on behind a popup.
 */
#include "Game/Scripts/DirtySnake/DirtySnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Snake/Snake.h"
#include "core/Sound.h"
#include "core/ui/Popups.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_HOLDS_FOR(DirtySnakeEffectComp)

TEST(DirtySnake, GoesHomeOnlyAfterASpongeHasWashedIt) {
  for (const char* end : {"head", "tail"}) {
    // Cells are counted from the bottom row, so the hole R is at 0,3 and the bucket W at 3,0. The
    // body "0,1 R" covers 0,1 and 1,1.
    LevelRun run(R"({ "name": "Mud", "time": 60, "difficulty": "Easy", "board": ["R...", "....", "....", "...W"],
      "legend": { "R": {"hole": "Red"}, "W": {"bucket": true} },
      "snakes": [ {"id": "a", "type": "Red", "dirty": true, "body": "0,1 R"} ] })");
    const Entity snake = run.Snake("a");
    const SnakeLook own = snake.GetComponent<DirtySnakeComp>().ownLook;
    // 0,2 is the cell right below the hole, where a washed snake would go in.
    run.Drag("a.head 0,2");
    EXPECT_TRUE(snake.IsAlive());
    // The cells are read from the snake because the drag has moved it. Index 0 is the head and 1
    // the tail, as the body has two cells.
    run.Press(snake.GetComponent<SnakeComp>().pointsGrid[end == std::string("head") ? 0 : 1]);
    // 2,0 is next to the bucket. The limit of 30 rounds lets the test fail instead of hanging if
    // the washing never starts.
    for (int frame = 0; frame < 30 && snake.HasComponent<DirtySnakeComp>(); ++frame) run.Hold({2, 0});
    run.Frames(5);
    // Losing DirtySnakeComp is not yet the end: shortly afterwards the look is still a different
    // one and the tail is still locked out of holes.
    EXPECT_NE(SnakeLook::Of(snake).body, own.body);
    EXPECT_FALSE(snake.GetComponent<SnakeInteractionComp>().tailEnterHoleLockers.IsOpen());
    run.Frames(30);
    run.Lift();
    EXPECT_EQ(SnakeLook::Of(snake).body, own.body);
    EXPECT_EQ(SnakeLook::Of(snake).feet, own.feet);
    run.Drag("a.head 0,2");
    EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete) << end;
  }
}

TEST(DirtySnake, NeedsABucketOfItsOwn) {
  EXPECT_THROW(ParseLevel(R"({ "name": "Mud", "time": 60, "difficulty": "Easy", "board": ["R....", ".....", "....W"],
                 "legend": { "R": {"hole": "Red"}, "W": {"bucket": true} },
                 "snakes": [ {"id": "a", "type": "Red", "dirty": true, "body": "0,1 R"}, {"id": "b", "type": "Red", "dirty": true, "body": "0,0 R"} ] })",
                          "test"),
               JsonError);
}

TEST(DirtySnake, IsNotHeardBehindAPopup) {
  LevelRun run(R"({ "name": "Mud", "time": 60, "difficulty": "Easy", "board": ["R...", "....", "....", "...W"],
    "legend": { "R": {"hole": "Red"}, "W": {"bucket": true} },
    "snakes": [ {"id": "a", "type": "Red", "dirty": true, "body": "0,1 R"} ] })");
  run.Press({0, 1});
  while (!run.Snake("a").HasComponent<DirtySnakeEffectComp>()) run.Hold({2, 0});
  // The entity is kept now, because the component that names it is gone after the next loop.
  const Entity sound = run.Snake("a").GetComponent<DirtySnakeEffectComp>().cleanSoundEntity;
  while (run.Snake("a").HasComponent<DirtySnakeEffectComp>()) run.Frames(1);
  run.GetWorld().CreateEntity(UI::PopupComp());
  run.Frames(120);
  // Both outcomes leave silence: the sound has ended and been destroyed, or it is paused.
  EXPECT_TRUE(!sound.IsAlive() || sound.GetComponent<AudioSourceComp>().IsPaused());
}

}  // namespace
}  // namespace Game
