/*
 * Steps a lesson by hand and checks with hit tests which of two buttons can be pressed. The
 * routine goes first and the frame loop after it, so that what was lifted, lowered or destroyed
 * has taken effect before the check.
 */
#include "core/tutorial/Lesson.h"

#include <gtest/gtest.h>

#include "core/tutorial/Highlight.h"
#include "engine/FrameLoop.h"
#include "engine/Templates.h"
#include "engine/ui/Events.h"

namespace Vesko {
namespace {

struct LessonTest : testing::Test {
  ~LessonTest() override {
    screen.Destroy();
    // Lets the destruction finish before the next test builds its own screen.
    FrameLoop::Step();
  }
  bool CanPress(std::string_view name) const {
    GameObject& element = *screen.FindChild(name);
    // Anything drawn above the button that takes touches, such as the tint, would be the top hit
    // instead.
    return UiEvents::TopHit(Vec2(element.transform.Position())) == &element;
  }

  World world;
  GameObject& screen = Clone(ReadTemplate(R"({"name": "S", "extends": "Screen", "children": [
    {"name": "Left", "rect": {"size": [100, 100], "move": [-200, 0]}, "parts": {"Image": {}}},
    {"name": "Right", "rect": {"size": [100, 100], "move": [200, 0]}, "parts": {"Image": {}}}]})",
                                          "lesson.json"));
  GameObject &left = *screen.FindChild("Left"), &right = *screen.FindChild("Right");
};

// The flag comes by reference, so the test can change it while the routine waits. The second Point
// is never done and holds until the routine is dropped or its button is gone.
Routine Teach(World& world, GameObject& first, GameObject& second, const bool& isPressed) {
  Lesson lesson(world);
  co_await lesson.Point(first, [&] { return isPressed; });
  co_await lesson.Point(second, [] { return false; });
}

TEST_F(LessonTest, OnlyWhatItPointsAtCanBePressed) {
  bool isPressed = false;
  Routine lesson = Teach(world, left, right, isPressed);
  // The first round stops inside the first Point. In the second, one step ends that Point, lowers
  // Left and already lifts Right.
  for (const bool pressed : {false, true}) {
    isPressed = pressed;
    lesson.Step();
    FrameLoop::Step();
    EXPECT_EQ(CanPress("Left"), !pressed);
    EXPECT_EQ(CanPress("Right"), pressed);
  }
  // Dropping the routine destroys its local Lesson, whose destructor lowers what is lifted and
  // removes the canvas.
  lesson = {};  // stopped in the middle
  FrameLoop::Step();
  EXPECT_TRUE(CanPress("Left") && CanPress("Right"));
  EXPECT_TRUE(world.Q().Include<Tutorial::HighlightUIComp>().IsEmpty());
}

TEST_F(LessonTest, GoesOnWhenItsButtonIsNoMore) {
  const bool isPressed = false;
  Routine lesson = Teach(world, left, right, isPressed);
  lesson.Step();
  left.Destroy();
  FrameLoop::Step();
  lesson.Step();
  FrameLoop::Step();
  EXPECT_TRUE(CanPress("Right"));
}

}  // namespace
}  // namespace Vesko
