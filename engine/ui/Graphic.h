#pragma once
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"

namespace Vesko {

class Batch2D;
struct DrawnGraphic;

// Something that is drawn in its rectangle. Its fields may be changed at any time: the next frame shows them. Several
// on one object are drawn in their order.
class Graphic : public BehaviourOf<Graphic> {
 public:
  Color color;              // multiplies what is drawn
  bool touchTarget = true;  // stops touches; they go to the nearest behaviour here or above that takes them

  // In its own space. `ink`: the dark colour that outlines what is white here, from the felt below.
  virtual void Draw(Batch2D&, Color ink) = 0;
  virtual LayoutSize SizeAlong(int /*axis*/) const { return {}; }  // that it would like to have in a layout
  // Whether a touch there meets it. A small button also catches what falls beside it.
  bool CatchesPoint(Vec2 local) const;
  virtual void Carry(DrawnGraphic& /*onIt*/) const {}  // felt sinks with what lies on it, and gives it its ink

  RectTransform& rect() const { return RectOf(Owner()); }
  Graphic* Next() const { return next; }

  void OnAdded() override;
  void OnRemoved() override;

 private:
  Graphic* next = nullptr;
};
VES_FIELDS(Graphic, color, touchTarget)

}  // namespace Vesko
