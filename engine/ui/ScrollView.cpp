/*
 * Scrolls a content rectangle inside a viewport, by drag and by its own momentum. A drag puts the
 * content where the finger asks and lets the end hold it back. LateUpdate measures the speed from
 * the way the corner has gone since `lastCorner`, and once the finger is gone it glides, springs
 * back or stops at the end. Distances are taken in the viewport's space, and gap() says what is
 * out of range: moving by its negative brings the content to its end.
 */
#include "engine/ui/ScrollView.h"

#include "engine/GameObject.h"
#include "engine/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

namespace Vesko {

VES_BEHAVIOURS(ScrollView)

namespace {

constexpr float kStandstill = 1;  // units a second

// Pulled beyond its end the content follows ever less, and never further than the viewport is long.
float rubberBand(float beyond, float viewLength) {
  const float pulled = std::abs(beyond) * 0.55f;
  // Near an end about 0.55 of the pull gets through, then less and less: 100 beyond in a viewport
  // of 1000 gives 55 * 1000 / 1055, about 52.
  return std::copysign(pulled * viewLength / (pulled + std::max(viewLength, 1.f)), beyond);
}

}  // namespace

RectTransform& ScrollView::Viewport() const {
  return viewport ? *viewport : *transform().rect;
}

Rect ScrollView::contentArea() const {
  const Transform& view = Viewport().transform();
  const auto inView = [&](Vec2 point) {
    return Vec2(view.InverseTransformPoint(content->transform().TransformPoint(Vec3(point, 0))));
  };
  const Rect area = content->LocalRect();
  return {inView(area.min), inView(area.max)};
}

float ScrollView::gap(int axis) const {
  const Rect view = Viewport().LocalRect(), area = contentArea();
  const bool fits = area.Size()[axis] <= view.Size()[axis];
  // A short list rests at the top or the left.
  if (fits) return axis == kVertical ? area.max.y - view.max.y : area.min.x - view.min.x;
  if (area.min[axis] > view.min[axis]) return area.min[axis] - view.min[axis];
  if (area.max[axis] < view.max[axis]) return area.max[axis] - view.max[axis];
  return 0;
}

void ScrollView::moveContent(int axis, float by) {
  if (by == 0) return;
  Vec2 position = content->AnchoredPosition();
  position[axis] += by;
  content->SetAnchoredPosition(position);
}

Vec2 ScrollView::NormalizedPosition() const {
  if (!content) return Vec2(0);
  const Rect view = Viewport().LocalRect(), area = contentArea();
  const Vec2 hidden = area.Size() - view.Size();
  Vec2 position;
  for (int axis : {kHorizontal, kVertical}) {
    const float before = view.min[axis] - area.min[axis];
    // With the view at 0..100 and the content at -50..250, 50 of the 200 hidden units lie before
    // the view: 0.25. With next to nothing hidden there is no division.
    position[axis] = hidden[axis] > 0.01f ? before / hidden[axis] : before > 0 ? 1.f : 0.f;
  }
  return position;
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
  SetNormalizedPosition(kHorizontal, position.x);
  SetNormalizedPosition(kVertical, position.y);
}

void ScrollView::SetNormalizedPosition(int axis, float position) {
  if (!content) return;
  UpdateLayout(Viewport());  // the content may have got new rows in this frame
  const Rect view = Viewport().LocalRect(), area = contentArea();
  const float hidden = area.Size()[axis] - view.Size()[axis];
  moveContent(axis, hidden > 0 ? view.min[axis] - position * hidden - area.min[axis] : -gap(axis));
  velocity[axis] = 0;
  // Without this a jump during a drag would be measured as speed.
  lastCorner = contentArea().min;
}

// dragEnded stays silent here, and later moves of that finger are ignored until a drag begins
// anew.
void ScrollView::Stop() {
  velocity = Vec2(0);
  dragging = false;
}

void ScrollView::OnDisable() {
  Stop();
}

void ScrollView::OnDragBegin(const Pointer& pointer) {
  if (!content) return;
  const Canvas* canvas = Owner().GetInParents<Canvas>();
  // From where the finger went down, not where it is now, so the first OnDrag makes up the way
  // between.
  const auto at = Viewport().ScreenToLocal(pointer.pressPosition, canvas ? canvas->EventCamera() : nullptr);
  if (!at) return;
  dragging = true;
  finger = pointer.finger;
  grabbedAt = *at;
  contentAtGrab = lastCorner = contentArea().min;
  dragBegan();
}

void ScrollView::OnDrag(const Pointer& pointer) {
  if (!dragging || !content || pointer.finger != finger) return;
  const Canvas* canvas = Owner().GetInParents<Canvas>();
  const auto at = Viewport().ScreenToLocal(pointer.position, canvas ? canvas->EventCamera() : nullptr);
  if (!at) return;
  for (int axis : {kHorizontal, kVertical}) {
    if (!scrolls(axis)) continue;
    // Counted from the grab, not from the last event, so that the resistance taken off below does
    // not add up.
    moveContent(axis, contentAtGrab[axis] + (*at)[axis] - grabbedAt[axis] - contentArea().min[axis]);
    const float beyond = gap(axis);
    const float allowed = movement == ScrollMovement::Elastic ? rubberBand(beyond, Viewport().Size()[axis]) : 0;
    moveContent(axis, allowed - beyond);
  }
}

void ScrollView::OnDragEnd(const Pointer& pointer) {
  if (!dragging || pointer.finger != finger) return;
  dragging = false;
  dragEnded();
}

void ScrollView::LateUpdate() {
  const float seconds = Time::UnscaledDelta();
  if (!content || seconds <= 0) return;
  for (int axis : {kHorizontal, kVertical}) {
    if (!scrolls(axis)) continue;
    float& speed = velocity[axis];
    if (dragging) {
      const float measured = (contentArea().min[axis] - lastCorner[axis]) / seconds;
      // At 60 frames a second this goes a fifth of the way to the measured speed each frame, so a
      // finger that rests before letting go throws little.
      speed = inertia ? Lerp(speed, measured, seconds * 12) : 0;
      continue;
    }
    const float beyond = gap(axis);
    if (beyond != 0 && movement == ScrollMovement::Elastic) {
      // A spring that comes to rest without swinging over.
      const float stiffness = 1 / std::max(elasticity, 0.001f), fade = std::exp(-stiffness * seconds);
      const float pull = (speed + stiffness * beyond) * seconds;
      // The exact course of a critically damped spring, so the frame rate does not change it: with
      // an elasticity of 0.08, content at rest 100 beyond is still about 74 beyond after 0.08 s.
      const float left = (beyond + pull) * fade;
      speed = (speed - stiffness * pull) * fade;
      const bool rests = std::abs(left) < 0.1f && std::abs(speed) < kStandstill;
      if (rests) speed = 0;
      moveContent(axis, (rests ? 0 : left) - beyond);
      continue;
    }
    speed = inertia ? speed * std::pow(decelerationRate, seconds) : 0;
    if (std::abs(speed) < kStandstill) speed = 0;
    moveContent(axis, speed * seconds);
    if (movement == ScrollMovement::Clamped) {
      if (const float end = gap(axis); end != 0) {
        moveContent(axis, -end);
        speed = 0;
      }
    }
  }
  lastCorner = contentArea().min;
}

}  // namespace Vesko
