// The forms of the board and of what stands on it, as words for template files.
#include <algorithm>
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

// A felt edge round a board of so many cells. Its seam runs along the middle.
Mesh trayRim(Numbers n) {
  constexpr float kHeight = 0.235f;
  const float half = n[2] / 2;
  std::vector<Vec3> points = roundedRectangle(Vec2(n[0], n[1]) * 0.5f + half, half + 0.33f, 0.02f, 8);
  points.push_back(points[1]);  // overlaps, so that its ends can't be seen
  return Tube(points, [&](float, float, float) { return half; },
              {.segments = 20, .scale = {1, kHeight / half}, .squareness = 3.2f});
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
  const float half = n[2] / 2;
  return stitches(roundedRectangle(Vec2(n[0], n[1]) * 0.5f + half, half + 0.33f, 0.252f, 8), 0.34f, 0.034f);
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

// A straight one along x.
Mesh seam(Numbers n) {
  const std::array<Vec3, 2> line{Vec3(-n[0] / 2, 0, 0), Vec3(n[0] / 2, 0, 0)};
  return stitches(line, n[1], 0.034f);
}

// The holes of a sewing button, as flat spots that lie on it.
Mesh buttonHoles(Numbers n) {
  const std::array<Vec2, 2> disc{Vec2(n[1], 0), Vec2(0.0001f, 0)};
  Mesh all;
  for (const float x : {-n[0], n[0]})
    for (const float z : {-n[0], n[0]}) all.Append(Lathe(disc, 8), at({x, 0, z}));
  return all;
}

std::vector<Vec3> cells(Numbers n) {  // x z x z ...
  std::vector<Vec3> all;
  for (std::size_t i = 0; i + 1 < n.size(); i += 2) all.emplace_back(n[i], 0, n[i + 1]);
  return all;
}

// From edge to edge of the cells of a body.
std::vector<Vec3> iceLine(std::vector<Vec3> line) {
  constexpr float kReach = 0.43f;
  if (line.empty()) return line;
  const Vec3 first = line.front(), last = line.back();
  const Vec3 ahead = line.size() > 1 ? first - line[1] : -kRight,
             behind = line.size() > 1 ? last - *(line.end() - 2) : kRight;
  if (line.size() == 1) line.push_back(last);
  line.front() += Normalized(ahead) * kReach;
  line.back() += Normalized(behind) * kReach;
  return Smooth(line, 0.42f, 0.12f);
}

Mesh ice(Numbers n) {
  std::vector<Vec3> line = iceLine(cells(n));
  for (Vec3& point : line) point.y = 0.33f;
  for (int end = 0; end < 2; ++end) {
    const Vec3 last = line.back(), outwards = Normalized(last - *(line.end() - 2));
    line.pop_back();
    for (const float inwards : {0.09f, 0.05f, 0.02f, 0.005f, 0.0f, -0.001f}) line.push_back(last - outwards * inwards);
    std::ranges::reverse(line);
  }
  const auto radius = [](float, float distance, float length) {
    constexpr float kRound = 0.12f;
    const float fromEnd = std::min(distance, length - distance), t = std::max(0.0f, (kRound - fromEnd) / kRound);
    return fromEnd < 0.0005f ? 0.001f : 0.455f * (std::sqrt(std::max(0.0f, 1 - t * t)) * 0.22f + 0.78f);
  };
  return Tube(line, radius, {.segments = 24, .scale = {1, 0.8f}, .squareness = 4});
}

Mesh iceShade(Numbers n) {
  Mesh shade;
  LayRibbon(shade, iceLine(cells(n)), 0.5f, 0.01f);
  return shade;
}

// On both far corners of the ice.
Mesh snow(Numbers n) {
  const std::vector<Vec3> all = cells(n);
  Mesh flakes;
  for (const float side : {-1.0f, 1.0f}) {
    const auto corner = std::ranges::max_element(all, {}, [&](Vec3 cell) { return cell.z + cell.x * side; });
    if (corner == all.end()) break;
    const bool isEnd = corner == all.begin() || corner + 1 == all.end();
    const Vec3 inwards = isEnd ? Vec3(0) : Vec3(-0.1f, 0, -0.08f);  // a bend is round
    for (const Vec4 flake :
         {Vec4(0.3f, 0.64f, 0.26f, 0.15f), {0.13f, 0.66f, 0.31f, 0.11f}, {0.39f, 0.6f, 0.1f, 0.1f}}) {
      Mat4 ball = at(*corner + Vec3((flake.x + inwards.x) * side, flake.y, flake.z + inwards.z));
      ball[0][0] = flake.w * 1.15f;
      ball[1][1] = flake.w * 0.62f;
      ball[2][2] = flake.w;
      flakes.Append(Sphere(1, 12, 7), ball);
    }
  }
  return flakes;
}

// Four that stand at (+-x, +-z).
Mesh posts(Numbers n) {
  Mesh all;
  for (const float x : {-n[0], n[0]})
    for (const float z : {-n[1], n[1]}) all.Append(RoundedBox({n[2], n[3], n[2]}, n[2] * 0.4f, 2), at({x, 0, z}));
  return all;
}
Mesh lidPlanks(Numbers n) {
  constexpr int kCount = 3;
  const float depth = n[1] / kCount;
  Mesh all;
  for (int i = 0; i < kCount; ++i)
    all.Append(RoundedBox({n[0], 0.2f, depth - 0.04f}, 0.07f, 2), at({0, 0, static_cast<float>(i - 1) * depth}));
  return all;
}

// A piece of a shape over many cells. `joined`: the sum of 2 right, 4 up, 8 left, 16 down, 32 down-right, 64 up-right,
// 128 up-left, 256 down-left.
bool isJoined(int joined, Vec2i side) {
  constexpr int kBits[3][3] = {{256, 8, 128}, {16, 1, 4}, {32, 2, 64}};  // by x, then by z
  return joined & kBits[side.x + 1][side.y + 1];
}
Mesh joinedBox(Numbers n) {
  const float width = n[0], height = n[1], radius = n[2], reach = 0.5f + radius;  // below the neighbour's soft edge
  Mesh all = RoundedBox({width, height, width}, radius, 2);
  for (int x = -1; x <= 1; ++x)
    for (int z = -1; z <= 1; ++z) {
      if ((x == 0 && z == 0) || !isJoined(RoundToInt(n[3]), {x, z})) continue;
      const Vec3 side(x, 0, z), size(x != 0 ? reach : width, height, z != 0 ? reach : width);
      all.Append(RoundedBox(size, radius, 2), at(side * (reach / 2)));
    }
  return all;
}
// Casters below the corners that stick out.
Mesh casters(Numbers n) {
  Mesh all;
  for (const int x : {-1, 1})
    for (const int z : {-1, 1})
      if (!isJoined(RoundToInt(n[2]), {x, 0}) && !isJoined(RoundToInt(n[2]), {0, z}))
        all.Append(Sphere(n[1], 12, 8), at(Vec3(x, 0, z) * n[0]));
  return all;
}

Mesh blockShade(Numbers n) {
  return Quad(Vec2(n[0], n[1]) * 0.5f + 0.14f);
}
// Hangs from the near edge: what slides into a hole there would be seen below the board.
Mesh trayCurtain(Numbers n) {
  constexpr float kTop = -0.33f, kBottom = -20;  // below the tray's shade
  const float near = -n[1] / 2 - n[2] / 2, side = n[0] / 2 + n[2];
  Mesh curtain;
  for (const float y : {kTop, kBottom})
    for (const float x : {-side, side}) curtain.vertices.push_back({{x, y, near}, -kForward});
  curtain.indices = {0, 1, 2, 1, 3, 2};
  return curtain;
}

// Falls towards the player. It leaves out the board itself, or it would lie over what is seen through the holes.
Mesh trayShade(Numbers n) {
  const Vec2 inner = Vec2(n[0], n[1]) * 0.5f, outer = inner + 1.17f, shift(0, -0.35f);
  Mesh shade;
  for (const Vec2 corner : {Vec2(1, 1), Vec2(-1, 1), Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1)})
    for (const Vec2 at : {corner * inner, corner * outer + shift})
      shade.vertices.push_back({{at.x, 0, at.y}, kUp, (at - shift) / outer});
  for (std::uint32_t i = 0; i < 8; i += 2)
    shade.indices.insert(shade.indices.end(), {i, i + 3, i + 1, i, i + 2, i + 3});
  return shade;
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

const bool kAreEntered =
    EnterMeshWord({"tile", "width bevel", [](Numbers n) { return Tile(n[0], n[1]); }}) &&
    EnterMeshWord({"checkerboard", "cellsWide:1..50 cellsDeep:1..50 first:0..1", checkerboard}) &&
    EnterMeshWord({"trayRim", "cellsWide:1..50 cellsDeep:1..50 width", trayRim}) &&
    EnterMeshWord({"traySeam", "cellsWide:1..50 cellsDeep:1..50 width", traySeam}) &&
    EnterMeshWord({"seam", "length:0.1..100 period:0.1..10", seam}) &&
    EnterMeshWord({"posts", "x z width height", posts}) && EnterMeshWord({"lidPlanks", "width depth", lidPlanks}) &&
    EnterMeshWord({"buttonHoles", "distance radius", buttonHoles}) &&
    EnterMeshWord({"joinedBox", "width height radius joined:0..511", joinedBox}) &&
    EnterMeshWord({"casters", "distance radius joined:0..511", casters}) &&
    EnterMeshWord({"blockShade", "cellsWide cellsDeep", blockShade}) &&
    EnterMeshWord({"trayCurtain", "cellsWide cellsDeep rim", trayCurtain}) &&
    EnterMeshWord({"trayShade", "cellsWide cellsDeep", trayShade}) && EnterMeshWord({"fuse", "", fuse}) &&
    EnterMeshWord({"spark", "", spark}) && EnterMeshWord({"ice", "x z ...", ice}) &&
    EnterMeshWord({"iceShade", "x z ...", iceShade}) && EnterMeshWord({"snow", "x z ...", snow});

}  // namespace

}  // namespace Game
