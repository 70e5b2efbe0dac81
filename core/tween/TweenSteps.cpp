// The kinds of steps. Each takes its start from the state that the steps before it lead to.
#include <vector>

#include "core/PathMath.h"
#include "core/tween/Tween.h"
#include "engine/Random.h"

namespace Vesko {

namespace {

// The ends are copied into the step, as the setup state has moved on by the time it plays.
TweenStep moving(Vec3 from, Vec3 to, EasingFunction ease) {
  return [=](TweenState& state, float t) { state.pos = Lerp(from, to, ease(t)); };
}

TweenStep scaling(Vec3 from, Vec3 to, EasingFunction ease) {
  return [=](TweenState& state, float t) { state.scale = Lerp(from, to, ease(t)); };
}

TweenStep jumping(Vec3 from, Vec3 to, Vec3 height) {
  return [=](TweenState& state, float t) {
    // Runs from 1 through 0 to -1, so its square makes a parabola: no height at the ends, all of
    // it at t = 0.5, three quarters at 0.25.
    const float fromTop = 1 - 2 * t;
    state.pos = Lerp(from, to, t) + height * (1 - fromTop * fromTop);
  };
}

// Middle, one side, the other side, middle: as 0.5, 0, 1, 0.5.
float swingAt(float t, int swings) {
  // As swings is whole, t = 1 gives part 0 and with it 0.5, the middle. With 2 swings, t = 0.625
  // gives phase 1.25 and part 0.25, so 0, the one side.
  const float phase = t * static_cast<float>(swings), part = phase - std::floor(phase);
  if (part <= 0.25f) return 0.5f - 2 * part;
  if (part >= 0.75f) return 1 - 2 * (part - 0.75f);
  return 2 * (part - 0.25f);
}

Vec3 sample(const std::vector<Vec3>& points, float t) {
  // Five points and t = 0.6 give 2.4: four tenths of the way from points[2] to points[3]. At t = 1
  // both indices are the last one. Needs at least one point and a t within 0..1.
  const float at = static_cast<float>(points.size() - 1) * t;
  const auto before = static_cast<std::size_t>(std::floor(at)), after = static_cast<std::size_t>(std::ceil(at));
  return Lerp(points[before], points[after], at - static_cast<float>(before));
}

}  // namespace

TweenRunner& TweenRunner::Move(float seconds, Vec3 way, EasingFunction ease) {
  return MoveTo(seconds, SetupState().pos + way, ease);
}

TweenRunner& TweenRunner::MoveTo(float seconds, Vec3 position, EasingFunction ease) {
  return Add(seconds, moving(SetupState().pos, position, ease));
}

TweenRunner& TweenRunner::SetPosition(Vec3 position) {
  // Takes no time, but goes through Add all the same, so that the next step starts from here.
  return Add(0, [=](TweenState& state, float) { state.pos = position; });
}

TweenRunner& TweenRunner::BezierMoveTo(float seconds, Vec3 control1, Vec3 control2, Vec3 position,
                                       EasingFunction ease) {
  // `from` is read when the lambda is made, before Add moves the setup state to this step's end.
  return Add(seconds, [=, from = SetupState().pos](TweenState& state, float t) {
    state.pos = BezierMath::GetPoint4(from, control1, control2, position, ease(t));
  });
}

TweenRunner& TweenRunner::Jump(float seconds, Vec3 height) {
  return JumpTo(seconds, SetupState().pos, height);
}

TweenRunner& TweenRunner::JumpTo(float seconds, Vec3 position, Vec3 height) {
  return Add(seconds, jumping(SetupState().pos, position, height));
}

TweenRunner& TweenRunner::RotateTo(float seconds, Quat rotation, EasingFunction ease) {
  return Add(seconds, [=, from = SetupState().rot](TweenState& state, float t) {
    state.rot = glm::slerp(from, rotation, ease(t));  // not clamped: an easing may swing past the end
  });
}

TweenRunner& TweenRunner::SetRotation(Quat rotation) {
  return Add(0, [=](TweenState& state, float) { state.rot = rotation; });
}

TweenRunner& TweenRunner::Scale(float seconds, Vec3 factor, EasingFunction ease) {
  // Times the scale that the steps before lead to, unlike ScaleToRelative: after a start at 2 and
  // a Scale by 2, a Scale by 0.5 ends at 2, a ScaleToRelative by 0.5 at 1.
  return ScaleTo(seconds, SetupState().scale * factor, ease);
}

TweenRunner& TweenRunner::ScaleTo(float seconds, Vec3 scale, EasingFunction ease) {
  return Add(seconds, scaling(SetupState().scale, scale, ease));
}

TweenRunner& TweenRunner::SetScale(Vec3 scale) {
  return Add(0, [=](TweenState& state, float) { state.scale = scale; });
}

TweenRunner& TweenRunner::ScaleToRelative(float seconds, Vec3 factor, EasingFunction ease) {
  return ScaleTo(seconds, StartState().scale * factor, ease);
}

TweenRunner& TweenRunner::SetScaleRelative(Vec3 factor) {
  return SetScale(StartState().scale * factor);
}

TweenRunner& TweenRunner::ShakePos(float seconds, float minDistance, float maxDistance, int frozen, int samples) {
  const Vec3 middle = SetupState().pos;
  std::vector<Vec3> points(static_cast<std::size_t>(samples), middle);
  // The first and last point stay in the middle, so the shake begins and ends there. Five samples
  // leave three that stray; with fewer than three, nothing shakes.
  for (std::size_t i = 1; i + 1 < points.size(); ++i) {
    const Vec3 direction = Random::OnUnitSphere();
    Vec3 offset = direction * Random::Range(minDistance, maxDistance);
    // Shifting the X flag gives 1, 2, 4 for the three axes. Zeroed after the distance is drawn, so
    // a frozen axis can bring a point closer than minDistance.
    for (int axis = 0; axis < 3; ++axis)
      if (frozen & (FreezePositionX << axis)) offset[axis] = 0;
    points[i] += offset;
  }
  // The points are drawn once, when the step is added; playing it only reads them.
  return Add(seconds, [points = std::move(points)](TweenState& state, float t) { state.pos = sample(points, t); });
}

TweenRunner& TweenRunner::ShakeScale(float seconds, Vec3 amount, int shakes) {
  const Vec3 from = SetupState().scale;
  return Add(seconds, [=](TweenState& state, float t) {
    // 0 at both ends, with one peak per shake: for 3 shakes the first comes at t = 1/6, where five
    // sixths of the amount are left.
    const float pulse = Clamp01((std::sin((2 * t * static_cast<float>(shakes) + 1.5f) * kPi) + 1) / 2);
    state.scale = Lerp(from, from + amount * (1 - Clamp01(t)), pulse);
  });
}

TweenRunner& TweenRunner::Swing(float seconds, Quat amount, int swings) {
  return Add(seconds, [=, middle = SetupState().rot](TweenState& state, float t) {
    // Fades from the full amount at t = 0 to no rotation at t = 1, where both sides of the swing
    // meet in the middle.
    const Quat side = Slerp(amount, kNoRotation, Easing::SmoothStop2(t));
    state.rot = Slerp(glm::inverse(side) * middle, side * middle, swingAt(t, swings));
  });
}

}  // namespace Vesko
