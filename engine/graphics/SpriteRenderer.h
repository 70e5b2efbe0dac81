#pragma once
#include <string>

#include "engine/graphics/FlatRenderer.h"

namespace Vesko {

// A sprite on the object's x and y axes, seen from where its forward begins. Turned by 90 degrees about x it lies on
// the floor.
class SpriteRenderer : public BehaviourOf<SpriteRenderer, FlatRenderer> {
 public:
  std::string sprite;
  float height = 1;

  void Draw(Batch2D&, const Camera&) const override;
};
VES_FIELDS_FROM(SpriteRenderer, FlatRenderer, sprite, height)

}  // namespace Vesko
