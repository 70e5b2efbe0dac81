// The egg that the season's mascot comes out of, and its horns, as words for template files.
#include "engine/graphics/Library.h"
#include "engine/graphics/MeshShapes.h"

namespace Game {

using namespace Vesko;
using namespace Vesko::MeshShapes;

namespace {

using Numbers = std::span<const float>;

// On an egg of height 1.2 that stands at the origin. `turn` and `rise` in radians; the rise is 0 at the middle.
MeshVertex eggAt(float turn, float rise) {
  constexpr float kHalfWidth = 0.47f, kHalfHeight = 0.6f, kPointed = 0.16f;
  const float s = std::sin(rise), c = std::cos(rise), width = kHalfWidth * c * (1 - kPointed * s);
  const Vec3 out(std::cos(turn), 0, std::sin(turn));
  const float narrowing = kHalfWidth * (s + kPointed * (c * c - s * s));  // against the rise
  return {out * width + kUp * (kHalfHeight * (1 + s)),
          Normalized(out * (kHalfHeight * c) + kUp * narrowing),
          {turn / (2 * kPi), rise},
          {-out.z, 0, out.x}};
}

// One half, cracked along its edge in so many points. Both together are the whole egg.
Mesh eggShell(Numbers n) {
  constexpr int kRows = 10;
  constexpr float kCrack = 0.15f;
  const float pole = n[0] < 0 ? -kPi / 2 : kPi / 2;
  const int columns = RoundToInt(n[1]) * 4;
  Mesh made;
  for (int row = 0; row <= kRows; ++row)
    for (int column = 0; column <= columns; ++column) {
      const float edge = kCrack * (std::abs(static_cast<float>(column % 4) - 2) - 1);
      made.vertices.push_back(eggAt(static_cast<float>(column) / static_cast<float>(columns) * 2 * kPi,
                                    Lerp(pole, edge, static_cast<float>(row) / kRows)));
    }
  const auto stride = static_cast<std::uint32_t>(columns) + 1;
  for (std::uint32_t row = 0; row < kRows; ++row)
    for (std::uint32_t column = 0; column + 1 < stride; ++column) {
      const std::uint32_t p = row * stride + column, next = p + stride;
      const std::uint32_t left = pole < 0 ? p : next, right = pole < 0 ? next : p;  // the lower one, the upper one
      made.indices.insert(made.indices.end(), {left, right, left + 1, left + 1, right, right + 1});
    }
  return made;
}

// A zigzag thread round the egg; at the rise 0 it covers the crack.
Mesh eggBand(Numbers n) {
  const float rise = n[0], height = n[1], thickness = n[3];
  const int corners = RoundToInt(n[2]) * 2;
  const auto corner = [&](int i) {
    const float turn = static_cast<float>(i) / static_cast<float>(corners) * 2 * kPi;
    return eggAt(turn, rise + (i % 2 ? -height : height) / 2).position;
  };
  const Vec3 start = (corner(0) + corner(1)) * 0.5f;  // in the middle of an edge
  std::vector<Vec3> line{start};
  for (int i = 1; i <= corners; ++i) line.push_back(corner(i));
  line.push_back(start);
  return Cord(line, thickness, thickness);
}

// Grows upwards from the origin to a soft point, and leans over towards x by so many degrees on its way.
Mesh horn(Numbers n) {
  constexpr int kSteps = 12;
  const float radius = n[0], length = n[1], lean = glm::radians(n[2]);
  std::vector<Vec3> line{Vec3(0)};
  for (int i = 0; i < kSteps; ++i) {
    const float angle = lean * (static_cast<float>(i) + 0.5f) / kSteps;
    line.push_back(line.back() + Vec3(std::sin(angle), std::cos(angle), 0) * (length / kSteps));
  }
  const auto width = [&](float part, float, float) { return radius * std::sqrt(1 - part) * (1 - 0.45f * part); };
  return Tube(line, width, {.segments = 11, .up = kForward});
}

const bool kAreEntered = EnterMeshWord({"eggShell", "half points:1..50", eggShell}) &&
                         EnterMeshWord({"eggBand", "rise height points:1..50 thickness", eggBand}) &&
                         EnterMeshWord({"horn", "radius length lean", horn});

}  // namespace

}  // namespace Game
