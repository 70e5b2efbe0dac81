/*
 * Moves bodies through whole steps of the frame loop and compares places, speeds and contacts with
 * values worked out by hand. Tests hang their objects below the fixture's root, let time pass with
 * Simulate and read transforms or what listeners noted. Queries and bounds are asked with no step
 * in between, so they have to follow a changed transform at once.
 */
#include "engine/Physics.h"

#include <gtest/gtest.h>

#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/Time.h"

using namespace Vesko;

namespace {

// What is left after the last step may be a rounding remainder instead of 0, and the 0.001 keeps
// that from costing another step. With steps of 0.02, 0.5 seconds make 25; 0.05 is no multiple and
// makes three.
void Simulate(float seconds) {
  for (; seconds > 0.001f; seconds -= Time::FixedDelta()) FrameLoop::Step(Time::FixedDelta());
}

// Everything below one root, so that a test leaves nothing behind.
struct PhysicsTest : testing::Test {
  ~PhysicsTest() override {
    root.Destroy();
    Simulate(0.02f);
  }

  GameObject& Add(const char* name, Vec3 position) {
    GameObject& added = GameObject::Create(name, &root.transform);
    added.transform.SetPosition(position);
    return added;
  }
  // The middle lies half the height below 0, so the top is at y = 0 and a resting ball's height
  // equals its radius.
  BoxCollider& Floor() {
    auto& box = Add("floor", {0, -0.5f, 0}).Add<BoxCollider>();
    box.size = {20, 1, 20};
    return box;
  }
  RigidBody& Ball(Vec3 position, float size = 1) {
    GameObject& ball = Add("ball", position);
    ball.transform.SetLocalScale(Vec3(size));
    ball.Add<SphereCollider>();
    return ball.Add<RigidBody>();
  }
  // Balls half a unit wide and half a unit apart, so that neighbours just touch. Each but the
  // first is tied to the one before it.
  std::vector<RigidBody*> Chain(int count, Vec3 from) {
    std::vector<RigidBody*> bodies;
    for (int i = 0; i < count; ++i) {
      bodies.push_back(&Ball(from - kForward * (0.5f * static_cast<float>(i)), 0.5f));
      if (i == 0) continue;
      auto& joint = bodies.back()->Owner().Add<LimitedJoint>();
      joint.connectedBody = bodies[bodies.size() - 2];
      joint.lowAngles = {-30, -3, 0};
      joint.highAngles = {30, 3, 0};
      joint.spring = 30;
      joint.damper = 10;
    }
    return bodies;
  }

  GameObject& root = GameObject::Create("physics");
};

TEST_F(PhysicsTest, BallsFallAndLieOnTheFloor) {
  Floor();
  RigidBody& ball = Ball({0, 3, 0});
  RigidBody& floating = Ball({3, 3, 0});
  floating.useGravity = false;
  GameObject& ramp = Add("ramp", {6, 1, 0});
  ramp.transform.SetLocalScale(Vec3(2));
  // Doubled by the scale, the triangle spans z from -2 to 2 at height 1. Unscaled, the ball at z =
  // -1.6 would miss it; so it should rest at 1 + 0.5.
  const Vec3 corners[] = {{-1, 0, -1}, {1, 0, -1}, {0, 0, 1}};
  const std::uint32_t triangle[] = {0, 1, 2};
  ramp.Add<MeshCollider>().SetTriangles(corners, triangle);
  RigidBody& onRamp = Ball({7, 3, -1.6f});
  RigidBody& held = Ball({-3, 3, 0});
  held.kinematic = true;
  Simulate(0.5f);
  EXPECT_NEAR(ball.transform().Position().y, 3 - 9.81f * 0.125f, 0.15f);
  EXPECT_NEAR(ball.Velocity().y, -9.81f * 0.5f, 0.1f);
  Simulate(3);
  EXPECT_NEAR(ball.transform().Position().y, 0.5f, 0.05f);
  EXPECT_NEAR(onRamp.transform().Position().y, 1.5f, 0.05f);
  EXPECT_EQ(floating.transform().Position(), Vec3(3, 3, 0));
  EXPECT_EQ(held.transform().Position(), Vec3(-3, 3, 0));
  held.kinematic = false;
  Simulate(3);
  EXPECT_NEAR(held.transform().Position().y, 0.5f, 0.05f);
}

// At 100 units a second a step covers 2, more than the floor and the ball together, so tests at
// the ends of steps alone could miss the floor.
TEST_F(PhysicsTest, FastOnesStayInTheBox) {
  Floor();
  RigidBody& ball = Ball({0, 20, 0}, 0.3f);
  ball.continuous = true;
  ball.SetVelocity({0, -100, 0});
  Simulate(2);
  EXPECT_GT(ball.transform().Position().y, 0);
}

// With mass 2 and one step of 0.02, a push of 6 gives 0.06 as force, 0.12 as acceleration, 3 as
// impulse and 6 as velocity change. A second step must add nothing.
TEST_F(PhysicsTest, ForcesByTheirMode) {
  const struct {
    ForceMode mode;
    float speed;
  } cases[] = {{ForceMode::Force, 6 * 0.02f / 2},
               {ForceMode::Acceleration, 6 * 0.02f},
               {ForceMode::Impulse, 3},
               {ForceMode::VelocityChange, 6}};
  for (const auto& [mode, speed] : cases) {
    RigidBody& ball = Ball({0, 100, 0});
    ball.useGravity = false;
    ball.angularDrag = 0;
    ball.mass = 2;
    ball.AddForce({6, 0, 0}, mode);
    Simulate(0.02f);
    EXPECT_NEAR(ball.Velocity().x, speed, 0.001f) << static_cast<int>(mode);
    Simulate(0.02f);
    EXPECT_NEAR(ball.Velocity().x, speed, 0.001f) << static_cast<int>(mode);
    // The next ball starts at the same place and must not bump into this one.
    ball.Owner().SetActive(false);
  }
}

TEST_F(PhysicsTest, AChainHoldsTogetherAndRepeats) {
  std::vector<Vec3> first;
  for (int round = 0; round < 2; ++round) {
    GameObject& floor = Floor().Owner();
    const auto chain = Chain(8, {0.3f, 4, 1});
    chain.back()->AddForce({4, 0, 2}, ForceMode::Impulse);
    std::vector<Vec3> places;
    // Each Simulate(0.05f) rounds up to three steps, so the chain gets 3.6 seconds to land.
    for (int i = 0; i < 60; ++i) {
      Simulate(0.05f);
      for (std::size_t at = 1; at < chain.size(); ++at) {
        const float gap = glm::distance(chain[at]->transform().Position(), chain[at - 1]->transform().Position());
        ASSERT_NEAR(gap, 0.5f, 0.15f) << i;
      }
    }
    for (RigidBody* one : chain) {
      places.push_back(one->transform().Position());
      EXPECT_NEAR(places.back().y, 0.25f, 0.1f);
      one->Owner().Destroy();
    }
    floor.Destroy();
    Simulate(0.02f);
    if (round == 0) first = places;
    // Compared exactly, since another order of bodies or joints could show in the last digits. The
    // first round compares with itself.
    EXPECT_EQ(places, first);
  }
}

TEST_F(PhysicsTest, RaysAndBoxesFindColliders) {
  auto& box = Add("box", {5, 0, 0}).Add<BoxCollider>();
  box.trigger = true;
  auto& ball = Add("ball", {2, 0, 0}).Add<SphereCollider>();
  auto& capsule = Add("capsule", {8, 1, 0}).Add<CapsuleCollider>();
  capsule.height = 4;
  RayHit hits[8];
  ASSERT_EQ(Physics::Raycast(Vec3(0), kRight * 3.0f, 100, hits), 3);
  EXPECT_EQ(hits[0].collider, &ball);
  EXPECT_NEAR(hits[0].distance, 1.5f, 0.01f);
  EXPECT_NEAR(hits[1].point.x, 4.5f, 0.01f);
  EXPECT_EQ(hits[2].collider, &capsule);
  EXPECT_EQ(Physics::Raycast(Vec3(0), kRight, 100, std::span(hits, 2)), 2);
  EXPECT_EQ(Physics::Raycast(Vec3(0), kRight, 4, hits), 1);

  ball.transform().SetPosition({5, 0.8f, 0});
  ball.transform().SetLocalScale(Vec3(0.5f));
  Collider* found[8];
  EXPECT_EQ(Physics::OverlapBox({5, 0, 0}, Vec3(0.5f), kNoRotation, found), 1);
  EXPECT_EQ(found[0], &box);
  // The ball's lowest point is 0.8 - 0.25 = 0.55: above the upright box, which ends at 0.5, but
  // below its corner at 0.71 once it is turned by 45 degrees.
  EXPECT_EQ(Physics::OverlapBox({5, 0, 0}, Vec3(0.5f), AngleAxis(45, kForward), found), 2);
  box.SetEnabled(false);
  EXPECT_EQ(Physics::OverlapBox({5, 0, 0}, Vec3(0.5f), AngleAxis(45, kForward), found), 1);
  EXPECT_EQ(found[0], &ball);

  box.SetEnabled(true);
  ball.SetEnabled(false);
  for (const auto& [x, isFound] : {std::pair(3.98f, 0), {4.02f, 1}})  // the box begins half a unit further
    EXPECT_EQ(Physics::OverlapBox({x, 0, 0}, Vec3(0.5f), kNoRotation, found), isFound) << x;
  EXPECT_EQ(Physics::OverlapBox({7, 1, 0}, Vec3(0.48f), kNoRotation, found), 0) << "the capsule is as far away";
}

TEST_F(PhysicsTest, TellsWhoMeets) {
  auto& gate = Add("gate", {0, 3, 0}).Add<BoxCollider>();
  gate.trigger = true;
  BoxCollider& floor = Floor();
  RigidBody& ball = Ball({0, 5, 0});
  std::string heard;
  const auto listen = [&heard](Collider& collider, std::string name) {
    collider.contact.Add([&heard, name](const Contact& contact) {
      const std::string told =
          name + (contact.trigger ? "'" : "") + std::to_string(static_cast<int>(contact.phase)) + " ";
      // Stay is told in each step, so repeats of the last entry are dropped.
      if (!heard.ends_with(told)) heard += told;
    });
  };
  listen(gate, "gate");
  listen(floor, "floor");
  // Switches the ball off at its first touch, hence neither stay nor exit from the floor.
  floor.contact.Add([&](const Contact& contact) { contact.other.Owner().SetActive(false); });
  Simulate(2);
  EXPECT_EQ(heard, "gate'0 gate'1 gate'2 floor0 ");
  EXPECT_FALSE(ball.Owner().ActiveSelf());
}

TEST_F(PhysicsTest, BoundsFollowTheTransform) {
  GameObject& object = Add("bar", {1, 2, 3});
  object.transform.SetLocalRotation(AngleAxis(90, kForward));
  object.transform.SetLocalScale({2, 1, 1});
  auto& box = object.Add<BoxCollider>();
  box.size = {3, 1, 1};
  box.center = {1, 0, 0};
  const Bounds bounds = box.WorldBounds();
  // Scale comes before rotation: the offset of 1 becomes 2 and then points up, which leads from
  // (1, 2, 3) to (1, 4, 3). The length 3 * 2 = 6 stands along y.
  EXPECT_NEAR(glm::distance(bounds.Center(), Vec3(1, 4, 3)), 0, 1e-4f);
  EXPECT_NEAR(glm::distance(bounds.Size(), Vec3(1, 6, 1)), 0, 1e-4f);
}

}  // namespace
