/*
 * Keeps a mesh's triangles in memory and copies them to the graphics device when they are drawn.
 * Changes only clear flags: LocalBounds measures again when it is next asked, and Draw uploads
 * again what is out of date. The buffers belong to one device number, and when that has changed
 * Draw makes new ones and fills them afresh.
 */
#include "engine/graphics/Mesh.h"

#include <cstddef>
#include <utility>

#include "engine/graphics/Gl.h"
#include "engine/platform/Platform.h"

namespace Vesko {

Mesh::~Mesh() {
  // On another device the old numbers may name someone else's buffers, so they are not deleted.
  if (!vertexArray || drawnDevice != Platform::DeviceNumber()) return;
  glDeleteVertexArrays(1, &vertexArray);
  glDeleteBuffers(2, buffers);
}

// Only the lists change places. Each mesh keeps its own buffers, which no longer fit its lists, so
// both are marked as changed.
Mesh& Mesh::operator=(Mesh&& other) noexcept {
  vertices.swap(other.vertices);
  indices.swap(other.indices);
  Changed();
  other.Changed();
  return *this;
}

// The index list is not uploaded again, so the number and order of the vertices must still fit it.
// The given bounds are believed without measuring.
void Mesh::MovedVertices(const Bounds& newBounds) {
  bounds = newBounds;
  isMeasured = true;
  areVerticesUploaded = false;
}

const Bounds& Mesh::LocalBounds() const {
  if (std::exchange(isMeasured, true)) return bounds;
  // Starts at the first vertex rather than at zero, or the origin would be counted in.
  bounds = vertices.empty() ? Bounds() : Bounds{vertices[0].position, vertices[0].position};
  for (const MeshVertex& vertex : vertices) {
    bounds.min = glm::min(bounds.min, vertex.position);
    bounds.max = glm::max(bounds.max, vertex.position);
  }
  return bounds;
}

// `other` must not be this mesh, because the list grows while `other` is read. The placement must
// have an inverse, and a mirroring one would turn the triangles inside out, as their order is
// kept.
void Mesh::Append(const Mesh& other, const Mat4& placement) {
  const auto first = static_cast<std::uint32_t>(vertices.size());
  // Under uneven scaling normals need the inverse transpose to stay upright on the surface;
  // tangents lie in the surface and take the plain matrix.
  const glm::mat3 turn(placement), normalTurn = glm::transpose(glm::inverse(turn));
  for (MeshVertex vertex : other.vertices) {
    vertex.position = Vec3(placement * Vec4(vertex.position, 1));
    vertex.normal = Normalized(normalTurn * vertex.normal);
    vertex.tangent = turn * vertex.tangent;
    vertices.push_back(vertex);
  }
  for (const std::uint32_t index : other.indices) indices.push_back(first + index);
  Changed();
}

void Mesh::Draw() const {
  if (drawnDevice != Platform::DeviceNumber()) {
    drawnDevice = Platform::DeviceNumber();
    areVerticesUploaded = areIndicesUploaded = false;
    glGenVertexArrays(1, &vertexArray);
    glGenBuffers(2, buffers);
    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    const auto describe = [](GLuint location, GLint count, std::size_t offset) {
      glEnableVertexAttribArray(location);
      glVertexAttribPointer(location, count, GL_FLOAT, GL_FALSE, sizeof(MeshVertex), reinterpret_cast<void*>(offset));
    };
    describe(0, 3, offsetof(MeshVertex, position));
    describe(1, 3, offsetof(MeshVertex, normal));
    describe(2, 2, offsetof(MeshVertex, uv));
    describe(3, 3, offsetof(MeshVertex, tangent));
  }
  glBindVertexArray(vertexArray);
  if (!std::exchange(areVerticesUploaded, true)) {
    // The vertex array remembers the index buffer but not GL_ARRAY_BUFFER, so only this one has to
    // be bound again before an upload.
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(MeshVertex)), vertices.data(),
                 GL_DYNAMIC_DRAW);
  }
  if (!std::exchange(areIndicesUploaded, true)) {
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(std::uint32_t)),
                 indices.data(), GL_DYNAMIC_DRAW);
  }
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indices.size()), GL_UNSIGNED_INT, nullptr);
}

}  // namespace Vesko
