#pragma once
#include "engine/ui/Image.h"

namespace Vesko {

// A plain colour over its rectangle with holes in it, to draw the eye to what lies below them.
class Tint : public BehaviourOf<Tint, Image> {
 public:
  Ref<RectTransform> holes;  // its active children are the holes, as large as their rectangles
  float holeRadius = 48;     // of their corners; a large one makes them round

  void Draw(Batch2D&, Color ink) override;
};
VES_FIELDS_FROM(Tint, Image, holes, holeRadius)

}  // namespace Vesko
