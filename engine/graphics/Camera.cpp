/*
 * Turns points between the world, the viewport and the screen, and builds the matrices and planes
 * of the view. HeightAt and AspectRatio tell how large the view is at a distance; ViewportToWorld
 * and WorldToViewport scale by that, and the screen versions and the rays go through these two.
 * Enabled cameras stand in one shared list, whose first is Main.
 */
#include "engine/graphics/Camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/Input.h"
#include "engine/Transform.h"

namespace Vesko {

VES_BEHAVIOURS(Camera)

namespace {

std::vector<Camera*> active;

// At least one pixel each way, or a screen without size would make AspectRatio and ScreenRay
// divide by zero.
Vec2 screenSize() {
  return glm::max(Vec2(Screen::Size()), Vec2(1));
}

}  // namespace

Camera* Camera::Main() {
  return active.empty() ? nullptr : active.front();
}
void Camera::OnEnable() {
  active.push_back(this);
}
void Camera::OnDisable() {
  std::erase(active, this);
}

float Camera::HeightAt(float distance) const {
  return 2 * distance * std::tan(glm::radians(fieldOfView) / 2);
}

float Camera::AspectRatio() const {
  const Vec2 screen = screenSize();
  return screen.x / screen.y;
}

Vec3 Camera::ViewportToWorld(Vec3 point) const {
  const float height = HeightAt(point.z);
  const Vec3 seen((point.x - 0.5f) * height * AspectRatio(), (point.y - 0.5f) * height, point.z);
  return transform().Position() + transform().Rotation() * seen;
}

Vec3 Camera::WorldToViewport(Vec3 world) const {
  const Vec3 seen = glm::conjugate(transform().Rotation()) * (world - transform().Position());
  const float height = HeightAt(seen.z);
  // In the plane of the eye the view has no size to divide by, so such points count as its middle.
  if (height == 0) return {0.5f, 0.5f, 0};
  return {seen.x / (height * AspectRatio()) + 0.5f, seen.y / height + 0.5f, seen.z};
}

Vec3 Camera::WorldToScreen(Vec3 world) const {
  return WorldToViewport(world) * Vec3(screenSize(), 1);
}
Vec3 Camera::ScreenToWorld(Vec3 point) const {
  return ViewportToWorld(point / Vec3(screenSize(), 1));
}

Ray Camera::ViewportRay(Vec2 point) const {
  const Vec3 start = ViewportToWorld(Vec3(point, nearDistance));
  return {start, Normalized(ViewportToWorld(Vec3(point, nearDistance + 1)) - start)};
}
Ray Camera::ScreenRay(Vec2 point) const {
  return ViewportRay(point / screenSize());
}

Mat4 Camera::View() const {
  return Mat4(glm::mat3_cast(glm::conjugate(transform().Rotation()))) *
         glm::translate(Mat4(1), -transform().Position());
}

Mat4 Camera::Projection() const {
  return glm::perspectiveLH_NO(glm::radians(fieldOfView), AspectRatio(), nearDistance, farDistance);
}

std::array<Plane, 6> Camera::FrustumPlanes() const {
  const Vec3 eye = transform().Position();
  const Quat rotation = transform().Rotation();
  const auto facing = [&](Vec3 seenNormal, Vec3 point) {
    const Vec3 normal = rotation * glm::normalize(seenNormal);
    return Plane{normal, -glm::dot(normal, point)};
  };
  // At distance 1 the left edge of the view is at (-side, y, 1). The normal (1, 0, side) is square
  // to it: -side + side = 0.
  const float up = HeightAt(1) / 2, side = up * AspectRatio();
  const Vec3 forward = rotation * kForward;
  return {facing({1, 0, side}, eye),
          facing({-1, 0, side}, eye),
          facing({0, 1, up}, eye),
          facing({0, -1, up}, eye),
          facing({0, 0, 1}, eye + forward * nearDistance),
          facing({0, 0, -1}, eye + forward * farDistance)};
}

bool Camera::SeesBox(Vec3 center, Vec3 size) const {
  for (const Plane& plane : FrustumPlanes())
    if (plane.DistanceTo(center) + glm::dot(glm::abs(plane.normal), size) / 2 < 0) return false;
  return true;
}

}  // namespace Vesko
