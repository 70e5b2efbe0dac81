#pragma once
#include "engine/graphics/MeshRenderer.h"

namespace Vesko {

// Gives the renderer beside it a mesh between two others, or beyond them: a short bar and a long one. Both have the
// same triangles.
class BlendShape : public BehaviourOf<BlendShape> {
 public:
  std::shared_ptr<Mesh> from, to;
  float weight = 0;  // 100 is `to`

  void Awake() override { blend(); }
  void LateUpdate() override;

 private:
  void blend();
  float blended = 0;
};
VES_FIELDS(BlendShape, from, to, weight)

}  // namespace Vesko
