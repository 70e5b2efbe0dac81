#pragma once
#include "engine/Signal.h"
#include "engine/ui/Events.h"
#include "engine/ui/RectTransform.h"

namespace Vesko {

// Nothing of what lies below is drawn or touched outside this object's rectangle.
class Clip : public BehaviourOf<Clip> {
 public:
  void OnAdded() override;
};
VES_BEHAVIOUR(Clip)

enum class ScrollMovement { Elastic, Clamped };
VES_ENUM(ScrollMovement, Elastic, Clamped)

// Moves `content` under a window, `viewport` (without one, its own rectangle).
class ScrollView : public BehaviourOf<ScrollView>, public DragHandler {
 public:
  Ref<RectTransform> content, viewport;
  bool horizontal = false, vertical = true;
  ScrollMovement movement = ScrollMovement::Elastic;
  bool inertia = true;
  float elasticity = 0.1f;          // seconds to come back from beyond an end
  float decelerationRate = 0.135f;  // part of the velocity that is left after a second

  Vec2 velocity{0};  // of the content, canvas units each second
  Signal<> dragBegan, dragEnded;

  // 0 shows the left or bottom end, 1 the right or top end. Setting it keeps the velocity.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2);
  void SetNormalizedPosition(int axis, float);
  bool IsDragging() const { return dragging; }
  void Stop();
  RectTransform& Viewport() const;

  void OnAdded() override;
  void LateUpdate() override;
  void OnDisable() override;
  void OnDragReady(const Pointer&) override;
  void OnDragBegin(const Pointer&) override;
  void OnDrag(const Pointer&) override;
  void OnDragEnd(const Pointer&) override;

 private:
  Vec2 overshoot(Vec2 move) const;  // how far the content would be beyond its ends, to be taken back
  bool dragging = false;
  int finger = 0;
  Vec2 grabbedAt{0}, contentAtGrab{0}, lastPosition{0};
};
VES_BEHAVIOUR(ScrollView, content, viewport, horizontal, vertical, movement, inertia, elasticity, decelerationRate)

}  // namespace Vesko
