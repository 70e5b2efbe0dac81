/*
 * Builds meshes from numbers, with normals, texture places and, for most yarn-like shapes,
 * tangents. Most makers lay down rows of vertices and let addGrid join them into triangles, so the
 * order of the rows decides which side is the outside. Lathe turns a profile for Sphere and Dome;
 * Cord and Chain first send their corners through Smooth and then wrap a Tube round the line, and
 * Plate smooths its outline in the same way. Rows that close on themselves repeat their first
 * vertex at the end, so that the texture can run on to its full length there.
 */
#include "engine/graphics/MeshShapes.h"

#include <algorithm>
#include <array>

namespace Vesko::MeshShapes {

namespace {

// Rows of `columns` vertices each become a surface; `flipped` shows its other side.
void addGrid(Mesh& mesh, std::uint32_t first, int rows, int columns, bool flipped = false) {
  // The vertices must already lie row by row from `first` on. With 3 columns the first square
  // becomes 0 3 1 and 1 3 4; flipped it is 0 1 3 and 1 4 3. Fewer than two rows give nothing.
  const auto m = static_cast<std::uint32_t>(columns);
  for (std::uint32_t row = 0; row + 1 < static_cast<std::uint32_t>(rows); ++row)
    for (std::uint32_t column = 0; column + 1 < m; ++column) {
      const std::uint32_t p = first + row * m + column;
      const std::uint32_t corners[] = {p, p + m, p + 1, p + 1, p + m, p + m + 1};
      for (int i = 0; i < 6; i += 3) {
        mesh.indices.push_back(corners[i]);
        mesh.indices.push_back(corners[i + (flipped ? 2 : 1)]);
        mesh.indices.push_back(corners[i + (flipped ? 1 : 2)]);
      }
    }
}

}  // namespace

// A cube whose faces are pushed out from an inner box: the segments all go into the round edges.
Mesh RoundedBox(Vec3 size, float radius, int segments) {
  // Each face is a grid of 2 * (segments + 1) steps a side: with 4 segments 10 steps, so 600
  // vertices in all. `segments` must be at least 1, as it is divided by.
  Mesh mesh;
  const Vec3 inner = size * 0.5f - radius;
  std::vector<std::pair<float, float>> steps;  // side of the inner box, and the angle there
  // The angle runs from -1 to 0 at one side of the inner box and from 0 to 1 at the other. Both
  // sides have a step with angle 0, and the flat part of the face is stretched between those two.
  for (int i = 0; i <= segments; ++i)
    steps.emplace_back(-1.0f, static_cast<float>(i) / static_cast<float>(segments) - 1);
  for (int i = 0; i <= segments; ++i) steps.emplace_back(1.0f, static_cast<float>(i) / static_cast<float>(segments));
  for (int a = 0; a < 3; ++a)
    for (const float side : {1.0f, -1.0f}) {
      const int b = (a + 1) % 3, c = (a + 2) % 3;
      const auto first = static_cast<std::uint32_t>(mesh.vertices.size());
      for (const auto& [sideC, angleC] : steps)
        for (const auto& [sideB, angleB] : steps) {
          Vec3 direction, corner;
          direction[a] = side;
          // An angle of 1 means 45 degrees, halfway round the edge. There the neighbouring face
          // has the same direction and so the same point and normal, which hides the seam.
          direction[b] = std::tan(angleB * kPi / 4);
          direction[c] = std::tan(angleC * kPi / 4);
          direction = glm::normalize(direction);
          corner[a] = side * inner[a];
          corner[b] = sideB * inner[b];
          corner[c] = sideC * inner[c];
          mesh.vertices.push_back({corner + direction * radius, direction, {sideB, sideC}});
        }
      const int columns = static_cast<int>(steps.size());
      // Seen from outside, the axes b and c turn the other way on the opposite face, so one of the
      // two has to be flipped.
      addGrid(mesh, first, columns, columns, side > 0);
    }
  return mesh;
}

// The profile holds radius and height, and must run upwards along the outside: a line straight up
// gives a normal that points away from the axis, while one that runs down makes the surface look
// inwards.
Mesh Lathe(std::span<const Vec2> profile, int segments) {
  Mesh mesh;
  float length = 0;
  for (std::size_t row = 0; row < profile.size(); ++row) {
    // The normal follows the line between both neighbours, which rounds off the corners. A point
    // given twice makes a hard edge: its first copy sees only the line that arrives, its second
    // only the one that leaves.
    const Vec2 before = profile[row > 0 ? row - 1 : 0], after = profile[std::min(row + 1, profile.size() - 1)];
    const Vec2 along = Normalized(after - before);
    if (row > 0) length += glm::distance(profile[row], profile[row - 1]);
    for (int i = 0; i <= segments; ++i) {
      const float part = static_cast<float>(i) / static_cast<float>(segments), angle = part * 2 * kPi;
      const float c = std::cos(angle), s = std::sin(angle);
      mesh.vertices.push_back({{profile[row].x * c, profile[row].y, profile[row].x * s},
                               {along.y * c, -along.x, along.y * s},
                               {part, length},
                               {-s, 0, c}});
    }
  }
  addGrid(mesh, 0, static_cast<int>(profile.size()), segments + 1);
  return mesh;
}

// An arc from one angle to another, turned round; 0 is the lower pole.
static Mesh arcLathe(float radius, float from, float to, int around, int rows) {
  // At angle 0 the point is (0, -radius), at a quarter turn (radius, 0) and at a half turn (0,
  // radius). Rising angles therefore give the upward profile that Lathe needs.
  std::vector<Vec2> profile;
  for (int i = 0; i <= rows; ++i) {
    const float angle = from + (to - from) * static_cast<float>(i) / static_cast<float>(rows);
    profile.push_back({std::sin(angle) * radius, -std::cos(angle) * radius});
  }
  return Lathe(profile, around);
}

Mesh Sphere(float radius, int around, int rows) {
  return arcLathe(radius, 0, kPi, around, rows);
}
Mesh Dome(int around, int rows) {
  // Only the upper quarter of the arc is turned, so the dome is open below.
  return arcLathe(1, kPi / 2, kPi, around, rows);
}

Mesh Torus(float ringRadius, float tubeRadius, int around, int across, float flatness) {
  Mesh mesh;
  for (int i = 0; i <= around; ++i) {
    const float angle = static_cast<float>(i) / static_cast<float>(around) * 2 * kPi;
    const float c = std::cos(angle), s = std::sin(angle);
    for (int j = 0; j <= across; ++j) {
      const float part = static_cast<float>(j) / static_cast<float>(across);
      const float x = std::cos(part * 2 * kPi), y = std::sin(part * 2 * kPi);
      // Part 0 is the outermost line of the tube and part 0.5 the innermost, which lies at
      // ringRadius - tubeRadius.
      const float radius = ringRadius + tubeRadius * x;
      mesh.vertices.push_back({{radius * c, tubeRadius * y * flatness, radius * s},
                               glm::normalize(Vec3(x * c, y / flatness, x * s)),
                               {part, angle * ringRadius},
                               {-s, 0, c}});
    }
  }
  addGrid(mesh, 0, around + 1, across + 1, true);
  return mesh;
}

Mesh Tube(std::span<const Vec3> points, const TubeRadius& radius, const TubeOptions& options) {
  Mesh mesh;
  const std::size_t count = points.size();
  if (count < 2) return mesh;
  float length = 0, distance = 0;
  // The whole length is needed beforehand, because the radius function is told the part of the
  // way, the distance and the total.
  for (std::size_t i = 1; i < count; ++i) length += glm::distance(points[i], points[i - 1]);

  std::vector<float> radii;
  // The cross product's length is the sine of the angle between them. Under about half a degree
  // `up` would nearly vanish when its part along the tube is taken away, so another direction
  // begins.
  const bool beginsUpright = glm::length(glm::cross(Normalized(points[1] - points[0]), options.up)) < 0.01f;
  Vec3 up = beginsUpright ? kForward : options.up;
  for (std::size_t i = 0; i < count; ++i) {
    const Vec3 along = Normalized(points[std::min(i + 1, count - 1)] - points[i > 0 ? i - 1 : 0]);
    up = Normalized(up - along * glm::dot(up, along));  // carried on, so that the tube does not twist
    const Vec3 side = glm::cross(along, up);
    if (i > 0) distance += glm::distance(points[i], points[i - 1]);
    const float r = radius(length > 0 ? distance / length : 0, distance, length);
    radii.push_back(r);
    for (int j = 0; j <= options.segments; ++j) {
      const float part = static_cast<float>(j) / static_cast<float>(options.segments);
      float x = std::cos(part * 2 * kPi), y = std::sin(part * 2 * kPi);
      Vec2 normal(x / options.scale.x, y / options.scale.y);
      // Pushes the circle out to the curve where |x|^p + |y|^p = 1. With p = 4 at 45 degrees x and
      // y are 0.707, the sum is 0.5, `reach` is 1.19 and both become 0.84. The normal is the slope
      // of that same sum. A squareness of 2 is the circle itself.
      if (options.squareness != 2) {
        const float power = options.squareness, ax = std::abs(x), ay = std::abs(y);
        const float reach = std::pow(std::pow(ax, power) + std::pow(ay, power), -1 / power);
        x *= reach;
        y *= reach;
        normal = {std::copysign(std::pow(std::abs(x), power - 1), x),
                  std::copysign(std::pow(std::abs(y), power - 1), y)};
      }
      mesh.vertices.push_back({points[i] + side * (x * r * options.scale.x) + up * (y * r * options.scale.y),
                               Normalized(side * normal.x + up * normal.y),
                               {part, distance},
                               along});
    }
  }
  // Where the tube narrows its surface leans forward.
  const auto columns = static_cast<std::size_t>(options.segments) + 1;
  // This takes a second pass because the slope needs the radius of the next ring. A radius that
  // falls from 0.2 to 0.1 over a length of 0.1 has slope -1, and the normal then leans forward by
  // 45 degrees. The lower limit of the distance keeps coinciding points from dividing by zero.
  for (std::size_t i = 0; i < count; ++i) {
    const std::size_t before = i > 0 ? i - 1 : 0, after = std::min(i + 1, count - 1);
    const float slope = (radii[after] - radii[before]) / std::max(glm::distance(points[after], points[before]), 1e-4f);
    if (std::abs(slope) < 0.02f) continue;
    for (std::size_t j = 0; j < columns; ++j) {
      MeshVertex& vertex = mesh.vertices[i * columns + j];
      vertex.normal = Normalized(vertex.normal - vertex.tangent * slope);
    }
  }
  addGrid(mesh, 0, static_cast<int>(count), options.segments + 1);
  return mesh;
}

// Needs at least two corners. When the first and last meet the cord is a closed ring of even
// width; otherwise both ends are rounded.
Mesh Cord(std::span<const Vec3> corners, float radius, float bend) {
  std::vector<Vec3> line = Smooth(corners, bend, std::max(0.05f, radius * 0.6f));
  const bool isClosed = glm::distance(line.front(), line.back()) < 1e-4f;
  for (int end = 0; end < 2 && !isClosed; ++end) {
    // Points closer to the end than the radius make way for six that crowd towards the tip, where
    // the rounding is steepest. The line is then reversed so that the second pass treats the other
    // end, and two reversals restore its direction.
    const Vec3 last = line.back(), outwards = Normalized(last - *(line.end() - 2));
    while (line.size() > 1 && glm::distance(line.back(), last) < radius) line.pop_back();
    for (const float inwards : {1.0f, 0.7f, 0.4f, 0.15f, 0.03f, 0.0f})
      line.push_back(last - outwards * (radius * inwards));
    std::ranges::reverse(line);
  }
  const auto width = [&](float, float distance, float length) {
    // Gives a half circle at each end. With radius 0.1 and a distance of 0.04 `inwards` is 0.6, so
    // the width is 0.1 * 0.8 = 0.08; at the very tip it is 0.
    const float inwards = 1 - std::min(1.0f, std::min(distance, length - distance) / radius);
    return isClosed ? radius : radius * std::sqrt(std::max(0.0f, 1 - inwards * inwards));
  };
  return Tube(line, width, {.segments = radius < 0.06f ? 7 : 11});
}

Mesh Chain(std::span<const Vec3> corners, float linkLength, float thickness, float bend) {
  linkLength = std::max(linkLength, 0.05f);
  // The thickness is taken off so that the finished link, tube included, is linkLength long: 0.4
  // with thickness 0.05 gives half = 0.15.
  const float half = linkLength / 2 - thickness, width = half * 0.62f;
  // The oval begins and ends in the middle of a short side, because Smooth leaves the first and
  // last point alone and would otherwise miss a corner.
  const std::array<Vec3, 6> oval{Vec3(0, 0, -half), {width, 0, -half},  {width, 0, half},
                                 {-width, 0, half}, {-width, 0, -half}, {0, 0, -half}};
  const Mesh link =
      Tube(Smooth(oval, width, linkLength * 0.17f), [&](float, float, float) { return thickness; }, {.segments = 6});
  const std::vector<Vec3> line = Smooth(corners, bend, linkLength / 8);
  // Points lie an eighth of a link apart, so six of them are three quarters of a link. A line of
  // length 2 with links of 0.4 has 41 points and gets 7 links.
  const int count = std::max(1, RoundToInt(static_cast<float>(line.size()) / 6));  // each reaches into the next
  Mesh all;
  for (int i = 0; i < count; ++i) {
    // The middle of the i-th of `count` equal stretches, rounded down. It is at most the last
    // point but one, so `middle + 1` exists.
    const std::size_t middle =
        (2 * static_cast<std::size_t>(i) + 1) * (line.size() - 1) / (2 * static_cast<std::size_t>(count));
    const Vec3 along = line[middle + 1] - line[middle > 0 ? middle - 1 : 0];
    // Every second link is turned a quarter round its long axis, so that it passes through its
    // neighbours.
    Mat4 place = glm::mat4_cast(LookRotation(along) * AngleAxis(i % 2 ? 90 : 0, kForward));
    place[3] = Vec4(line[middle], 1);
    all.Append(link, place);
  }
  return all;
}

// The outline must go round the origin in such a way that every edge point can be seen from there:
// the flat sides are fans about the origin, and the bevel draws in towards it.
Mesh Plate(std::span<const Vec2> outline, float thickness, float bevel, float bend) {
  const auto corner = [&](std::size_t i) {
    return Vec3(outline[i % outline.size()].x, 0, outline[i % outline.size()].y);
  };
  // Smooth rounds no end points, so the line starts and ends within an edge and every corner gets
  // its curve.
  std::vector<Vec3> corners{(corner(0) + corner(outline.size() - 1)) * 0.5f};  // in the middle of an edge
  float area = 0, around = 0;
  for (std::size_t i = 0; i < outline.size(); ++i) {
    corners.push_back(corner(i));
    area += corner(i).x * corner(i + 1).z - corner(i + 1).x * corner(i).z;
    around += glm::distance(corner(i), corner(i + 1));
  }
  // The sign of the area tells which way the outline runs. Only the corners are reversed; the
  // starting point stays first, whichever way was given.
  if (area < 0) std::reverse(corners.begin() + 1, corners.end());
  corners.push_back(corners.front());
  const std::vector<Vec3> line = Smooth(corners, bend, std::max(around / 50, 0.005f));

  const float half = thickness / 2;
  const struct {
    float inset, height, lean;  // `lean`: of the normal, 0 upwards
  } rings[] = {{1, half, 0},
               {0.3f, half - 0.3f * bevel, 0.8f},
               {0, half - bevel, kPi / 2},
               {0, bevel - half, kPi / 2},
               {0.3f, 0.3f * bevel - half, 2.34f},
               {1, -half, kPi}};
  Mesh mesh;
  const auto columns = static_cast<std::uint32_t>(line.size());
  mesh.vertices.push_back({{0, half, 0}, kUp});
  mesh.vertices.push_back({{0, -half, 0}, -kUp});
  // The rings go from the top edge over the side to the bottom edge. `inset` counts in bevels, and
  // the pair at inset 0 is the upright side.
  for (const auto& [inset, height, lean] : rings)
    for (std::size_t i = 0; i < line.size(); ++i) {
      // The first and last point of the line are the same, so the neighbour beyond either end is
      // the second one from the other end.
      const Vec3 along = Normalized(line[i + 1 < line.size() ? i + 1 : 1] - line[i > 0 ? i - 1 : line.size() - 2]);
      const Vec3 outwards(along.z, 0, -along.x);
      const Vec3 towardsMiddle = -Normalized(line[i]);  // so that it never folds, not even in a sharp point
      mesh.vertices.push_back({line[i] + towardsMiddle * (inset * bevel) + kUp * height,
                               outwards * std::sin(lean) + kUp * std::cos(lean),
                               {line[i].x, line[i].z},
                               along});
    }
  // Vertices 0 and 1 are the centres of top and bottom, the rings begin at 2, and this is where
  // the sixth begins. The two fans run in opposite order, as they are seen from opposite sides.
  const std::uint32_t last = 2 + columns * (static_cast<std::uint32_t>(std::size(rings)) - 1);
  for (std::uint32_t i = 0; i + 1 < columns; ++i) {
    mesh.indices.insert(mesh.indices.end(), {0, 2 + i + 1, 2 + i});
    mesh.indices.insert(mesh.indices.end(), {1, last + i, last + i + 1});
  }
  addGrid(mesh, 2, static_cast<int>(std::size(rings)), static_cast<int>(columns), true);
  return mesh;
}

// Refills the given mesh instead of making one, so a ribbon that changes can keep its mesh. Fewer
// than two points leave it empty. Heights of the points are ignored, as all vertices lie at
// `height`.
void LayRibbon(Mesh& mesh, std::span<const Vec3> points, float halfWidth, float height) {
  constexpr float kBeyond = 0.33f;  // where it fades out
  mesh.vertices.clear();
  mesh.indices.clear();
  const std::size_t count = points.size();
  Vec3 along(0);
  const auto add = [&](Vec3 at, float end) {
    for (const float side : {-1.0f, 1.0f}) {
      Vec3 edge(at.x + along.z * halfWidth * side, height, at.z - along.x * halfWidth * side);
      if (mesh.vertices.size() >= 2) {  // inside a narrow bend it waits, or the ribbon would fold and be seen twice
        // Vertices come in pairs, so the last but one is always the previous vertex on this same
        // side.
        const Vec3 before = mesh.vertices[mesh.vertices.size() - 2].position;
        if (glm::dot(edge - before, along) < 0) edge = before;
      }
      mesh.vertices.push_back({edge, kUp, {side, end}});
    }
  };
  for (std::size_t i = 0; i < count && count > 1; ++i) {
    const Vec3 way = Normalized(points[std::min(i + 1, count - 1)] - points[i > 0 ? i - 1 : 0]);
    // Where neighbouring points coincide there is no direction, and the last one is kept.
    if (way != Vec3(0)) along = way;
    if (i == 0) add(points[i] - along * kBeyond, 1);
    add(points[i], 0);
    if (i + 1 == count) add(points[i] + along * kBeyond, 1);
  }
  addGrid(mesh, 0, static_cast<int>(mesh.vertices.size() / 2), 2);
  mesh.Changed();
}

// The texture runs from -1 to 1 with 0 in the middle, not from 0 to 1.
Mesh Quad(Vec2 halfSize, float height) {
  Mesh mesh;
  for (const float z : {-1.0f, 1.0f})
    for (const float x : {-1.0f, 1.0f})
      mesh.vertices.push_back({{x * halfSize.x, height, z * halfSize.y}, kUp, {x, z}});
  mesh.indices = {0, 2, 1, 1, 2, 3};
  return mesh;
}

// Has a top at height 0 and sides that go down 2.6 bevels, but no underside.
Mesh Tile(float width, float bevel) {
  constexpr int kCorner = 2, kAround = 4 * (kCorner + 1);
  const struct {
    float inset, drop, lean;  // `lean`: of the normal, 0 upwards
  } rings[] = {{1, 0, 0}, {0.3f, 0.3f, 0.8f}, {0, 1, 1.4f}, {0, 2.6f, 1.57f}};
  Mesh mesh;
  mesh.vertices.push_back({{0, 0, 0}});
  for (const auto& [inset, drop, lean] : rings)
    for (int i = 0; i <= kAround; ++i) {
      // Each corner takes three steps, at 0, 45 and 90 degrees of its quarter. The next corner
      // starts at the angle where this one stopped, which leaves the straight edge between them.
      // Step 12 is step 0 again and closes the ring.
      const int quarter = i / (kCorner + 1) % 4;
      const float angle = (static_cast<float>(quarter) + static_cast<float>(i % (kCorner + 1)) / kCorner) * kPi / 2;
      // With width 1 and bevel 0.1 the corner's centre is at 0.4, and a ring with inset 0 reaches
      // 0.5, half the width.
      const Vec2 corner = (width / 2 - bevel) * Vec2(quarter == 0 || quarter == 3 ? 1 : -1, quarter < 2 ? 1 : -1);
      const Vec2 outwards(std::cos(angle), std::sin(angle)), at = corner + outwards * (bevel * (1 - inset));
      mesh.vertices.push_back(
          {{at.x, -bevel * drop, at.y}, {outwards.x * std::sin(lean), std::cos(lean), outwards.y * std::sin(lean)}});
    }
  for (std::uint32_t i = 1; i <= kAround; ++i) mesh.indices.insert(mesh.indices.end(), {0, i + 1, i});
  addGrid(mesh, 1, static_cast<int>(std::size(rings)), kAround + 1, true);
  return mesh;
}

// Keeps both ends, rounds the corners between them and then spreads points evenly along the
// result. Fewer than two corners come back as they are; from two on there are at least three
// points. `step` must be above 0.
std::vector<Vec3> Smooth(std::span<const Vec3> corners, float radius, float step) {
  std::vector<Vec3> line(corners.begin(), corners.begin() + std::min<std::size_t>(1, corners.size()));
  for (std::size_t i = 1; i + 1 < corners.size(); ++i) {
    const Vec3 in = corners[i] - corners[i - 1], out = corners[i + 1] - corners[i];
    const Vec3 a = Normalized(in), b = Normalized(out);
    // Bends under about 2.6 degrees count as straight.
    if (glm::dot(a, b) > 0.999f) {
      line.push_back(corners[i]);
      continue;
    }
    // A curve takes at most half of each neighbouring edge, so two curves never overlap. With
    // radius 1 and edges of 1 and 4 it starts 0.5 before the corner.
    const float cut = std::min({radius, glm::length(in) / 2, glm::length(out) / 2}), handle = 0.5523f * cut;
    const Vec3 start = corners[i] - a * cut, end = corners[i] + b * cut;
    for (int k = 0; k <= 12; ++k) {  // a cubic that passes for a quarter circle
      const float t = static_cast<float>(k) / 12, u = 1 - t;
      line.push_back(start * (u * u * u) + (start + a * handle) * (3 * u * u * t) +
                     (end - b * handle) * (3 * u * t * t) + end * (t * t * t));
    }
  }
  if (corners.size() < 2) return line;
  line.push_back(corners.back());

  std::vector<float> distances{0};
  for (std::size_t i = 1; i < line.size(); ++i)
    distances.push_back(distances.back() + glm::distance(line[i], line[i - 1]));
  // A length of 2 with a step of 0.05 gives 40 stretches and 41 points. They need not fall on the
  // points of the line, so a corner with radius 0 may be cut a little.
  const int count = std::max(2, RoundToInt(distances.back() / step));
  std::vector<Vec3> even;
  std::size_t segment = 0;
  for (int i = 0; i <= count; ++i) {
    const float distance = distances.back() * static_cast<float>(i) / static_cast<float>(count);
    while (segment + 2 < line.size() && distances[segment + 1] < distance) ++segment;
    // `segment` only moves forward, because the distances only grow. Coinciding points make
    // stretches without length, which must not be divided by.
    const float length = std::max(distances[segment + 1] - distances[segment], 1e-6f);
    even.push_back(Lerp(line[segment], line[segment + 1], (distance - distances[segment]) / length));
  }
  return even;
}

}  // namespace Vesko::MeshShapes
