#pragma once
#include "engine/graphics/Mesh.h"

namespace Vesko {

// Triangles that show their inside, or are lit from the wrong side.
inline int CountWrongFaces(const Mesh& mesh) {
  int wrong = 0;
  for (std::size_t i = 0; i < mesh.indices.size(); i += 3) {
    const MeshVertex &a = mesh.vertices[mesh.indices[i]], &b = mesh.vertices[mesh.indices[i + 1]],
                     &c = mesh.vertices[mesh.indices[i + 2]];
    const Vec3 face = glm::cross(b.position - a.position, c.position - a.position);
    wrong += glm::length(face) > 1e-5f && glm::dot(face, a.normal + b.normal + c.normal) <= 0;
  }
  return wrong;
}

}  // namespace Vesko
