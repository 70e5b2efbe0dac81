#pragma once
#include <cstdint>

#include "engine/Math.h"

namespace Vesko {

// The whole state of a generator: recordings keep it.
struct RandomState {
  std::int32_t s0 = 0, s1 = 0, s2 = 0, s3 = 0;
  bool operator==(const RandomState&) const = default;
};

class RandomGenerator {
 public:
  explicit RandomGenerator(int seed = 0) { Seed(seed); }
  void Seed(int seed);
  int Range(int from, int to);        // `to` is not among the results; `from` when to <= from
  float Range(float from, float to);  // both ends included, also for from > to
  float Value() { return Range(0.0f, 1.0f); }
  Vec2 InsideUnitCircle();
  Vec3 OnUnitSphere();

  RandomState state;

 private:
  std::uint32_t Next();
};

// The one that everything in the game draws from. What needs a sequence of its own seeds a generator of its own.
RandomGenerator& SharedRandom();

namespace Random {
inline int Range(int from, int to) {
  return SharedRandom().Range(from, to);
}
inline float Range(float from, float to) {
  return SharedRandom().Range(from, to);
}
inline float Value() {
  return SharedRandom().Value();
}
inline Vec2 InsideUnitCircle() {
  return SharedRandom().InsideUnitCircle();
}
inline Vec3 OnUnitSphere() {
  return SharedRandom().OnUnitSphere();
}
}  // namespace Random

}  // namespace Vesko
