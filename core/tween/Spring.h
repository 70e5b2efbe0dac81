#pragma once
#include "engine/Math.h"

namespace Vesko {

// A damped pull towards a target that stays calm at any frame rate. Frequency: swings a second; damping 1 doesn't
// swing.
struct Vector3Spring {
  Vec3 position{0}, velocity{0};

  Vec3 Force(Vec3 target, Vec3 targetVelocity, float frequency, float damping, float seconds) const;
  void Update(Vec3 target, Vec3 targetVelocity, float frequency, float damping, float seconds);
};

struct QuaternionSpring {
  Quat rotation = kNoRotation;
  Vec3 angularVelocity{0};  // degrees a second

  Vec3 Torque(Quat target, Vec3 targetVelocity, float frequency, float damping, float seconds) const;
  void Update(Quat target, Vec3 targetVelocity, float frequency, float damping, float seconds);
};

}  // namespace Vesko
