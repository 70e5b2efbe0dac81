/*
 * Turns directions, axes and angles into rotations and back, and moves values by bounded steps.
 * Directions and axes pass through Normalized first, whose exact zero for a too short vector is
 * what the rotation makers test for. Inputs of asin and acos are kept in range, since rounding may
 * carry them past 1 and give NaN.
 */
#include "engine/Math.h"

#include <algorithm>

namespace Vesko {

namespace {
constexpr float kShortest = 1e-5f;
constexpr float kDegrees = 180 / kPi;
}  // namespace

Vec3 Normalized(Vec3 v) {
  const float length = glm::length(v);
  return length > kShortest ? v / length : Vec3(0);
}

Vec2 Normalized(Vec2 v) {
  const float length = glm::length(v);
  return length > kShortest ? v / length : Vec2(0);
}

Quat LookRotation(Vec3 forward, Vec3 up) {
  forward = Normalized(forward);
  if (forward == Vec3(0)) return kNoRotation;
  Vec3 right = Normalized(glm::cross(up, forward));
  // Parallel to `up`: lean towards the axis that is furthest from the direction.
  if (right == Vec3(0))
    right = Normalized(glm::cross(std::abs(forward.y) < 0.9f ? kUp : -kForward * forward.y, forward));
  return glm::normalize(glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward)));
}

Quat AngleAxis(float degrees, Vec3 axis) {
  axis = Normalized(axis);
  return axis == Vec3(0) ? kNoRotation : glm::angleAxis(degrees / kDegrees, axis);
}

Quat FromEuler(Vec3 degrees) {
  return AngleAxis(degrees.y, kUp) * AngleAxis(degrees.x, kRight) * AngleAxis(degrees.z, kForward);
}

Vec3 ToEuler(Quat q) {
  const glm::mat3 m = glm::mat3_cast(q);  // columns; y * x * z
  const float sinX = std::clamp(-m[2][1], -1.0f, 1.0f);
  const float x = std::asin(sinX);
  // Near x = ±90, y and z turn about the same axis, so z becomes 0 and y takes both: (-90, 40, 20)
  // comes back as (-90, 60, 0).
  if (std::abs(sinX) > 0.99999f) return Vec3(x, std::atan2(-m[0][2], m[0][0]), 0) * kDegrees;
  return Vec3(x, std::atan2(m[2][0], m[2][2]), std::atan2(m[0][1], m[1][1])) * kDegrees;
}

Quat Slerp(Quat from, Quat to, float t) {
  return glm::normalize(glm::slerp(from, to, Clamp01(t)));
}

float AngleBetween(Quat a, Quat b) {
  // q and -q are the same rotation, hence abs. The cut-off turns angles under about 0.16 degrees
  // into 0.
  const float dot = std::min(std::abs(glm::dot(a, b)), 1.0f);
  return dot > 0.999999f ? 0 : 2 * std::acos(dot) * kDegrees;
}

float AngleBetween(Vec3 a, Vec3 b) {
  const float lengths = std::sqrt(glm::dot(a, a) * glm::dot(b, b));
  return lengths < 1e-15f ? 0 : std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f)) * kDegrees;
}

Color Lerp(Color a, Color b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

float MoveTowards(float from, float to, float step) {
  return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}

Vec3 MoveTowards(Vec3 from, Vec3 to, float step) {
  const Vec3 way = to - from;
  const float length = glm::length(way);
  return length <= step || length == 0 ? to : from + way / length * step;
}

}  // namespace Vesko
