/*
 * Fits cameras to what they must show. One part widens the angle of view on narrow screens; the
 * other finds how far a camera has to move along its view until given points or a box just fit.
 */
#include "core/CameraFraming.h"

#include <algorithm>
#include <array>
#include <limits>

#include "engine/GameObject.h"
#include "engine/ui/Canvas.h"

namespace Vesko {

VES_BEHAVIOURS(CanvasView)

void CanvasView::Fit() {
  Camera& camera = *Owner().Get<Camera>();
  const float taller = std::max(kReferenceSize.x / kReferenceSize.y / camera.AspectRatio(), 1.0f);
  // What is seen at a distance grows with the tangent of half the angle, so the tangent is scaled,
  // not the angle. A screen with 0.8 times the reference proportion needs 1 / 0.8 = 1.25 times the
  // tangent to keep its width.
  camera.fieldOfView = 2 * glm::degrees(std::atan(std::tan(glm::radians(fieldOfView / 2)) * taller));
}

}  // namespace Vesko

namespace Vesko::CameraUtils {

namespace {

// How far the points stick out of a plane; negative when all are inside.
float minNecessaryMovement(const Plane& plane, std::span<const Vec3> points) {
  float nearest = std::numeric_limits<float>::max();
  for (const Vec3 point : points) nearest = std::min(nearest, plane.DistanceTo(point));
  return -nearest;
}

}  // namespace

Framing GetMinimumMovementToSeeTargets(const Camera& camera, std::span<const Vec3> points) {
  if (points.empty()) return {};
  const auto [left, right, bottom, top, near, far] = camera.FrustumPlanes();
  const float sidewards = std::max(minNecessaryMovement(left, points), minNecessaryMovement(right, points));
  const float upright = std::max(minNecessaryMovement(bottom, points), minNecessaryMovement(top, points));
  const bool isUprightWorse = sidewards < upright;
  const float missing = isUprightWorse ? upright : sidewards;
  // The normals of two opposite planes enclose 180 degrees less the angle of view: 120 for a view
  // of 60.
  const float fieldOfView =
      180 - (isUprightWorse ? AngleBetween(bottom.normal, top.normal) : AngleBetween(left.normal, right.normal));
  // A step back by d brings a point d * sin(half the angle) further inside. With 1 missing at 60
  // degrees, that is 1 / sin(30) = 2 back.
  return {missing < 0, -camera.transform().Forward() * (missing / std::sin(fieldOfView / 360 * kPi))};
}

Framing GetMinimumMovementToSeeTargets(const Camera& camera, Vec3 boxCenter, Vec3 boxSize) {
  std::array<Vec3, 8> corners;
  // The three lowest bits of i choose the side on each axis: 5 gives (0.5, -0.5, 0.5) times the
  // size.
  for (std::size_t i = 0; i < 8; ++i) corners[i] = boxCenter + boxSize * (Vec3(i & 1, i >> 1 & 1, i >> 2 & 1) - 0.5f);
  return GetMinimumMovementToSeeTargets(camera, corners);
}

}  // namespace Vesko::CameraUtils
