/*
 * Mixes two meshes into the renderer's own one, and again only in a frame whose late update finds
 * `weight` changed since the last mix.
 */
#include "engine/graphics/BlendShape.h"

#include <stdexcept>

#include "engine/GameObject.h"

namespace Vesko {

VES_BEHAVIOURS(BlendShape)

void BlendShape::LateUpdate() {
  if (weight != blended) blend();
}

void BlendShape::blend() {
  // Set before the checks, so that a failed blend throws once for a weight and not every frame.
  blended = weight;
  auto* renderer = Owner().Get<MeshRenderer>();
  if (!renderer || !from || !to || from->indices != to->indices)
    throw std::runtime_error("a blend shape needs a renderer, and two meshes with the same triangles");
  Mesh& mesh = renderer->OwnMesh();
  const float part = weight / 100;
  mesh.vertices = from->vertices;
  mesh.indices = from->indices;
  for (std::size_t i = 0; i < mesh.vertices.size(); ++i) {
    MeshVertex& vertex = mesh.vertices[i];
    vertex.position = glm::mix(vertex.position, to->vertices[i].position, part);
    vertex.normal = Normalized(glm::mix(vertex.normal, to->vertices[i].normal, part));
  }
  mesh.Changed();
}

}  // namespace Vesko
