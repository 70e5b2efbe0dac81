// The forms of the board and of what stands on it, as words for template files.
#include <array>

#include "engine/graphics/Library.h"
#include "engine/graphics/MeshShapes.h"

namespace Game {

using namespace Vesko;
using namespace Vesko::MeshShapes;

namespace {

using Numbers = std::span<const float>;

Mat4 at(Vec3 place) {
  Mat4 result(1);
  result[3] = Vec4(place, 1);
  return result;
}

// Clockwise from the right, closed.
std::vector<Vec3> roundedRectangle(Vec2 halfSize, float radius, float height, int cornerSteps) {
  std::vector<Vec3> points;
  for (int quarter = 0; quarter < 4; ++quarter) {
    const Vec2 corner = (halfSize - radius) * Vec2(quarter == 0 || quarter == 3 ? 1 : -1, quarter < 2 ? 1 : -1);
    for (int i = 0; i <= cornerSteps; ++i) {
      const float angle =
          (static_cast<float>(quarter) + static_cast<float>(i) / static_cast<float>(cornerSteps)) * kPi / 2;
      points.emplace_back(corner.x + radius * std::cos(angle), height, corner.y + radius * std::sin(angle));
    }
  }
  points.push_back(points.front());
  return points;
}

// A felt edge round a board of so many cells.
Mesh trayRim(Numbers n) {
  std::vector<Vec3> points = roundedRectangle(Vec2(n[0], n[1]) * 0.5f + 0.25f, 0.56f, 0.02f, 8);
  points.push_back(points[1]);  // overlaps, so that its ends can't be seen
  return Tube(points, [](float, float, float) { return 0.235f; }, {.segments = 20, .squareness = 3.2f});
}

Mesh stitches(std::span<const Vec3> line, float period, float thickness) {
  float length = 0;
  for (std::size_t i = 1; i < line.size(); ++i) length += glm::distance(line[i], line[i - 1]);
  const int count = RoundToInt(length / period);
  const std::vector<Vec3> even = Smooth(line, 0, length / static_cast<float>(count * 8));
  Mesh all;
  for (std::size_t i = 0; i + 4 < even.size(); i += 8) {
    const Vec3 bulge(0, thickness * 0.45f, 0);
    const std::array<Vec3, 3> stitch{even[i], even[i + 2] + bulge, even[i + 4]};
    all.Append(Tube(stitch, [&](float, float, float) { return thickness; }, {.segments = 6}));
  }
  return all;
}

Mesh traySeam(Numbers n) {
  return stitches(roundedRectangle(Vec2(n[0], n[1]) * 0.5f + 0.26f, 0.57f, 0.252f, 8), 0.34f, 0.034f);
}

// Every second tile of a board, with its origin in the middle.
Mesh checkerboard(Numbers n) {
  const int width = RoundToInt(n[0]), height = RoundToInt(n[1]), first = RoundToInt(n[2]);
  const Mesh tile = Tile(0.965f, 0.055f);
  Mesh all;
  for (int x = 0; x < width; ++x)
    for (int z = 0; z < height; ++z)
      if ((x + z) % 2 == first) all.Append(tile, at(Vec3(x, 0, z) - Vec3(n[0] - 1, 0, n[1] - 1) * 0.5f));
  return all;
}

// The holes of a sewing button, as flat spots that lie on it.
Mesh buttonHoles(Numbers n) {
  const std::array<Vec2, 2> disc{Vec2(n[1], 0), Vec2(0.0001f, 0)};
  Mesh all;
  for (const float x : {-n[0], n[0]})
    for (const float z : {-n[0], n[0]}) all.Append(Lathe(disc, 8), at({x, 0, z}));
  return all;
}

// A crate over `width` x `depth` cells is made of three woods.
constexpr float kCrateMargin = 0.06f;

Mesh crateBox(Numbers n) {
  return RoundedBox({n[0] - 2 * kCrateMargin, 0.56f, n[1] - 0.14f}, 0.06f, 1);
}
Mesh cratePlanks(Numbers n) {
  const float width = n[0] - kCrateMargin;
  Mesh all;
  const int count = RoundToInt(n[1] * 3);
  const float step = (n[1] - 0.145f) / static_cast<float>(count);
  for (int i = 0; i < count; ++i) {
    const float z = (static_cast<float>(i) - static_cast<float>(count - 1) / 2) * step;
    all.Append(RoundedBox({width - 0.08f, 0.08f, step - 0.025f}, 0.035f, 1), at({0, 0.575f, z}));
  }
  for (const float height : {0.17f, 0.43f})
    all.Append(RoundedBox({width - 0.05f, 0.23f, 0.06f}, 0.028f, 1), at({0, height, 0.07f - n[1] / 2}));
  return all;
}
Mesh crateFrames(Numbers n) {
  Mesh all;
  for (const float side : {-1.0f, 1.0f})
    all.Append(RoundedBox({0.17f, 0.62f, n[1] - 0.02f}, 0.045f, 2),
               at({side * ((n[0] - kCrateMargin) / 2 - 0.085f), 0.33f, 0}));
  return all;
}
Mesh crateNails(Numbers n) {
  Mesh all, nail;
  nail.Append(Dome(8, 2), glm::mat4(0.032f, 0, 0, 0, 0, 0.032f, 0, 0, 0, 0, 0.032f, 0, 0, 0, 0, 1));
  for (const float x : {-1.0f, 1.0f})
    for (const float z : {-1.0f, 1.0f})
      all.Append(nail, at({x * ((n[0] - kCrateMargin) / 2 - 0.085f), 0.637f, z * (n[1] / 2 - 0.17f)}));
  return all;
}

// Ice round a body that lies on these cells: x z x z ...
Mesh ice(Numbers n) {
  std::vector<Vec3> line;
  for (std::size_t i = 0; i + 1 < n.size(); i += 2) line.emplace_back(n[i], 0.33f, n[i + 1]);
  if (line.size() < 2) line.push_back(line.front());
  const auto lengthen = [&](Vec3& end, Vec3 before) {
    end += (end == before ? kRight : Normalized(end - before)) * 0.43f;
  };
  const Vec3 first = line[0], second = line[1];
  lengthen(line.back(), line[line.size() - 2]);
  lengthen(line.front(), first == second ? first + kRight : second);
  std::vector<Vec3> way = Smooth(line, 0.42f, 0.06f);
  const Vec3 start = way.front(), end = way.back();
  way.insert(way.begin(), Lerp(start, way[1], 0.02f));  // closes its ends
  way.front() = start - Normalized(way[2] - start) * 0.001f;
  way.push_back(end + Normalized(end - way[way.size() - 2]) * 0.001f);
  const auto radius = [](float, float distance, float length) {
    const float fromEnd = std::min(distance, length - distance), round = 0.12f;
    if (fromEnd < 0.0005f) return 0.001f;
    if (fromEnd >= round) return 0.455f;
    const float t = (round - fromEnd) / round;
    return 0.455f * (std::sqrt(1 - t * t) * 0.22f + 0.78f);
  };
  return Tube(way, radius, {.segments = 28, .scale = {1, 0.8f}, .squareness = 4});
}

Mesh blockShade(Numbers n) {
  return Quad(Vec2(n[0], n[1]) * 0.5f + 0.14f);
}
Mesh trayShade(Numbers n) {
  return Quad(Vec2(n[0], n[1]) * 0.5f + 1.17f);
}

Mesh fuse(Numbers) {
  const std::array<Vec3, 4> line{Vec3(0, 0.44f, 0), {0, 0.55f, 0}, {0.1f, 0.61f, -0.02f}, {0.16f, 0.57f, -0.05f}};
  return Tube(Smooth(line, 0.08f, 0.03f), [](float, float, float) { return 0.028f; }, {.segments = 7});
}

Mesh spark(Numbers) {
  constexpr int kRays = 8;
  Mesh all = Sphere(0.062f, 8, 5);
  for (int i = 0; i < kRays; ++i) {
    const float angle = static_cast<float>(i) * 2 * kPi / kRays;
    const Vec3 end(std::cos(angle) * 0.13f, std::sin(angle) * 0.13f, 0);
    const std::array<Vec3, 2> ray{end * 0.5f, end};
    all.Append(Tube(ray, [](float part, float, float) { return 0.02f * (1 - part * 0.8f); }, {.segments = 4}));
  }
  return all;
}

const bool kAreEntered = EnterMeshWord({"tile", "width bevel", [](Numbers n) { return Tile(n[0], n[1]); }}) &&
                         EnterMeshWord({"checkerboard", "cellsWide cellsDeep first", checkerboard}) &&
                         EnterMeshWord({"trayRim", "cellsWide cellsDeep", trayRim}) &&
                         EnterMeshWord({"traySeam", "cellsWide cellsDeep", traySeam}) &&
                         EnterMeshWord({"buttonHoles", "distance radius", buttonHoles}) &&
                         EnterMeshWord({"crateBox", "cellsWide cellsDeep", crateBox}) &&
                         EnterMeshWord({"cratePlanks", "cellsWide cellsDeep", cratePlanks}) &&
                         EnterMeshWord({"crateFrames", "cellsWide cellsDeep", crateFrames}) &&
                         EnterMeshWord({"crateNails", "cellsWide cellsDeep", crateNails}) &&
                         EnterMeshWord({"blockShade", "cellsWide cellsDeep", blockShade}) &&
                         EnterMeshWord({"trayShade", "cellsWide cellsDeep", trayShade}) &&
                         EnterMeshWord({"fuse", "", fuse}) && EnterMeshWord({"spark", "", spark}) &&
                         EnterMeshWord({"ice", "x z ...", ice});

}  // namespace

}  // namespace Game
