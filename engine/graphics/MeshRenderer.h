#pragma once
#include <memory>
#include <vector>

#include "engine/Behaviour.h"
#include "engine/graphics/Library.h"

namespace Vesko {

class RenderTarget;

// Draws a mesh at its object's place. Meshes and materials are shared by all copies; who wants to change those of one
// object takes its own first.
class MeshRenderer : public BehaviourOf<MeshRenderer> {
 public:
  std::shared_ptr<Mesh> mesh;
  std::shared_ptr<Material> material;

  Mesh& OwnMesh();
  Material& OwnMaterial();

  void OnEnable() override;
  void OnDisable() override;
};
VES_FIELDS(MeshRenderer, mesh, material)

struct Light {
  Vec3 towardsSun{-0.42f, 1, -0.30f};
  Vec3 sun{0.80f, 0.74f, 0.64f}, sky{0.44f, 0.47f, 0.56f}, ground{0.24f, 0.19f, 0.22f};
  float shadowStrength = 0.72f;
};

// What the scene as a whole looks like. It may be changed at any time.
struct RenderSettings {
  Light light;
  float shadowDistance = 40;  // from the camera; farther things throw none
  int multisampling = 4;      // 1: off
  static RenderSettings& Current();
};

namespace SceneRenderer {
// Finds what the main camera sees, sorted as it will be drawn. Works without a graphics device, which then draws
// nothing.
int BuildDrawList();
void Draw();

// The meshes of an object and its children as a picture with nothing around them: a texture that lies in `target`, 0
// without a graphics device. What lies below a canvas is drawn in this way only.
unsigned DrawInto(RenderTarget& target, Vec2i size, const GameObject&, const Mat4& toClip, Vec3 eye);

void Close();  // the device is going
}  // namespace SceneRenderer

}  // namespace Vesko
