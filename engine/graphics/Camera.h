#pragma once
#include <array>

#include "engine/Behaviour.h"
#include "engine/Math.h"

namespace Vesko {

struct Plane {
  Vec3 normal{0, 1, 0};
  float offset = 0;
  float DistanceTo(Vec3 point) const { return glm::dot(normal, point) + offset; }  // negative behind it
};

// An eye in the scene that looks along its forward. Screen points are pixels from the bottom left, viewport points
// fractions of the screen; a third coordinate is the distance along the view.
class Camera : public BehaviourOf<Camera> {
 public:
  float fieldOfView = 60;  // degrees, from bottom to top
  float nearDistance = 0.3f, farDistance = 1000;
  Color background{0.5f, 0.56f, 0.88f, 1};

  static Camera* Main();  // the longest active one; nullptr when there is none

  Ray ScreenRay(Vec2 screenPoint) const;
  Ray ViewportRay(Vec2 viewportPoint) const;
  Vec3 WorldToScreen(Vec3 world) const;
  Vec3 WorldToViewport(Vec3 world) const;
  Vec3 ScreenToWorld(Vec3 screenPoint) const;
  Vec3 ViewportToWorld(Vec3 viewportPoint) const;

  float HeightAt(float distance) const;  // of what it sees there
  float AspectRatio() const;             // width by height

  Mat4 View() const;
  Mat4 Projection() const;
  std::array<Plane, 6> FrustumPlanes() const;  // facing inwards: left, right, bottom, top, near, far
  bool SeesBox(Vec3 center, Vec3 size) const;  // may say yes to one that just misses a corner of the view

  void OnEnable() override;
  void OnDisable() override;
};
VES_FIELDS(Camera, fieldOfView, nearDistance, farDistance, background)

}  // namespace Vesko
