/*
 * Halves the window's width under a running level and checks that cell 0,0 still lies right of the
 * screen's left edge.
 */
#include <gtest/gtest.h>

#include "engine/Input.h"
#include "engine/graphics/Camera.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

TEST(GameCamera, ShowsTheWholeBoardInAWindowMadeNarrower) {
  const Vec2i before = Screen::Size();
  LevelRun run("012");
  Screen::Set({before.x / 2, before.y});
  run.Frames();
  const float left = Camera::Main()->WorldToScreen(run.PlaceOf({0, 0})).x;
  Screen::Set(before);
  EXPECT_GT(left, 0);
}

}  // namespace
}  // namespace Game
