#pragma once
#include <memory>

#include "Game/Scripts/LineRenderer3D/TovriLineRenderer3D.h"

namespace Game {

// The dark on the ground along a snake's body, as far as it lies there.
class BodyShade : public Vesko::BehaviourOf<BodyShade> {
 public:
  static constexpr int kLateUpdateOrder = 1000;  // the body has been built

  Vesko::Ref<TovriLineRenderer3D> body;
  Vesko::Ref<Vesko::MeshRenderer> meshRenderer;  // shows the shade, in the body's space
  float halfWidth = 0.44f;

  void LateUpdate() override;

 private:
  std::shared_ptr<Vesko::Mesh> mesh;
  int seenBuild = 0;
};
VES_FIELDS(BodyShade, body, meshRenderer, halfWidth)

}  // namespace Game
