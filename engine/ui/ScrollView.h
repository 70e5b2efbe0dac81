#pragma once
#include "engine/Signal.h"
#include "engine/ui/Events.h"
#include "engine/ui/RectTransform.h"

namespace Vesko {

enum class ScrollMovement { Elastic, Clamped };
VES_ENUM(ScrollMovement, Elastic, Clamped)

// Moves `content` under the finger, as far as the viewport needs to show all of it. A Clip on the viewport hides the
// rest.
class ScrollView : public BehaviourOf<ScrollView>, public DragHandler {
 public:
  Ref<RectTransform> content;
  Ref<RectTransform> viewport;  // without one, its own rectangle
  bool horizontal = false, vertical = true;
  ScrollMovement movement = ScrollMovement::Elastic;
  bool inertia = true;
  float elasticity = 0.08f;         // seconds; longer comes back more softly from beyond an end
  float decelerationRate = 0.135f;  // the part of the velocity that is left after a second

  Vec2 velocity{0};  // of the content, canvas units each second
  Signal<> dragBegan, dragEnded;

  // 0 shows the left or bottom end, 1 the right or top end. Setting it ends the movement on that axis.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2);
  void SetNormalizedPosition(int axis, float);
  bool IsDragging() const { return dragging; }
  void Stop();
  RectTransform& Viewport() const;

  void OnAdded() override { RectOf(Owner()); }
  void LateUpdate() override;
  void OnDisable() override;
  void OnDragReady(const Pointer&) override { velocity = Vec2(0); }
  void OnDragBegin(const Pointer&) override;
  void OnDrag(const Pointer&) override;
  void OnDragEnd(const Pointer&) override;

 private:
  bool scrolls(int axis) const { return axis == 0 ? horizontal : vertical; }
  Rect contentArea() const;   // in the viewport's space
  float gap(int axis) const;  // how far the content has left its end behind, with its sign
  void moveContent(int axis, float by);

  bool dragging = false;
  int finger = 0;         // that drags; the latest, if there are two
  Vec2 grabbedAt{0};      // the finger in the viewport's space, and
  Vec2 contentAtGrab{0};  // the content's lower left corner then
  Vec2 lastCorner{0};
};
VES_FIELDS(ScrollView, content, viewport, horizontal, vertical, movement, inertia, elasticity, decelerationRate)

}  // namespace Vesko
