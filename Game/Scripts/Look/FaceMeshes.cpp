// Mouths, brows and legs of the snakes, as words for template files.
#include <array>

#include "engine/graphics/Library.h"
#include "engine/graphics/MeshShapes.h"

namespace Game {

using namespace Vesko;
using namespace Vesko::MeshShapes;

namespace {

using Numbers = std::span<const float>;

constexpr Vec3 kHead{0.43f, 0.375f, 0.41f};  // half axes of the ball in SnakeHead.json

float faceAt(float x, float y) {
  const float inside = 1 - x * x / (kHead.x * kHead.x) - y * y / (kHead.y * kHead.y);
  return kHead.z * std::sqrt(std::max(0.0f, inside));
}

// A thread that lies on the face; `curve` 1 smiles, -1 is sad.
Mesh mouth(Numbers n) {
  const float curve = n[0];
  std::vector<Vec3> line;
  for (int i = 0; i <= 12; ++i) {
    const float t = static_cast<float>(i) / 6 - 1, x = t * 0.145f;
    const float y = -0.165f + curve * 0.068f * t * t + (curve < 0 ? 0.04f : 0);
    line.emplace_back(x, y, faceAt(x, y) + 0.004f);
  }
  const auto thickness = [](float part, float, float) {
    return 0.025f * std::min(1.0f, std::sin(kPi * (0.08f + 0.84f * part)) * 2.6f);
  };
  return Tube(line, thickness, {.segments = 7, .up = kForward});
}

// The lower edge of a closed lid, whose half axes stand in SnakeEye.json.
Mesh lashes(Numbers) {
  std::vector<Vec3> line;
  for (int i = 0; i <= 8; ++i) {
    const float t = static_cast<float>(i) / 4 - 1, x = t * 0.125f, y = -0.055f * (1 - t * t) - 0.02f;
    const float inside = 1 - x * x / (0.158f * 0.158f) - y * y / (0.17f * 0.17f);
    line.emplace_back(x, y, 0.165f * std::sqrt(std::max(0.0f, inside)));
  }
  const auto thickness = [](float part, float, float) { return 0.018f * std::sin(kPi * (0.15f + 0.7f * part)); };
  return Tube(line, thickness, {.segments = 6, .up = kForward});
}

Mesh brow(Numbers) {
  const std::array<Vec3, 4> line{
      Vec3(-0.09f, 0, 0), {-0.03f, 0.028f, 0.01f}, {0.04f, 0.03f, 0.01f}, {0.09f, 0.008f, 0}};
  const auto thickness = [](float part, float, float) {
    return 0.026f * std::sqrt(std::sin(kPi * (0.12f + 0.76f * part)));
  };
  return Tube(line, thickness, {.segments = 7, .up = kForward});
}

// A left one: from the body, which is to the right of the origin, down to a foot that points forward.
Mesh leg(Numbers) {
  const std::array<Vec3, 3> line{Vec3(0.195f, 0.2f, -0.03f), {0.0975f, 0.16f, -0.015f}, {0, 0.08f, 0}};
  Mesh made = Tube(line, [](float, float, float) { return 0.075f; }, {.segments = 6});
  const Quat outwards = AngleAxis(-24, kUp);
  Mat4 foot = glm::mat4_cast(outwards) * Mat4(0.092f, 0, 0, 0, 0, 0.075f, 0, 0, 0, 0, 0.125f, 0, 0, 0, 0, 1);
  foot[3] = Vec4(0, 0.072f, 0, 1);
  made.Append(Sphere(1, 12, 7), foot);
  return made;
}

const bool kAreEntered = EnterMeshWord({"mouth", "curve", mouth}) && EnterMeshWord({"brow", "", brow}) &&
                         EnterMeshWord({"lashes", "", lashes}) && EnterMeshWord({"leg", "", leg});

}  // namespace

}  // namespace Game
