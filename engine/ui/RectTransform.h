#pragma once
#include <array>
#include <optional>

#include "engine/Behaviour.h"
#include "engine/Math.h"

namespace Vesko {

class Camera;
class Canvas;
class CanvasGroup;
class Clip;
class GameObject;
class Graphic;
class LayoutElement;
class LayoutGroup;
class SizeFitter;

struct Rect {
  Vec2 min{0}, max{0};
  Vec2 Size() const { return max - min; }
  Vec2 Center() const { return (min + max) * 0.5f; }
  bool Contains(Vec2 p) const { return p.x >= min.x && p.y >= min.y && p.x < max.x && p.y < max.y; }
};

// The rectangle of a UI object. Its anchors are fractions of the parent's rectangle: (0,0) its lower left, (1,1) its
// upper right corner. The size is that of the anchored area plus `SizeDelta`; the pivot, a fraction of the own
// rectangle, is where the object's Transform stands. Every UI behaviour brings one along.
//
// In node trees the word "rect" says it shortly; what is left out stays as it was:
//   "rect": "fill"                                                        covers the parent
//   "rect": {"at": "top right", "size": [96, 96], "move": [-24, -24]}     that corner on the parent's corner
//   "rect": {"at": "bottom wide", "size": [0, 180]}                       a bar along an edge; "tall" likewise
//   "rect": {"at": "fill", "margin": 24}                                  or [left, bottom, right, top]
class RectTransform : public BehaviourOf<RectTransform> {
 public:
  Vec2 AnchorMin() const { return anchorMin; }
  Vec2 AnchorMax() const { return anchorMax; }
  Vec2 Pivot() const { return pivot; }
  Vec2 SizeDelta() const { return sizeDelta; }
  Vec2 AnchoredPosition() const { return anchoredPosition; }  // from the anchors' point to the pivot
  void SetAnchors(Vec2 min, Vec2 max);
  void SetPivot(Vec2);
  void SetSizeDelta(Vec2);
  void SetAnchoredPosition(Vec2);

  Vec2 Size() const { return size; }
  void SetSize(Vec2 wanted) { SetSizeDelta(sizeDelta + wanted - size); }  // whatever the anchors are
  void SetSizeAlong(int axis, float length);
  Rect LocalRect() const { return {-pivot * size, (Vec2(1) - pivot) * size}; }  // around the pivot
  std::array<Vec3, 4> WorldCorners() const;  // bottom left, top left, top right, bottom right

  // Where a screen point lies on this rectangle's plane, in or outside the rectangle; none when the ray misses the
  // plane. `camera` is the canvas's `EventCamera()`: none for an overlay, where world points are screen points.
  std::optional<Vec2> ScreenToLocal(Vec2 screenPoint, const Camera*) const;
  std::optional<Vec3> ScreenToWorld(Vec2 screenPoint, const Camera*) const;

  // Works size and place out again; needed only after a described field was written without its setter, as animations
  // do. The layout of every frame does it too.
  void Refresh();

  // Transform calls these: after its local position was set, and after it got another parent.
  void OnMoved(Vec2 by) { anchoredPosition += by; }
  void OnParentChanged(bool keptWorldPlace);

  void OnAdded() override;
  void OnRemoved() override;
  void OnCopied(const Behaviour&, const TreeCopy&) override { Refresh(); }
  void Awake() override { Refresh(); }

  // What else lies on this object, entered by those behaviours themselves: every frame asks for it.
  struct Parts {
    Graphic* firstGraphic = nullptr;  // the others follow it in their order
    Canvas* canvas = nullptr;
    CanvasGroup* group = nullptr;
    Clip* clip = nullptr;
    LayoutGroup* layout = nullptr;
    LayoutElement* element = nullptr;
    SizeFitter* fitter = nullptr;
  } parts;

  // The described fields.
  Vec2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f}, anchoredPosition{0}, sizeDelta{100};

 private:
  const RectTransform* parentRect() const;
  Vec2 anchorPoint() const;  // in the parent's local space: where an anchored position of zero puts the pivot
  void place();
  void refreshChildren();

  Vec2 size{100};
};
VES_FIELDS(RectTransform, anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta)

// The object's rectangle; an object without one gets it.
RectTransform& RectOf(GameObject&);

// Base of the behaviours that enter themselves into `RectTransform::parts`.
template <class T, T* RectTransform::Parts::* slot>
class RectPart : public BehaviourOf<T> {
 public:
  RectTransform& rect() const { return RectOf(this->Owner()); }

  void OnAdded() override { rect().parts.*slot = static_cast<T*>(this); }
  void OnRemoved() override {
    if (rect().parts.*slot == this) rect().parts.*slot = nullptr;
  }
};

}  // namespace Vesko
