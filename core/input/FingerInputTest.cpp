/*
 * Feeds touches in two ways: injected events that FrameLoop::Step turns into finger states, and
 * hand-made updates given straight to FingerInput::Advance with a FingerStates of the test's own.
 * Injected input is shared by the whole program, so a test that presses a finger also has to end
 * it and step on until it is gone. The last two tests check the ray from the screen to the ground
 * and the binding of a JoyStickComp.
 */
#include "core/input/FingerInput.h"

#include <gtest/gtest.h>

#include "core/input/JoyStick.h"
#include "engine/FrameLoop.h"
#include "engine/Templates.h"
#include "engine/graphics/Camera.h"

namespace Vesko {
namespace {

using FingerInput::Source;

TEST(FingerInput, FollowsATouchThroughTheFrames) {
  Input::Inject({0, {10, 20}, TouchPhase::Began});
  FrameLoop::Step(0.1f);
  Finger finger = FingerInput::Default();
  EXPECT_TRUE(finger.downThisFrame && finger.down && !finger.upThisFrame);
  // The frame that brings the finger counts as time zero: though a step of 0.1 has passed, there
  // is no movement and no duration yet.
  EXPECT_EQ(finger.oldPos, finger.pos);
  EXPECT_EQ(finger.duration, 0);

  Input::Inject({0, {13, 24}, TouchPhase::Moved});
  FrameLoop::Step(0.1f);
  finger = FingerInput::GetByIdx(0);
  EXPECT_TRUE(finger.down && !finger.downThisFrame);
  EXPECT_EQ(finger.oldPos, Vec2(10, 20));
  EXPECT_EQ(finger.startPos, Vec2(10, 20));
  // From (10, 20) to (13, 24) is a way of 3 across and 4 up, so its length is 5.
  EXPECT_FLOAT_EQ(finger.totalDelta, 5);
  EXPECT_FLOAT_EQ(finger.duration, 0.1f);

  Input::Inject({0, {13, 24}, TouchPhase::Ended});
  FrameLoop::Step(0.1f);
  EXPECT_TRUE(FingerInput::Default().upThisFrame && !FingerInput::Default().down);
  FrameLoop::Step(0.1f);
  EXPECT_EQ(FingerInput::Count(), 0);
  // An index that is not there gives id -1, while an unknown id comes back in the finger that was
  // asked for.
  EXPECT_EQ(FingerInput::GetByIdx(0).id, -1);
  EXPECT_EQ(FingerInput::GetById(7).id, 7);
}

TEST(FingerInput, TouchesEndAlsoWithoutSayingSo) {
  FingerStates states;
  FingerInput::Advance(states, {{.downThisFrame = true, .fingerId = 3, .screenPosition = {5, 5}}}, 0.1f);
  // Finger 3 is missing from this update, which ends it. Fingers 4 and 5 have no state to go on
  // with, so they add none.
  FingerInput::Advance(states, {{.upThisFrame = true, .fingerId = 4}, {.fingerId = 5}}, 0.1f);  // never went down
  ASSERT_EQ(states.fingerCurrentStates.size(), 1u);
  EXPECT_TRUE(states.GetCurrent(3).upThisFrame);
  // The end came without a position, so the last known one stays.
  EXPECT_EQ(states.GetCurrent(3).pos, Vec2(5, 5));
  FingerInput::Advance(states, {}, 0.1f);
  EXPECT_TRUE(states.fingerCurrentStates.empty());
}

TEST(FingerInput, AScriptedFingerHidesTheRealOne) {
  Input::Inject({0, {1, 1}, TouchPhase::Began});
  FrameLoop::Step(0.1f);
  {
    FakeFinger fake;
    fake.Start();
    EXPECT_FALSE(FingerInput::Default().down);
    fake.DownScreen({50, 50});
    fake.MoveScreen({50, 60});
    EXPECT_EQ(FingerInput::Default().totalDelta, 10);
    EXPECT_TRUE(FingerInput::Default().down && !FingerInput::Default().downThisFrame);
    EXPECT_EQ(FingerInput::Default(Source::Real).pos, Vec2(1, 1));
    fake.Up();
    EXPECT_TRUE(FingerInput::Default().upThisFrame);
  }
  // The end of the scope took the scripted finger away, and the real one, down all the while, is
  // seen again.
  EXPECT_EQ(FingerInput::Default().pos, Vec2(1, 1));
  Input::ReleaseAll();
  for (int i = 0; i < 3; ++i) FrameLoop::Step(0.1f);
}

TEST(FingerInput, PointsAtTheGround) {
  GameObject& eye = GameObject::Create("eye");
  eye.Add<Camera>();
  // From height 10 the camera looks straight down, so the ray through the middle of the screen
  // meets the plane y = 1 at (2, 1, 3).
  eye.transform.SetPose({2, 10, 3}, FromEuler({90, 0, 0}));
  const Vec3 hit = Finger::HitY(Vec2(Screen::Size()) / 2.0f, 1);
  EXPECT_LT(glm::distance(hit, Vec3(2, 1, 3)), 1e-4f);
  EXPECT_EQ(Finger::DotsPerInch(), 128);
}

TEST(JoyStick, ADynamicOneWaitsForTheFinger) {
  GameObject& original = ReadTemplate(
      R"({"name": "Stick", "comps": {"JoyStickComp": {"joystickType": "Dynamic"}},
          "children": [{"name": "KnobContainer", "position": [3, 4, 0], "parts": {"RectTransform": {}}}]})",
      "stick.json");
  World world;
  const auto& stick = Instantiate(world, original).GetComponent<JoyStickComp>();
  EXPECT_FALSE(stick.knobContainer->Owner().ActiveSelf());
  EXPECT_EQ(stick.knobContainerRestLocalPosition, Vec2(3, 4));
  original.Destroy();
}

}  // namespace
}  // namespace Vesko
