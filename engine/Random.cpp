/*
 * Turns a seed into a repeatable sequence and shapes it into ranges and points. Results are drawn
 * from one state that moves on with each draw, so the number and order of calls decide what comes
 * next.
 */
#include "engine/Random.h"

#include "engine/ProcessState.h"

namespace Vesko {

void RandomGenerator::Seed(int seed) {
  // Successive values of a multiplicative sequence: never all zero.
  std::uint32_t x = static_cast<std::uint32_t>(seed);
  for (std::int32_t* s : {&state.s0, &state.s1, &state.s2, &state.s3}) {
    *s = static_cast<std::int32_t>(x);
    x = x * 1812433253u + 1;
  }
}

std::uint32_t RandomGenerator::Next() {  // xorshift with 128 bits of state
  const auto s0 = static_cast<std::uint32_t>(state.s0), s3 = static_cast<std::uint32_t>(state.s3);
  std::uint32_t t = s0 ^ (s0 << 11);
  t ^= t >> 8;
  state.s0 = state.s1;
  state.s1 = state.s2;
  state.s2 = state.s3;
  const std::uint32_t next = s3 ^ (s3 >> 19) ^ t;
  state.s3 = static_cast<std::int32_t>(next);
  return next;
}

int RandomGenerator::Range(int from, int to) {
  if (to <= from) return from;
  // In 64 bits, as the whole int range spans 4294967295.
  const auto span = static_cast<std::uint64_t>(static_cast<std::int64_t>(to) - from);
  return static_cast<int>(from + static_cast<std::int64_t>(Next() % span));
}

float RandomGenerator::Range(float from, float to) {
  // 23 bits fit a float exactly, and the largest, 8388607, gives 1.
  const float u = static_cast<float>(Next() & 0x7FFFFF) / 0x7FFFFF;
  return from + (to - from) * u;
}

Vec2 RandomGenerator::InsideUnitCircle() {
  // The root evens out the area: radii below 0.5 come up a quarter of the time.
  const float angle = Range(0.0f, 2 * kPi), radius = std::sqrt(Value());
  return {radius * std::cos(angle), radius * std::sin(angle)};
}

Vec3 RandomGenerator::OnUnitSphere() {
  const float angle = Range(0.0f, 2 * kPi), y = Range(-1.0f, 1.0f), radius = std::sqrt(1 - y * y);
  return {radius * std::cos(angle), y, radius * std::sin(angle)};
}

RandomGenerator& SharedRandom() {
  // Gives the seed 1 to the default constructor, with which ProcessState renews it.
  struct Shared : RandomGenerator {
    Shared() : RandomGenerator(1) {}
  };
  static ProcessState<Shared> shared;
  return *shared;
}

}  // namespace Vesko
