/*
 * Holds the easing functions and reads authored curves with them. ValueAt finds the two keys
 * around a time, turns the time into progress between them and lets the easing of the later key
 * bend it.
 */
#include "engine/Curve.h"

#include <algorithm>

#include "engine/Math.h"

namespace Vesko {

namespace Easing {

float Linear(float t) {
  return t;
}
float Hold(float t) {
  return t < 1 ? 0.0f : 1.0f;
}
float SmoothStart2(float t) {
  return t * t;
}
float SmoothStart4(float t) {
  return t * t * t * t;
}
float SmoothStart6(float t) {
  return t * t * t * t * t * t;
}
float SmoothStop2(float t) {
  return 1 - (1 - t) * (1 - t);
}
float SmoothStop3(float t) {
  return 1 - (1 - t) * (1 - t) * (1 - t);
}
float SmoothStart2Stop2(float t) {
  const float x = 2 * t;
  // Both halves meet in 0.5 at t = 0.5; t = 0.75 gives 0.875.
  return x < 1 ? 0.5f * x * x : 0.5f * (1 - (2 - x) * (2 - x)) + 0.5f;
}
float BounceOut(float t) {
  // 7.5625 is 2.75 squared, so the first arc reaches 1 at t = 1 / 2.75, just where the second
  // starts from 1.
  const auto arc = [t](float middle, float lowest) { return 7.5625f * (t - middle) * (t - middle) + lowest; };
  if (t < 1 / 2.75f) return arc(0, 0);
  if (t < 2 / 2.75f) return arc(1.5f / 2.75f, 0.75f);
  if (t < 2.5f / 2.75f) return arc(2.25f / 2.75f, 0.9375f);
  return arc(2.625f / 2.75f, 0.984375f);
}
float BackOut(float t) {
  constexpr float kSwing = 1.7f;
  const float left = t - 1;
  // At t = 0 this is 1 - 2.7 + 1.7 = 0; at t = 0.5 it is already 1.0875, past the end.
  return 1 + left * left * ((kSwing + 1) * left + kSwing);
}

}  // namespace Easing

EasingFunction FunctionOf(Ease ease) {
  constexpr EasingFunction kFunctions[] = {
      Easing::Linear,      Easing::Hold,        Easing::SmoothStart2,      Easing::SmoothStart4, Easing::SmoothStart6,
      Easing::SmoothStop2, Easing::SmoothStop3, Easing::SmoothStart2Stop2, Easing::BounceOut,    Easing::BackOut};
  // The table follows the order of Ease: a new value needs its function at the same place.
  return kFunctions[static_cast<std::size_t>(ease)];
}

float ValueAt(const Curve& keys, float time, float withoutKeys) {
  if (keys.empty()) return withoutKeys;
  const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                     [](float wanted, const CurveKey& key) { return wanted < key.time; });
  if (next == keys.begin()) return next->value;
  const CurveKey& from = *(next - 1);
  if (next == keys.end()) return from.value;
  // The divisor can't be zero: the next key lies after the time, the other at or before it. Of
  // several keys with one time, the last counts from that time on.
  const float progress = (time - from.time) / (next->time - from.time);
  return from.value + (next->value - from.value) * FunctionOf(next->ease)(progress);
}

}  // namespace Vesko
