/*
 * Plays a small level through: a masked snake is dragged, enters its hole, loses the mask, shows
 * its own look and is gone.
 */
#include "Game/Scripts/MaskedSnake/MaskedSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/SnakeKind/SnakeLook.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_WAITS_FOR(MaskedSnakeEffectComp)

TEST(MaskedSnake, ItsOwnHoleTakesItAndTheMaskComesOffFirst) {
  LevelRun run(R"({ "name": "Ball", "time": 60, "difficulty": "Easy", "board": ["R.B", "...", "..."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "masked": true, "body": "1,0 R"}, {"id": "b", "type": "Blue", "body": "0,0 U"} ] })");
  const Entity snake = run.Snake("a");
  // Both are copied now, as the component is removed when the snake enters the hole.
  const SnakeLook own = snake.GetComponent<MaskedSnakeComp>().ownLook;
  const Ref<GameObject> mask = snake.GetComponent<MaskedSnakeComp>().maskGo;
  run.Drag("a.head 2,1");
  EXPECT_TRUE(snake.HasComponent<MaskedSnakeComp>());
  run.Press({1, 1});
  // Holds for up to 30 frames and stops as soon as the snake is on its way.
  for (int frame = 0; frame < 30 && !snake.HasComponent<SnakeMoveToHoleComp>(); ++frame) run.Hold({1, 2});
  ASSERT_TRUE(snake.HasComponent<WaitMoveToHoleComp>());
  run.Frames(5);
  EXPECT_GT(mask->transform.Position().y, 1);
  run.Frames(10);
  EXPECT_FALSE(snake.HasComponent<WaitMoveToHoleComp>());
  EXPECT_EQ(SnakeLook::Of(snake).body, own.body);
  // Has to outlast the mask's flight of 1.5 seconds and its shrinking.
  run.Frames(120);
  EXPECT_FALSE(snake.IsAlive());
  EXPECT_FALSE(mask);
}

}  // namespace
}  // namespace Game
