#pragma once
// Space: x right, y up, z forward (left-handed). Angles that people write are degrees, in the order z, x, y:
// first about z, then x, then y. +90 about z carries +x to +y.
#ifndef GLM_FORCE_LEFT_HANDED
#define GLM_FORCE_LEFT_HANDED
#endif
#include <cmath>
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace Vesko {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Vec2i = glm::ivec2;
using Quat = glm::quat;
using Mat4 = glm::mat4;

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  bool operator==(const Color&) const = default;
};

struct Ray {
  Vec3 origin{0};
  Vec3 direction{0, 0, 1};  // of length 1
};

struct Bounds {
  Vec3 min{0}, max{0};
  Vec3 Center() const { return (min + max) * 0.5f; }
  Vec3 Size() const { return max - min; }
};

inline constexpr float kPi = 3.14159265358979f;
inline constexpr Vec3 kRight{1, 0, 0}, kUp{0, 1, 0}, kForward{0, 0, 1};
inline constexpr Quat kNoRotation{1, 0, 0, 0};

// A length up to 1e-5 gives zero, never a division by it.
Vec3 Normalized(Vec3);
Vec2 Normalized(Vec2);

// Looks along `forward` with `up` as near to upwards as it goes. Total: a zero direction or one parallel to `up`
// still gives a finite rotation, since bodies slide straight down.
Quat LookRotation(Vec3 forward, Vec3 up = kUp);
Quat AngleAxis(float degrees, Vec3 axis);
Quat FromEuler(Vec3 degrees);
Vec3 ToEuler(Quat);
Quat Slerp(Quat from, Quat to, float t);  // t is kept within 0..1
float AngleBetween(Quat, Quat);           // degrees
float AngleBetween(Vec3, Vec3);           // degrees

inline float Clamp01(float t) {
  return t < 0 ? 0 : t > 1 ? 1 : t;
}
inline float Lerp(float a, float b, float t) {
  return a + (b - a) * Clamp01(t);
}
inline Vec2 Lerp(Vec2 a, Vec2 b, float t) {
  return a + (b - a) * Clamp01(t);
}
inline Vec3 Lerp(Vec3 a, Vec3 b, float t) {
  return a + (b - a) * Clamp01(t);
}
Color Lerp(Color a, Color b, float t);
float MoveTowards(float from, float to, float step);
Vec3 MoveTowards(Vec3 from, Vec3 to, float step);

inline int RoundToInt(float value) {
  return static_cast<int>(std::nearbyint(value));
}  // half to even

}  // namespace Vesko
