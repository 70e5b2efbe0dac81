// Pieces of things that cover any group of cells, and other blocks of the board, as words for template files.
#include "core/grid/TileGenerator8.h"
#include "engine/graphics/Library.h"
#include "engine/graphics/MeshShapes.h"

namespace Game {

using namespace Vesko;
using namespace Vesko::MeshShapes;

namespace {

using Numbers = std::span<const float>;

Mat4 at(Vec3 place) {
  return glm::translate(Mat4(1), place);
}

Vec2 turned(Vec2 at, int quarters) {
  for (; quarters > 0; --quarters) at = {-at.y, at.x};
  return at;
}

// What a quarter of a cell borders on: its first side, counted from the right over the top, its second, and the corner.
struct Quarter {
  bool first, second, corner;
};
Quarter quarterOf(float kind, int number) {
  constexpr std::size_t kAround[] = {4, 3, 2, 1, 0, 7, 6, 5};  // right, up-right, up, ... in a NeighborPattern
  const NeighborPattern neighbors = PatternOf(RoundToInt(kind));
  const auto joins = [&](int step) { return neighbors[kAround[(number * 2 + step) % 8]]; };
  return {joins(0), joins(2), joins(1)};
}

struct EdgePoint {
  Vec2 at, outwards;  // 0: on the border of the cell, where a neighbour goes on
};
// Round the first quarter, from its first side to its second.
std::vector<EdgePoint> edgeOf(Quarter quarter, float gap, float radius) {
  const float edge = 0.5f - gap;
  const auto& [first, second, corner] = quarter;
  std::vector<EdgePoint> all;
  const auto bend = [&](Vec2 center, float size, float from, float side) {
    constexpr int kSteps = 5;
    for (int i = 0; i <= kSteps; ++i) {
      const float angle = (from + side * static_cast<float>(i) / kSteps) * kPi / 2;
      const Vec2 way(std::cos(angle), std::sin(angle));
      all.push_back({center + way * size, way * side});
    }
  };
  all.push_back(first ? EdgePoint{{0.5f, 0}, {0, 0}} : EdgePoint{{edge, 0}, {1, 0}});
  if (first && second && corner)
    all.push_back({{0.5f, 0.5f}, {0, 0}});
  else if (first && second)
    bend(Vec2(0.5f), gap, 3, -1);
  else if (first)
    all.push_back({{0.5f, edge}, {0, 1}});
  else if (second)
    all.push_back({{edge, 0.5f}, {1, 0}});
  else
    bend(Vec2(edge - radius), radius, 0, 1);
  all.push_back(second ? EdgePoint{{0, 0.5f}, {0, 0}} : EdgePoint{{0, edge}, {0, 1}});
  return all;
}

// A soft block over one cell that runs on where it has neighbours: see GetTile. Its origin lies on the ground.
Mesh joined(Numbers n) {
  constexpr std::uint32_t kRows = 4;  // down the side; the last one stands on the ground
  const float height = n[1], bevel = n[4];
  Mesh mesh;
  for (int number = 0; number < 4; ++number) {
    const std::vector<EdgePoint> edge = edgeOf(quarterOf(n[0], number), n[2], n[3]);
    const auto middle = static_cast<std::uint32_t>(mesh.vertices.size());
    mesh.vertices.push_back({{0, height, 0}});
    for (const auto& [at, outwards] : edge)
      for (std::uint32_t row = 0; row <= kRows; ++row) {
        const bool isOpen = outwards == Vec2(0);
        const float lean = isOpen ? 0 : std::min(1.0f, static_cast<float>(row) / (kRows - 1)) * kPi / 2;
        const Vec2 place = turned(at - outwards * (bevel * (1 - std::sin(lean))), number),
                   way = turned(outwards, number) * std::sin(lean);
        const float y = row == kRows && !isOpen ? 0 : height - bevel * (1 - std::cos(lean));
        mesh.vertices.push_back({{place.x, y, place.y}, {way.x, std::cos(lean), way.y}});
      }
    for (std::uint32_t i = 0; i + 1 < edge.size(); ++i) {
      const std::uint32_t here = middle + 1 + i * (kRows + 1), next = here + kRows + 1;
      mesh.indices.insert(mesh.indices.end(), {middle, next, here});
      if (edge[i].outwards == Vec2(0) || edge[i + 1].outwards == Vec2(0)) continue;
      for (std::uint32_t row = 0; row < kRows; ++row)
        mesh.indices.insert(mesh.indices.end(),
                            {here + row, next + row, here + row + 1, next + row, next + row + 1, here + row + 1});
    }
  }
  return mesh;
}

// The boards along the free edges of such a block, and posts at its corners.
Mesh joinedFrame(Numbers n) {
  constexpr float kThickness = 0.14f;
  const float height = n[1], edge = 0.5f - n[2], width = n[3];
  Mesh all;
  const auto add = [&](int number, Vec2 from, Vec2 to, float thickness) {
    const Vec2 a = turned(from, number), b = turned(to, number), size = glm::abs(b - a), middle = (a + b) * 0.5f;
    all.Append(RoundedBox({size.x, thickness, size.y}, 0.035f, 1), at({middle.x, height - thickness / 2, middle.y}));
  };
  for (int number = 0; number < 4; ++number) {
    const auto [first, second, between] = quarterOf(n[0], number);
    const bool previous = quarterOf(n[0], (number + 3) % 4).first;
    constexpr float kOver = 0.04f;  // so that the round ends of two boards can't be seen
    if (!first)
      add(number, {edge - width, previous ? -0.5f - kOver : -edge}, {edge, second ? 0.5f + kOver : edge}, kThickness);
    if (!first && !second) add(number, Vec2(edge - width), Vec2(edge), height);
    if (first && second && !between) add(number, Vec2(edge - width), Vec2(0.5f + kOver), kThickness);
  }
  return all;
}

Mesh joinedNails(Numbers n) {
  const float at = 0.5f - n[2] - n[3] / 2;
  Mesh all;
  for (int number = 0; number < 4; ++number) {
    const auto [first, second, between] = quarterOf(n[0], number);
    if (first || second) continue;
    const Vec2 place = turned(Vec2(at), number);
    all.Append(Dome(8, 2), Mat4(0.035f, 0, 0, 0, 0, 0.035f, 0, 0, 0, 0, 0.035f, 0, place.x, n[1] - 0.003f, place.y, 1));
  }
  return all;
}

// Boards along x that close a cell.
Mesh boards(Numbers n) {
  const int count = RoundToInt(n[0]);
  const float step = 1 / static_cast<float>(count);
  Mesh all;
  for (int i = 0; i < count; ++i)
    all.Append(RoundedBox({n[1], n[2], step - 0.025f}, 0.03f, 1),
               at({0, 0, (static_cast<float>(i) + 0.5f) * step - 0.5f}));
  return all;
}

// Yarn wound to a square bale along x.
Mesh skein(Numbers n) {
  const float half = n[0] / 2, radius = n[1] / 2, round = n[3];
  std::vector<Vec3> line;
  for (const float part : {0.0f, 0.01f, 0.1f, 0.3f, 0.6f, 1.0f}) line.emplace_back(part * round - half, 0, 0);
  for (std::size_t i = line.size(); i > 0; --i) line.push_back(-line[i - 1]);
  const auto radiusAt = [&](float, float distance, float length) {
    const float fromEnd = std::min(distance, length - distance), t = std::max(0.0f, 1 - fromEnd / round);
    return fromEnd < 0.0001f ? 0.001f : radius - round * (1 - std::sqrt(1 - t * t));
  };
  return Tube(line, radiusAt, {.segments = 28, .scale = {1, n[2] / n[1]}, .squareness = 4});
}

// A square mat of yarn laid round and round.
Mesh mat(Numbers n) {
  constexpr int kAround = 40, kRows = 6;
  const float half = n[0] / 2;
  Mesh mesh;
  for (int row = 0; row <= kRows; ++row)
    for (int i = 0; i <= kAround; ++i) {
      const float part = static_cast<float>(i) / kAround, c = std::cos(part * 2 * kPi), s = std::sin(part * 2 * kPi);
      const float out = std::min(1.0f, static_cast<float>(row) / (kRows - 1)), power = 2 + 7 * out;
      const float reach =
          half * out * std::pow(std::pow(std::abs(c), power) + std::pow(std::abs(s), power), -1 / power);
      const float y = row == kRows ? 0 : row == kRows - 1 ? n[1] * 0.6f : n[1];
      const Vec3 way(c, 0, s);
      mesh.vertices.push_back(
          {{c * reach, y, s * reach}, row < kRows - 1 ? kUp : Normalized(way + kUp), {part, half * out}, way});
    }
  for (std::uint32_t row = 0; row < kRows; ++row)
    for (std::uint32_t i = 0; i < kAround; ++i) {
      const std::uint32_t p = row * (kAround + 1) + i, q = p + kAround + 1;
      mesh.indices.insert(mesh.indices.end(), {p, p + 1, q, p + 1, q + 1, q});
    }
  return mesh;
}

// A block over so many cells, with its origin in their middle.
Mesh block(Numbers n) {
  return RoundedBox({n[0] - 2 * n[3], n[2], n[1] - 2 * n[3]}, n[4], 2);
}

// A flat bar along x that begins at its origin and ends with a lip.
Mesh gateBar(Numbers n) {
  const float length = n[0], width = n[1];
  Mesh all;
  all.Append(RoundedBox({length, 0.1f, width}, 0.045f, 1), at({length / 2, 0.05f, 0}));
  all.Append(RoundedBox({0.1f, 0.36f, width + 0.06f}, 0.045f, 1), at({length - 0.05f, 0.18f, 0}));
  return all;
}

// The marks of a tape measure over one cell, along the near edge.
Mesh tapeMarks(Numbers n) {
  constexpr int kCount = 8;
  Mesh all;
  for (int i = 0; i < kCount; ++i) {
    const float length = i % 4 == 2 ? 0.24f : i % 2 == 0 ? 0.18f : 0.11f;
    all.Append(Quad({0.014f, length / 2}),
               at({(static_cast<float>(i) + 0.5f) / kCount - 0.5f, 0, (length - n[0]) / 2}));
  }
  return all;
}

// A wall of small stones. From each damage on some are gone and others have sunk.
Mesh stones(Numbers n) {
  struct Stone {
    float x, z, width, heights[3];  // whole, damaged, nearly gone
  };
  constexpr Stone kStones[] = {
      {-0.235f, 0.315f, 0.45f, {0.5f, 0.5f, 0.16f}}, {0.235f, 0.315f, 0.45f, {0.5f, 0.2f, 0}},
      {-0.35f, 0, 0.22f, {0.5f, 0.5f, 0.34f}},       {0, 0, 0.46f, {0.5f, 0.5f, 0.44f}},
      {0.35f, 0, 0.22f, {0.5f, 0.36f, 0.2f}},        {-0.235f, -0.315f, 0.45f, {0.5f, 0.26f, 0}},
      {0.235f, -0.315f, 0.45f, {0.5f, 0.5f, 0.3f}},
  };
  const int damage = RoundToInt(n[0]);
  Mesh all;
  for (const Stone& one : kStones)
    if (const float height = one.heights[damage]; height > 0)
      all.Append(RoundedBox({one.width, height, 0.3f}, 0.075f, 1), at({one.x, height / 2, one.z}));
  return all;
}

const bool kAreEntered =
    EnterMeshWord({"joined", "kind:0..511 height gap corner bevel", joined}) &&
    EnterMeshWord({"joinedFrame", "kind:0..511 height gap width", joinedFrame}) &&
    EnterMeshWord({"joinedNails", "kind:0..511 height gap width", joinedNails}) &&
    EnterMeshWord({"boards", "count:1..50 length thickness", boards}) &&
    EnterMeshWord({"skein", "length width height round", skein}) && EnterMeshWord({"mat", "size height", mat}) &&
    EnterMeshWord({"block", "cellsWide cellsDeep height gap radius", block}) &&
    EnterMeshWord({"gateBar", "length width", gateBar}) && EnterMeshWord({"tapeMarks", "width", tapeMarks}) &&
    EnterMeshWord({"stones", "damage:0..2", stones});

}  // namespace

}  // namespace Game
