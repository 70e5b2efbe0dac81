#pragma once
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"

namespace Vesko {

class UiPainter;

// Something that is drawn in its rectangle. Its fields may be changed at any time: the next frame shows them. Several
// on one object are drawn in their order.
class Graphic : public BehaviourOf<Graphic> {
 public:
  Color color;              // multiplies what is drawn
  bool touchTarget = true;  // stops touches; they go to the nearest behaviour here or above that takes them

  virtual void Draw(UiPainter&) = 0;
  virtual LayoutSize SizeAlong(int /*axis*/) const { return {}; }  // that it would like to have in a layout
  virtual bool CatchesPoint(Vec2 local) const { return rect().LocalRect().Contains(local); }
  virtual float SinkDepth() const { return 0; }  // how far it has let down everything that lies on it

  RectTransform& rect() const { return RectOf(Owner()); }
  Graphic* Next() const { return next; }

  void OnAdded() override;
  void OnRemoved() override;

 private:
  Graphic* next = nullptr;
};
VES_BEHAVIOUR(Graphic, color, touchTarget)

}  // namespace Vesko
