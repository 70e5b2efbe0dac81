/*
 * Checks the conventions of Math.h with known turns, awkward directions and a round trip through
 * Euler angles.
 */
#include "engine/Math.h"

#include <gtest/gtest.h>

using namespace Vesko;

namespace {

void ExpectNear(Vec3 a, Vec3 b) {
  EXPECT_LT(glm::length(a - b), 1e-4f) << a.x << " " << a.y << " " << a.z;
}

TEST(Math, RotationsTurnTheWayTheBoardExpects) {
  ExpectNear(AngleAxis(90, kForward) * kRight, kUp);
  ExpectNear(LookRotation(kRight) * kForward, kRight);
  ExpectNear(LookRotation(kRight) * kUp, kUp);
  ExpectNear(LookRotation({1, 2, 3}, {0, 0, 1}) * kForward, Normalized(Vec3(1, 2, 3)));
}

TEST(Math, LookRotationIsFiniteForEveryDirection) {
  for (Vec3 forward : {Vec3(0), -kUp, kUp, kForward, -kForward, kRight, Vec3(1e-7f, 0, 0)})
    for (Vec3 up : {Vec3(0), kUp, -kUp, kForward, kRight}) {
      const Quat q = LookRotation(forward, up);
      EXPECT_NEAR(glm::length(q), 1, 1e-4f);
      // A direction of 1e-7 counts as zero and gives no rotation, so it isn't asked where it
      // looks.
      if (Normalized(forward) != Vec3(0)) ExpectNear(q * kForward, forward);
    }
}

TEST(Math, EulerAnglesReadBackAsTheSameRotation) {
  for (Vec3 degrees : {Vec3(10, 20, 30), Vec3(90, 40, 0), Vec3(-90, 40, 20), Vec3(64, 0, 180), Vec3(0, 270, 5)}) {
    const Quat q = FromEuler(degrees);
    // Compares rotations, not angles, as ToEuler folds z into y at x = ±90. AngleBetween gives 0
    // or at least about 0.16, so this asks for 0.
    EXPECT_LT(AngleBetween(q, FromEuler(ToEuler(q))), 0.1f) << degrees.x << " " << degrees.y << " " << degrees.z;
  }
}

}  // namespace
