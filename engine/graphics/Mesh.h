#pragma once
#include <cstdint>
#include <vector>

#include "engine/Math.h"

namespace Vesko {

struct MeshVertex {
  Vec3 position{0}, normal{0, 1, 0};
  Vec2 uv{0};
  Vec3 tangent{0};  // along a tube or round a ring: the way its yarn runs
};

// Triangles, clockwise seen from outside. Whoever changes the lists calls `Changed`.
class Mesh {
 public:
  std::vector<MeshVertex> vertices;
  std::vector<std::uint32_t> indices;

  Mesh() = default;
  Mesh(std::vector<MeshVertex> v, std::vector<std::uint32_t> i) : vertices(std::move(v)), indices(std::move(i)) {}
  ~Mesh();
  Mesh(const Mesh& other) : vertices(other.vertices), indices(other.indices) {}
  Mesh(Mesh&& other) noexcept { *this = std::move(other); }
  Mesh& operator=(Mesh&&) noexcept;

  void Changed() { isMeasured = areVerticesUploaded = areIndicesUploaded = false; }
  void MovedVertices(const Bounds& newBounds);  // cheaper than `Changed`, for the same triangles
  const Bounds& LocalBounds() const;
  void Append(const Mesh& other, const Mat4& placement = Mat4(1));
  void Draw() const;  // with the program in use; for the renderer

 private:
  mutable Bounds bounds;
  mutable bool isMeasured = false, areVerticesUploaded = false, areIndicesUploaded = false;
  mutable unsigned vertexArray = 0, buffers[2] = {0, 0};
  mutable int drawnDevice = 0;  // what lies on a device that is gone is not freed
};

}  // namespace Vesko
