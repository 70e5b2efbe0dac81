// Mouths, brows and legs of the snakes, and what they wear on their heads, as words for template files.
#include <array>

#include "engine/graphics/Library.h"
#include "engine/graphics/MeshShapes.h"

namespace Game {

using namespace Vesko;
using namespace Vesko::MeshShapes;

namespace {

using Numbers = std::span<const float>;

// The mouth and the mask are shaped from these, so they must change together with the ball.
constexpr Vec3 kHead{0.43f, 0.375f, 0.41f};  // half axes of the ball in SnakeHead.json

// Solves the ellipsoid for its front z: (0, 0) gives 0.41. Beyond the outline the root would be of
// a negative number, so it is held at 0 and the point lands at z = 0.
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
    // t runs from -1 to 1, so the square moves the corners and leaves the middle. Curve 1 puts the
    // middle at -0.165 and the corners at -0.097; curve -1, raised by 0.04, puts them at -0.125
    // and -0.193.
    const float y = -0.165f + curve * 0.068f * t * t + (curve < 0 ? 0.04f : 0);
    line.emplace_back(x, y, faceAt(x, y) + 0.004f);
  }
  const auto thickness = [](float part, float, float) {
    // Only the ends taper: at part 0 the sine is about 0.25, which makes 0.65 of the full
    // thickness, and the minimum keeps the middle even.
    return 0.025f * std::min(1.0f, std::sin(kPi * (0.08f + 0.84f * part)) * 2.6f);
  };
  return Tube(line, thickness, {.segments = 7, .up = kForward});
}

// The lower edge of a closed lid, whose half axes stand in SnakeEye.json.
Mesh lashes(Numbers) {
  std::vector<Vec3> line;
  for (int i = 0; i <= 8; ++i) {
    // A parabola that hangs lowest in the middle: y is -0.075 at t = 0 and -0.02 at both ends.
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
    // The root keeps the ends blunt: at part 0 the sine is about 0.37, but the thickness is still
    // 0.61 of the full one.
    return 0.026f * std::sqrt(std::sin(kPi * (0.12f + 0.76f * part)));
  };
  return Tube(line, thickness, {.segments = 7, .up = kForward});
}

// A left one: from the body, which is to the right of the origin, down to a foot that points forward.
Mesh leg(Numbers) {
  const std::array<Vec3, 3> line{Vec3(0.195f, 0.2f, -0.03f), {0.0975f, 0.16f, -0.015f}, {0, 0.08f, 0}};
  Mesh made = Tube(line, [](float, float, float) { return 0.075f; }, {.segments = 6});
  const Quat outwards = AngleAxis(-24, kUp);
  // Stretches a ball of radius 1 to these half axes first and turns it afterwards, so the long
  // axis follows the foot. Its centre at 0.072 puts the underside at -0.003.
  Mat4 foot = glm::mat4_cast(outwards) * Mat4(0.092f, 0, 0, 0, 0, 0.075f, 0, 0, 0, 0, 0.125f, 0, 0, 0, 0, 1);
  foot[3] = Vec4(0, 0.072f, 0, 1);
  made.Append(Sphere(1, 12, 7), foot);
  return made;
}

// Lies over the eyes, which look out of it, and rises to a point at both sides.
Mesh eyeMask(Numbers) {
  constexpr int kColumns = 28, kRows = 6;
  Mesh made;
  for (int row = 0; row <= kRows; ++row)
    for (int column = 0; column <= kColumns; ++column) {
      const float side = static_cast<float>(column) / kColumns * 2 - 1, out = std::abs(side);
      // The mask spans 0.045 to 0.27 in the middle and 0.205 to 0.34 at the sides; between them
      // this edge dips to about -0.03. The minimum stops the sine at half a turn, past which it
      // would lift the edge.
      const float lower = 0.045f - 0.09f * std::sin(kPi * std::min(1.0f, out * 1.15f)) + 0.16f * out * out * out;
      const float upper = 0.27f + 0.06f * std::sin(kPi * out) + 0.07f * out * out * out;
      const float part = static_cast<float>(row) / kRows, y = Lerp(lower, upper, part), angle = side * 1.25f;
      // 0 on the rim and 1 from the next vertex inwards, since a row is a sixth and a column a
      // fourteenth. Other counts of rows or columns need other factors here.
      const float edge = std::min({1.0f, part * 6, (1 - part) * 6, (1 - out) * 14});
      // Because of the 1.3 the mask narrows more slowly than the head as y leaves 0, and so stands
      // off from it; the inner vertices bulge by another 7%.
      const float reach = std::sqrt(std::max(0.0f, 1 - y * y / (kHead.y * kHead.y * 1.3f))) * (1 + 0.07f * edge);
      const Vec3 at(std::sin(angle) * kHead.x * reach, y, std::cos(angle) * kHead.z * reach);
      made.vertices.push_back({at, Normalized(at / (kHead * kHead)), {side, part}});
    }
  for (std::uint32_t row = 0; row < kRows; ++row)
    for (std::uint32_t column = 0; column < kColumns; ++column) {
      // A row has one vertex more than it has columns, so the one above is 29 further on.
      const std::uint32_t p = row * (kColumns + 1) + column, above = p + kColumns + 1;
      made.indices.insert(made.indices.end(), {p, p + 1, above, p + 1, above + 1, above});
    }
  return made;
}

// Flares upwards; its points end in balls.
Mesh crown(Numbers n) {
  const float radius = n[0], height = n[1], thickness = radius * 0.12f;
  const int points = RoundToInt(n[2]), columns = points * 8;
  // Goes up the outside, across the top and down the inside. Two pairs of rows share their place
  // but not their normal, which keeps the upper edges sharp.
  const struct {
    float top, inwards;
    Vec3 lean;  // of the normal: outwards, up
  } rows[] = {{0, 0, {1, 0, 0}}, {1, 0, {1, 0, 0}},  {1, 0, {0, 1, 0}},
              {1, 1, {0, 1, 0}}, {1, 1, {-1, 0, 0}}, {0, 1, {-1, 0, 0}}};
  Mesh made;
  for (const auto& [top, inwards, lean] : rows)
    for (int column = 0; column <= columns; ++column) {
      const float angle = static_cast<float>(column) / static_cast<float>(columns) * 2 * kPi;
      // Of each eight columns, the first is a point with y = 1 and the fifth a valley with y =
      // 0.42. The last column repeats the first and closes the ring.
      const float rise = std::abs(static_cast<float>(column % 8) / 4 - 1), y = top * (0.42f + 0.58f * rise);
      const Vec3 out(std::cos(angle), 0, std::sin(angle));
      made.vertices.push_back(
          {out * (radius * (1 + 0.5f * y) - thickness * inwards) + kUp * (y * height), out * lean.x + kUp * lean.y});
    }
  const auto stride = static_cast<std::uint32_t>(columns) + 1;
  for (std::uint32_t row = 0; row + 1 < std::size(rows); ++row)
    for (std::uint32_t column = 0; column + 1 < stride; ++column) {
      const std::uint32_t p = row * stride + column, above = p + stride;
      made.indices.insert(made.indices.end(), {p, above, p + 1, p + 1, above, above + 1});
    }
  for (int i = 0; i < points; ++i) {
    const float angle = static_cast<float>(i) / static_cast<float>(points) * 2 * kPi;
    Mat4 place(1);
    // The wall has flared to 1 + 0.5 of the radius at y = 1, so 1.5 must follow that factor, or
    // the balls leave their points.
    place[3] = Vec4(std::cos(angle) * radius * 1.5f, height, std::sin(angle) * radius * 1.5f, 1);
    made.Append(Sphere(radius * 0.2f, 10, 6), place);
  }
  return made;
}

// The chain stops at the first call that gives false, and the words after it are then not entered.
const bool kAreEntered = EnterMeshWord({"mouth", "curve", mouth}) && EnterMeshWord({"brow", "", brow}) &&
                         EnterMeshWord({"lashes", "", lashes}) && EnterMeshWord({"leg", "", leg}) &&
                         EnterMeshWord({"eyeMask", "", eyeMask}) &&
                         EnterMeshWord({"crown", "radius height points:1..50", crown});

}  // namespace

}  // namespace Game
