/*
 * Checks runners without any entity: how steps share out time, how tracks run beside each other,
 * what callbacks may do to a running movement, and how one ends with its object. Most tests call
 * UpdateForward with chosen seconds and compare with positions worked out by hand; the one for Run
 * steps the frame loop instead. Easings, curves and springs are tested at the end, without the
 * fixture.
 */
#include "core/tween/Tween.h"

#include <gtest/gtest.h>

#include "core/tween/Spring.h"
#include "engine/FrameLoop.h"
#include "engine/Json.h"

using namespace Vesko;

namespace {

struct TweenTest : testing::Test {
  ~TweenTest() override {
    object.Destroy();
    FrameLoop::Step(0);
  }
  void ExpectAt(Vec3 position) const {
    // Local positions, which for the object without a parent are the same as those in the world.
    EXPECT_NEAR(glm::distance(transform.LocalPosition(), position), 0, 1e-5f)
        << transform.LocalPosition().x << " " << transform.LocalPosition().y << " " << transform.LocalPosition().z;
  }

  GameObject& object = GameObject::Create("moved");
  Transform& transform = object.transform;
};

TEST_F(TweenTest, StepsFollowEachOtherAndPassTheirSurplusOn) {
  std::string heard;
  auto runner = Tween(transform)
                    .Move(1, {2, 0, 0})
                    .Callback([&] {
                      heard += "moved ";
                      ExpectAt({0, 0, 0});  // written after the whole step
                    })
                    .Move(1, {0, 4, 0}, Easing::SmoothStart2)
                    .SetPosition({9, 9, 9})
                    .Wait(0.5f)
                    .MoveTo(1, {0, 0, 0});
  // The first second ends at x = 2; half a second is left for the eased move, which is at 0.5 *
  // 0.5 * 4 = 1.
  EXPECT_FALSE(runner.UpdateForward(1.5f));
  EXPECT_EQ(heard, "moved ");
  ExpectAt({2, 1, 0});
  // Ends that move, sets the position in no time, and stands at the very start of the wait.
  EXPECT_FALSE(runner.UpdateForward(0.5f));
  ExpectAt({9, 9, 9});
  // Half of it goes to the wait, half to the way back from 9 to 0.
  EXPECT_FALSE(runner.UpdateForward(1));
  ExpectAt({4.5f, 4.5f, 4.5f});
  EXPECT_TRUE(runner.UpdateForward(10));
  ExpectAt({0, 0, 0});
  transform.SetLocalPosition({1, 1, 1});
  // A runner that is done leaves the transform alone, wherever it was put since.
  EXPECT_TRUE(runner.UpdateForward(10));
  ExpectAt({1, 1, 1});
}

TEST_F(TweenTest, TracksRunBesideEachOther) {
  transform.SetLocalScale(Vec3(2));
  int done = 0;
  auto runner = Tween(transform)
                    .Move(2, {2, 0, 0})
                    .ScaleTo(1, Vec3(9))
                    .Callback([&] { ++done; })
                    .And()
                    .Scale(1, Vec3(2))
                    .ScaleToRelative(1, Vec3(0.5f))
                    .Callback([&] { ++done; });
  runner.UpdateForward(1);
  ExpectAt({1, 0, 0});
  EXPECT_EQ(transform.LocalScale(), Vec3(4));  // from what it was at And, not from the other track's end
  runner.UpdateForward(0.5f);
  // Halfway from 4 to 1, which is half of the 2 it had when the runner was made.
  EXPECT_EQ(transform.LocalScale(), Vec3(2.5f));
  // The longer track has 3 seconds in all, so both get 3.3 and call their callbacks.
  runner.ForceToEnd();
  EXPECT_EQ(done, 2);
  ExpectAt({2, 0, 0});
  EXPECT_TRUE(runner.UpdateForward(0));
}

TEST_F(TweenTest, WorldOrLocal) {
  GameObject& parent = GameObject::Create("parent");
  parent.transform.SetPosition({10, 0, 0});
  transform.SetParent(&parent.transform, false);
  Tween(transform, Space::Local).MoveTo(1, {1, 0, 0}).ForceToEnd();
  EXPECT_EQ(transform.Position(), Vec3(11, 0, 0));
  // The second track moves nothing: it reads the local state after the first has written, and
  // writes the same back.
  Tween(transform).MoveTo(1, {1, 0, 0}).And(Space::Local).Wait(1).ForceToEnd();
  EXPECT_EQ(transform.Position(), Vec3(1, 0, 0));
  transform.SetParent(nullptr);
  parent.Destroy();
}

TEST_F(TweenTest, ShakesAndSwingsEndWhereTheyBegan) {
  transform.SetLocalPosition({1, 2, 3});
  transform.SetLocalRotation(AngleAxis(30, kUp));
  const TweenState start = TweenState::Of(transform, Space::World);
  auto runner = Tween(transform)
                    .ShakePos(1, 0.1f, 0.2f, FreezePositionY)
                    .And()
                    .ShakeScale(1, Vec3(0.5f), 3)
                    .And()
                    .Swing(1, AngleAxis(20, kForward), 2);
  bool hasMoved = false, hasTurned = false, hasGrown = false;
  // 19 times 0.05 is 0.95 of a second, so no track ends within the loop; the 0.1 after it ends all
  // three.
  for (int i = 0; i < 19; ++i) {
    EXPECT_FALSE(runner.UpdateForward(0.05f));
    hasMoved |= glm::distance(transform.LocalPosition(), start.pos) > 0.05f;
    hasTurned |= AngleBetween(transform.LocalRotation(), start.rot) > 5;
    hasGrown |= transform.LocalScale().x > 1.2f;
    // Holds at every moment, as the frozen axis gets no offset at all.
    EXPECT_FLOAT_EQ(transform.LocalPosition().y, 2);
  }
  EXPECT_TRUE(hasMoved && hasTurned && hasGrown);
  EXPECT_TRUE(runner.UpdateForward(0.1f));
  ExpectAt(start.pos);
  EXPECT_NEAR(AngleBetween(transform.LocalRotation(), start.rot), 0, 0.1f);
  EXPECT_NEAR(transform.LocalScale().x, 1, 1e-5f);
}

TEST_F(TweenTest, FliesOverItsWay) {
  auto jump = Tween(transform).JumpTo(1, {4, 0, 0}, {0, 2, 0});
  jump.UpdateForward(0.25f);
  // A quarter of the way along, and at 1 - 0.5 * 0.5 = 0.75 of the height of 2.
  ExpectAt({1, 1.5f, 0});
  jump.ForceToEnd();
  ExpectAt({4, 0, 0});
  auto flight = Tween(transform).BezierMoveTo(1, {4, 4, 0}, {0, 4, 0}, {0, 0, 0});
  flight.UpdateForward(0.5f);
  // Starts at {4, 0, 0}, where the jump ended. At the middle the four points weigh 1, 3, 3, 1
  // eighths: x = (4 + 12) / 8, y = (12 + 12) / 8.
  ExpectAt({2, 3, 0});
}

TEST_F(TweenTest, CallbacksMayChangeTheMovement) {
  TweenRunner runner = Tween(transform);
  std::string heard;
  runner.Callback([&] {
    // Enough new steps to make a container grow while one of its steps is still running.
    for (int i = 0; i < 50; ++i) runner.Wait(0);
    runner.Callback([&] { heard += "late "; }).And().Callback([&] { heard += "beside "; });
    heard += "first ";
  });
  EXPECT_TRUE(runner.UpdateForward(0.1f));
  // One update plays it all: the added steps follow in the same track, then the new track gets its
  // turn.
  EXPECT_EQ(heard, "first late beside ");

  int calls = 0;
  runner = Tween(transform).Callback([&] {
    ++calls;
    throw std::runtime_error("a broken callback");
  });
  EXPECT_THROW(runner.UpdateForward(0), std::runtime_error);
  // The step was counted as passed before its callback threw, so the track goes on behind it.
  EXPECT_TRUE(runner.UpdateForward(0));
  EXPECT_EQ(calls, 1);
}

TEST_F(TweenTest, RunsByItselfAndEndsWithItsObject) {
  std::vector<float> shown;
  Tween(transform).Generic(0.5f, Easing::Linear, [&](float t) { shown.push_back(t); }).Run();
  // Run shows the first step before it returns, without waiting for a frame.
  EXPECT_EQ(shown.size(), 1u);
  FrameLoop::Step(0.25f);
  FrameLoop::Step(0.25f);
  FrameLoop::Step(0.25f);
  ASSERT_GE(shown.size(), 3u);
  EXPECT_EQ(shown.back(), 1);

  int steps = 0;
  GameObject& other = GameObject::Create("short lived");
  Tween(other.transform).Generic(100, Easing::Linear, [&](float) { ++steps; }).Run();
  // Never run by a routine, only held, to show that a runner whose object is gone reports that it
  // is done.
  TweenRunner held = Tween(other.transform).Move(1, kUp);
  other.Destroy();
  FrameLoop::Step(0.1f);
  // Counted from here on, so only what comes after the frame that follows the destruction matters.
  steps = 0;
  FrameLoop::Step(0.1f);
  EXPECT_EQ(steps, 0);
  EXPECT_TRUE(held.UpdateForward(0.1f));
}

TEST(Easing, EndsAtOne) {
  for (const EnumName& name : TypeOf<Ease>().Names()) {
    const EasingFunction ease = FunctionOf(static_cast<Ease>(name.value));
    // Only the ends are checked, as an easing may go beyond 0..1 on its way.
    EXPECT_NEAR(ease(0), 0, 1e-6f) << name.name;
    EXPECT_NEAR(ease(1), 1, 1e-6f) << name.name;
  }
  EXPECT_EQ(Easing::SmoothStart2Stop2(0.5f), 0.5f);
  // In the second bounce: 7.5625 * (0.5 - 1.5 / 2.75)² + 0.75.
  EXPECT_FLOAT_EQ(Easing::BounceOut(0.5f), 0.765625f);
}

TEST(Curve, KeepsItsEnds) {
  Curve curve;
  ReadJson(R"([[1, 10], [2, 20], [4, 0, "SmoothStart2"]])", curve, Dialect::Authored);
  // Before the first key and after the last, the value stands still. A key's easing shapes the way
  // that leads to it: at 3, halfway from 20 to 0, SmoothStart2 has gone a quarter, so 15.
  const float cases[][2] = {{-5, 10}, {1, 10}, {1.5f, 15}, {2, 20}, {3, 15}, {4, 0}, {9, 0}};
  for (const auto& [time, value] : cases) EXPECT_FLOAT_EQ(ValueAt(curve, time), value) << time;
  EXPECT_EQ(ValueAt({}, 3), 1);
}

TEST(Springs, ComeToRestAtTheirTargetAtAnyFrameRate) {
  // The longest frame is twenty times the shortest; the same bounds have to hold for all three.
  for (const float seconds : {0.005f, 1 / 60.0f, 0.1f}) {
    Vector3Spring spring;
    float highest = 0;
    for (float time = 0; time < 5; time += seconds) {
      // Damping 0.5 lets it swing past the target, which the check on the highest point relies on.
      spring.Update({0, 1, 0}, Vec3(0), 2, 0.5f, seconds);
      highest = std::max(highest, spring.position.y);
    }
    EXPECT_NEAR(spring.position.y, 1, 0.01f) << seconds;
    EXPECT_GT(highest, 1) << seconds;
    EXPECT_LT(highest, 2) << seconds;
  }
  QuaternionSpring turning;
  const Quat target = -AngleAxis(90, kUp);  // the same rotation, told the long way round
  // Ten seconds in steps of a sixtieth.
  for (int i = 0; i < 600; ++i) turning.Update(target, Vec3(0), 10, 1, 1 / 60.0f);
  EXPECT_LT(AngleBetween(turning.rotation, target), 10);
}

}  // namespace
