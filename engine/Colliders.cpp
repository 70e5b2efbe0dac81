/*
 * Turns each collider's own measures into a shape in world scale, and that shape into a box along
 * the world axes. A shape holds neither place nor turn; WorldBounds adds both from the transform.
 */
#include <algorithm>

#include "engine/GameObject.h"
#include "engine/Physics.h"

namespace Vesko {

// Sizes may differ by a ten-thousandth of their length, so rounding in the world scale doesn't
// pass for a new shape. Corners are compared by pointer: the same points set again count as
// different.
bool ColliderShape::operator==(const ColliderShape& other) const {
  const auto isNear = [](Vec3 a, Vec3 b) { return glm::distance(a, b) <= 1e-4f * glm::length(a); };
  return kind == other.kind && axis == other.axis && corners == other.corners && isNear(halfSize, other.halfSize) &&
         isNear(meshScale, other.meshScale);
}

ColliderShape SphereCollider::Shape() const {
  const Vec3 scale = glm::abs(transform().WorldScale());
  return {ColliderShape::Sphere, Vec3(radius * std::max({scale.x, scale.y, scale.z}))};
}

ColliderShape BoxCollider::Shape() const {
  return {ColliderShape::Box, glm::abs(transform().WorldScale() * size) * 0.5f};
}

ColliderShape CapsuleCollider::Shape() const {
  const Vec3 scale = glm::abs(transform().WorldScale());
  Vec3 half(radius * std::max(scale[(axis + 1) % 3], scale[(axis + 2) % 3]));
  // Not shorter than its own ball: radius 0.5 and height 0.6 at scale 1 give 0.5 here, not 0.3.
  half[axis] = std::max(half[axis], height * 0.5f * scale[axis]);
  return {ColliderShape::Capsule, half, axis};
}

void MeshCollider::SetTriangles(std::span<const Vec3> points, std::span<const std::uint32_t> indices) {
  auto taken = std::make_shared<std::vector<Vec3>>();
  reach = Vec3(0);
  for (const std::uint32_t index : indices) {
    taken->push_back(points[index]);
    // Measured from the origin, not from the middle of the mesh: x from 1 to 3 gives 3.
    reach = glm::max(reach, glm::abs(taken->back()));
  }
  corners = std::move(taken);
}

ColliderShape MeshCollider::Shape() const {
  const Vec3 scale = transform().WorldScale();
  return {ColliderShape::Mesh, glm::abs(scale) * reach, 1, corners, scale};
}

Bounds Collider::WorldBounds() const {
  const ColliderShape shape = Shape();
  const glm::mat3 turned = glm::mat3_cast(transform().Rotation());
  Vec3 reach = shape.halfSize;
  if (shape.kind == ColliderShape::Box || shape.kind == ColliderShape::Mesh) {
    // The columns are the turned axes. A cube of half size 1, turned 45 degrees about y, reaches
    // 1.41 in x and z.
    reach = glm::abs(turned[0]) * shape.halfSize.x + glm::abs(turned[1]) * shape.halfSize.y +
            glm::abs(turned[2]) * shape.halfSize.z;
  } else if (shape.kind == ColliderShape::Capsule) {
    const float radius = shape.halfSize[(shape.axis + 1) % 3];
    // A line with a ball at each end: half sizes 0.5, 1, 0.5 laid along x reach 0.5 + 0.5 there
    // and 0.5 elsewhere.
    reach = glm::abs(turned[shape.axis]) * (shape.halfSize[shape.axis] - radius) + radius;
  }
  const Vec3 middle = transform().TransformPoint(center);
  return {middle - reach, middle + reach};
}

}  // namespace Vesko
