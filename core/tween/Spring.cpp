/*
 * Computes the pull of damped springs and moves their state on by one frame, for positions and for
 * rotations. Both kinds get their two factors from the same helper, which weakens them as the
 * frame gets longer. An update takes the force from the old state first, then moves with the old
 * velocity, and changes the velocity last.
 */
#include "core/tween/Spring.h"

#include <limits>

namespace Vesko {

namespace {

// Implicit steps: a stiff spring stays calm when a frame takes long.
struct Pull {
  float towards, against;  // factors of the distance and of the difference in velocity
  Pull(float frequency, float damping, float seconds) {
    const float stiffness = 36 * frequency * frequency * 0.25f, friction = 4.5f * frequency * damping;
    // At most 1. Frequency 2, damping 0.5 and 0.1 seconds give stiffness 36 and friction 4.5, so 1
    // / (1 + 0.45 + 0.36), about 0.55.
    const float calm = 1 / (1 + friction * seconds + stiffness * seconds * seconds);
    towards = stiffness * calm;
    against = (friction + stiffness * seconds) * calm;
  }
};

}  // namespace

Vec3 Vector3Spring::Force(Vec3 target, Vec3 targetVelocity, float frequency, float damping, float seconds) const {
  const Pull pull(frequency, damping, seconds);
  return (target - position) * pull.towards + (targetVelocity - velocity) * pull.against;
}

void Vector3Spring::Update(Vec3 target, Vec3 targetVelocity, float frequency, float damping, float seconds) {
  const Vec3 force = Force(target, targetVelocity, frequency, damping, seconds);
  position += velocity * seconds;
  velocity += force * seconds;
}

Vec3 QuaternionSpring::Torque(Quat target, Vec3 targetVelocity, float frequency, float damping, float seconds) const {
  const Pull pull(frequency, damping, seconds);
  const Quat turn = target * glm::inverse(rotation);
  // A quaternion and its negative are the same rotation; with a negative w the vector part points
  // the long way round, so its sign is turned.
  const float shortWay = turn.w < 0 ? -1.0f : 1.0f;
  return Vec3(turn.x, turn.y, turn.z) * (2 * shortWay * pull.towards) +
         (targetVelocity - angularVelocity) * pull.against;
}

void QuaternionSpring::Update(Quat target, Vec3 targetVelocity, float frequency, float damping, float seconds) {
  const Vec3 torque = Torque(target, targetVelocity, frequency, damping, seconds);
  const Quat turned = FromEuler(angularVelocity * seconds) * rotation;
  const float length = glm::length(turned);
  // Normalized in every step, or rounding errors would add up; a length near zero can't be divided
  // by.
  rotation = length < std::numeric_limits<float>::epsilon() ? kNoRotation : turned / length;
  angularVelocity += torque * seconds;
}

}  // namespace Vesko
