#pragma once
#include <vector>

#include "engine/graphics/FlatRenderer.h"

namespace Vesko {

// A ribbon along the way that the object has come.
class TrailRenderer : public BehaviourOf<TrailRenderer, FlatRenderer> {
 public:
  float seconds = 0.5f;  // until a point of the way is forgotten
  float width = 0.2f, endWidth = 0;
  Color endColor{1, 1, 1, 0};
  float step = 0.05f;  // between two points of the way

  void Clear() { way.clear(); }

  void Draw(Batch2D&, const Camera&) const override;
  void LateUpdate() override;
  void OnDisable() override;

 private:
  struct Point {
    Vec3 position;
    float age;
  };
  std::vector<Point> way;  // the oldest first
};
VES_FIELDS_FROM(TrailRenderer, FlatRenderer, seconds, width, endWidth, endColor, step)

}  // namespace Vesko
