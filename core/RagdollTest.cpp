/*
 * Switches a doll in for a figure with one arm and checks its pose, then its speed and turn after
 * one fixed step.
 */
#include "core/Ragdoll.h"

#include <gtest/gtest.h>

#include "engine/FrameLoop.h"
#include "engine/Time.h"

using namespace Vesko;

namespace {

TEST(Ragdoll, FallsFromThePoseOfTheAnimatedBody) {
  GameObject& figure = GameObject::Create("figure");
  GameObject& arm = GameObject::Create("arm", &figure.transform);
  GameObject& doll = GameObject::Create("doll", &figure.transform);
  doll.SetActive(false);
  GameObject& dollArm = GameObject::Create("dollArm", &doll.transform);
  RigidBody& body = dollArm.Add<RigidBody>();
  dollArm.Add<SphereCollider>();
  figure.transform.SetPosition({0, 10, 0});
  arm.transform.SetLocalPosition({1, 0, 0});

  RagdollComp ragdoll{doll, {dollArm}, {arm}, {body}, {arm}};
  // The arm is at (0, 10, 0) + (1, 0, 0), so the push strikes one unit above it.
  ragdoll.Activate({1, 11, 0}, {3, 0, 0});
  EXPECT_EQ(doll.transform.Parent(), nullptr);
  EXPECT_EQ(dollArm.transform.Position(), Vec3(1, 10, 0));
  FrameLoop::Step(Time::FixedDelta());
  EXPECT_NEAR(body.Velocity().x, 3, 0.01f);
  EXPECT_LT(dollArm.transform.LocalEuler().z, -1);  // hit above its centre
  figure.Destroy();
  // Detached by the activation, the doll needs a destroy of its own.
  doll.Destroy();
  FrameLoop::Step();
}

}  // namespace
