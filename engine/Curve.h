#pragma once
#include <cstdint>
#include <vector>

#include "engine/Fields.h"

namespace Vesko {

// What makes a movement feel alive: each takes the progress of a step (0..1) and gives the progress to show.
// None clamps, so BackOut overshoots its end as it should.
using EasingFunction = float (*)(float);

namespace Easing {
float Linear(float t);
float Hold(float t);  // nothing until the very end
float SmoothStart2(float t);
float SmoothStart4(float t);
float SmoothStart6(float t);
float SmoothStop2(float t);
float SmoothStop3(float t);
float SmoothStart2Stop2(float t);
float BounceOut(float t);
float BackOut(float t);  // swings past its end and comes back: popups
}  // namespace Easing

// The same by name, for authored data.
enum class Ease : std::uint8_t {
  Linear,
  Hold,
  SmoothStart2,
  SmoothStart4,
  SmoothStart6,
  SmoothStop2,
  SmoothStop3,
  SmoothStart2Stop2,
  BounceOut,
  BackOut
};
VES_ENUM(Ease, Linear, Hold, SmoothStart2, SmoothStart4, SmoothStart6, SmoothStop2, SmoothStop3, SmoothStart2Stop2,
         BounceOut, BackOut)
EasingFunction FunctionOf(Ease);

// An authored profile over time. Before its first key and after its last it keeps their values.
struct CurveKey {
  float time = 0, value = 0;
  Ease ease = Ease::Linear;  // how it gets here from the key before
};
VES_FIELDS(CurveKey, time, value, ease)

using Curve = std::vector<CurveKey>;  // by rising time; authored as [[time, value, easing], ...]
float ValueAt(const Curve&, float time, float withoutKeys = 1);

}  // namespace Vesko
