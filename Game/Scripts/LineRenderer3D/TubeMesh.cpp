/*
 * Turns a line of points into the skin of a tube. Measure has to come first and gives each segment
 * its length, forward and frame; Build then looks up the directions round a loop, lays rings along
 * the path and writes their vertices, those of the ends last. writeIndices relies on exactly that
 * order, so the two must be changed together. It runs only when the pattern of triangles or the
 * mesh differs from the last build; otherwise the old indices stay.
 */
#include "Game/Scripts/LineRenderer3D/TubeMesh.h"

#include <algorithm>

namespace Game {

using namespace Vesko;

namespace {

// Loops of a round end beyond the pipe's own last one. Build sizes the vertices by it and
// writeIndices finds its offsets with it.
constexpr int kCapLoops = 4;

// The shortest way from one direction to another; both of length 1.
Quat turnBetween(Vec3 from, Vec3 to) {
  // Adding 1 to the cosine halves the angle without trigonometry: for a right angle the sum is (1,
  // axis), which normalizes to 0.707 and 0.707, a turn by 90 degrees.
  const float cosine = glm::dot(from, to);
  // For opposite directions both the axis and 1 + cosine come close to zero and can't be
  // normalized, so a half turn about a fixed axis is taken.
  if (cosine < -0.9999f) return AngleAxis(180, std::abs(from.y) < 0.9f ? kUp : kRight);
  const Vec3 axis = glm::cross(from, to);
  return glm::normalize(Quat(1 + cosine, axis.x, axis.y, axis.z));
}

Quat halfway(Quat a, Quat b) {
  // A quaternion and its negative are the same rotation. Without the change of sign the sum could
  // go the long way round or nearly cancel out.
  const Quat sum = glm::dot(a, b) < 0 ? a - b : a + b;
  return glm::normalize(sum);
}

// The steeper a segment, the less "up" says about how it is turned: it follows its neighbour then.
bool isSteep(Vec3 forward) {
  // The sine of about 44 degrees, so a slope of 45 already counts as steep.
  return std::abs(forward.y) > 0.7f;
}

}  // namespace

void TubePath::Measure(Frames frames) {
  if (positions.size() < 2) return;
  const std::size_t count = positions.size() - 1;
  forwards.resize(count);
  loopRotations.resize(count);
  lengths.resize(count);
  totalLength = 0;
  for (std::size_t i = 0; i < count; ++i) {
    const Vec3 way = positions[i + 1] - positions[i];
    lengths[i] = glm::length(way);
    totalLength += lengths[i];
    // A segment without length borrows the forward of the one before. At the start there is none,
    // and zero marks the place for the loop below.
    forwards[i] = lengths[i] > 1e-5f ? way / lengths[i] : i > 0 ? forwards[i - 1] : Vec3(0);
  }
  // Going backwards lets a whole pile of points at the start take the forward of the first real
  // segment.
  for (std::size_t i = count - 1; i-- > 0;)
    if (forwards[i] == Vec3(0)) forwards[i] = forwards[i + 1];

  // The segment whose frame is set outright; the others are worked out from it in both directions.
  // Upright takes the first that isn't steep, or the last one if all are.
  std::size_t first = 0;
  if (frames == Frames::Upright)
    while (first + 1 < count && isSteep(forwards[first])) ++first;
  const auto follow = [this](std::size_t i, std::size_t neighbour) {
    loopRotations[i] = turnBetween(forwards[neighbour], forwards[i]) * loopRotations[neighbour];
  };
  // Looking along a steep forward with up as the reference would leave the turn about it nearly
  // undetermined.
  loopRotations[first] = LookRotation(forwards[first], isSteep(forwards[first]) ? kForward : kUp);
  for (std::size_t i = first + 1; i < count; ++i) {
    if (frames == Frames::Upright && !isSteep(forwards[i]))
      loopRotations[i] = LookRotation(forwards[i]);
    else
      follow(i, i - 1);
  }
  for (std::size_t i = first; i-- > 0;) follow(i, i + 1);
}

// The table is kept until the count or the angle changes. At least two vertices are needed, as the
// step divides by count - 1: ten of them stand 40 degrees apart, and the last closes the circle
// with a texture coordinate of its own.
void TubeBuilder::lookUpDirections(const TubeForm& form) {
  const auto count = static_cast<std::size_t>(form.verticesPerLoop);
  if (directions.size() == count && angleOffset == form.angleOffset) return;
  directions.resize(count);
  angleOffset = form.angleOffset;
  const float step = 1 / static_cast<float>(count - 1), start = glm::radians(form.angleOffset);
  const auto at = [&](float part) { return Vec2(std::cos(start + 2 * kPi * part), std::sin(start + 2 * kPi * part)); };
  for (std::size_t i = 0; i < count; ++i) {
    const float part = static_cast<float>(i) * step;
    // Half a step to either side lies the middle of a face, whose direction is the normal of that
    // face.
    directions[i] = {part, at(part), at(part - step / 2), at(part + step / 2)};
  }
}

void TubeBuilder::layRings(const TubePath& path, const TubeForm& form, const Radius& radius) {
  rings.clear();
  const auto add = [&](Vec3 center, Quat rotation, float distance) {
    rings.push_back({center, rotation, distance, radius(distance)});
  };
  const std::size_t last = path.positions.size() - 1;
  add(path.positions[0], path.loopRotations[0], 0);
  float distance = 0;
  for (std::size_t i = 1; i < last; ++i) {
    distance += path.lengths[i - 1];
    const Quat before = path.loopRotations[i - 1], after = path.loopRotations[i];
    // A single ring stands halfway between both frames. It is handled apart because the division
    // by cornerLoops - 1 below would fail.
    if (form.cornerLoops == 1) {
      add(path.positions[i], halfway(before, after), distance);
      continue;
    }
    // From a radius before the corner to a radius behind it.
    const float reach = radius(distance);
    for (int k = 0; k < form.cornerLoops; ++k) {
      // From 0 to 1 through the bend, while aside goes from -reach to reach; the middle ring sits
      // on the corner itself.
      const float turn = static_cast<float>(k) / static_cast<float>(form.cornerLoops - 1),
                  aside = (2 * turn - 1) * reach;
      const Vec3 along = path.forwards[turn <= 0.5f ? i - 1 : i];
      add(path.positions[i] + along * aside, Slerp(before, after, turn), distance + aside);
    }
  }
  // There is one segment fewer than points, so the last ring shares the frame of the last segment.
  add(path.positions[last], path.loopRotations[last - 1], path.totalLength);
}

void TubeBuilder::Build(Mesh& mesh, const TubePath& path, const TubeForm& form, const Radius& radius) {
  if (path.positions.size() < 2) return;
  lookUpDirections(form);
  layRings(path, form, radius);

  const std::size_t loop = directions.size(), ringCount = rings.size();
  // Faceted segments share no vertices: each writes both of its rings twice. Smooth ones share the
  // ring between them.
  const std::size_t pipe = form.faceted ? 4 * loop * (ringCount - 1) : loop * ringCount;
  // A flat end is a copy of the loop and a centre. Open ends are written like round ones and only
  // get no triangles.
  const std::size_t ends = form.ends == TubeForm::Ends::Flat ? 2 * loop + 2 : 2 * kCapLoops * loop;
  mesh.vertices.resize(pipe + ends);
  MeshVertex* next = mesh.vertices.data();
  // The arc from the tip of a round end to its rim, so that the texture starts at 0 on the tip.
  const float capLength = form.ends == TubeForm::Ends::Flat ? 0 : rings.front().radius * kPi / 2;
  const auto textureAt = [&](const Ring& ring) {
    const float along = (capLength + ring.distance) * form.lengthToUV;
    return form.wrapsTexture ? along - std::floor(along) : along;
  };
  float widest = 0;

  // `lean` tilts the normals where the tube gets wider.
  const auto write = [&](const Ring& ring, float lean, const auto& normalWay) {
    const Vec3 right = ring.rotation * kRight, up = ring.rotation * kUp, forward = ring.rotation * kForward;
    // Brings the leaning normal back to length 1: at a slope of 1 it points outwards and backwards
    // by 0.707 each.
    const float upright = 1 / std::sqrt(1 + lean * lean), texture = textureAt(ring);
    const Vec3 back = forward * (-lean * upright);
    widest = std::max(widest, ring.radius);
    for (std::size_t i = 0; i < loop; ++i) {
      const Direction& one = directions[i];
      const Vec2 facing = normalWay(one, i);
      next->position = ring.center + (right * one.way.x + up * one.way.y) * ring.radius;
      next->normal = (right * facing.x + up * facing.y) * upright + back;
      next->uv = {1 - one.part, texture};
      next->tangent = forward;
      ++next;
    }
  };
  if (form.faceted) {
    for (std::size_t i = 0; i + 1 < ringCount; ++i)
      for (const std::size_t ring : {i, i + 1})
        for (const std::size_t odd : {0, 1})  // each face takes the vertices that have its normal
          write(rings[ring], 0,
                [&](const Direction& one, std::size_t v) { return (v + odd) % 2 ? one.faceBefore : one.faceAfter; });
  } else {
    for (std::size_t i = 0; i < ringCount; ++i) {
      const bool isEnd = i == 0 || i + 1 == ringCount;
      // The outer rings have only one neighbour and don't lean, which also fits the rim of a round
      // end. Rings that nearly coincide get no slope, as the division would blow up.
      const float apart = isEnd ? 0 : rings[i + 1].distance - rings[i - 1].distance;
      const float lean = apart > 1e-4f ? (rings[i + 1].radius - rings[i - 1].radius) / apart : 0;
      write(rings[i], lean, [](const Direction& one, std::size_t) { return one.way; });
    }
  }

  const auto writeRoundEnd = [&](const Ring& ring, float side) {
    const Vec3 right = ring.rotation * kRight, up = ring.rotation * kUp, forward = ring.rotation * kForward;
    for (int k = 1; k <= kCapLoops; ++k) {
      // The heights are 0.58, 0.88, 0.98 and 1 of the radius, closer together towards the tip,
      // where the circle narrows fastest. The loop at height 0 is the pipe's own.
      const float left = 1 - static_cast<float>(k) / kCapLoops, height = 1 - left * left * left;
      const float width = std::sqrt(1 - height * height), arc = std::asin(height) * ring.radius;
      const float texture = (capLength + ring.distance + side * arc) * form.lengthToUV;
      for (const Direction& one : directions) {
        next->normal = (right * one.way.x + up * one.way.y) * width + forward * (side * height);
        next->position = ring.center + next->normal * ring.radius;
        next->uv = {1 - one.part, texture};
        next->tangent = forward;
        ++next;
      }
    }
  };
  const auto writeFlatEnd = [&](const Ring& ring, std::size_t first, float side) {
    const Vec3 forward = ring.rotation * kForward;
    // The positions are copied from the pipe, which must be written by now, because a flat end
    // needs normals along the axis.
    for (std::size_t i = 0; i < loop; ++i)
      *next++ = {mesh.vertices[first + i].position,
                 forward * side,
                 {(directions[i].way.x + 1) / 2, (directions[i].way.y + 1) / 2 * form.lengthToUV},
                 forward};
    *next++ = {ring.center, forward * side, {0.5f, 0.5f * form.lengthToUV}, forward};
  };
  // Flat ends are written back first, round ones front first; writeIndices counts on both orders.
  if (form.ends == TubeForm::Ends::Flat) {
    writeFlatEnd(rings.back(), pipe - loop, 1);
    writeFlatEnd(rings.front(), 0, -1);
  } else {
    writeRoundEnd(rings.front(), -1);
    writeRoundEnd(rings.back(), 1);
  }

  Bounds bounds{rings[0].center, rings[0].center};
  for (const Ring& ring : rings) bounds = {glm::min(bounds.min, ring.center), glm::max(bounds.max, ring.center)};
  // The largest radius covers round ends too, as they reach no further than that from the centre
  // of their ring.
  bounds = {bounds.min - widest, bounds.max + widest};

  newPattern.rings = static_cast<int>(ringCount);
  newPattern.verticesPerLoop = form.verticesPerLoop;
  newPattern.faceted = form.faceted;
  newPattern.ends = form.ends;
  newPattern.gaps.assign(form.gaps.begin(), form.gaps.end());
  // The mesh is compared as well, since another one doesn't hold these indices. The swap comes
  // before writeIndices, which reads the pattern, and keeps the memory of both lists of gaps.
  if (newPattern != pattern || builtMesh != &mesh) {
    std::swap(pattern, newPattern);
    builtMesh = &mesh;
    writeIndices(mesh);
    mesh.Changed();
  }
  mesh.MovedVertices(bounds);
}

void TubeBuilder::writeIndices(Mesh& mesh) const {
  std::vector<std::uint32_t>& indices = mesh.indices;
  indices.clear();
  const auto loop = static_cast<std::uint32_t>(pattern.verticesPerLoop),
             rings = static_cast<std::uint32_t>(pattern.rings);
  // The loop nearer to the path's start has to be `from`, at the ends too; the other way round the
  // triangles would face inwards.
  const auto connect = [&](std::uint32_t from, std::uint32_t to, std::uint32_t j) {
    const std::uint32_t k = (j + 1) % loop;
    for (const std::uint32_t index : {from + j, from + k, to + j, from + k, to + k, to + j}) indices.push_back(index);
  };
  const auto connectAll = [&](std::uint32_t from, std::uint32_t to) {
    for (std::uint32_t j = 0; j < loop; ++j) connect(from, to, j);
  };
  for (std::uint32_t i = 0; i + 1 < rings; ++i) {
    // Ring and segment numbers agree only with one ring at each corner. A number outside the range
    // matches nothing.
    if (std::ranges::find(pattern.gaps, static_cast<int>(i)) != pattern.gaps.end()) continue;
    // Face 3 takes the odd copy of both rings, where vertex 3 has the normal of the face after it
    // and vertex 4 that of the face before it: the same face.
    if (pattern.faceted)
      for (std::uint32_t j = 0; j < loop; ++j) connect((4 * i + j % 2) * loop, (4 * i + 2 + j % 2) * loop, j);
    else
      connectAll(i * loop, (i + 1) * loop);
  }

  const std::uint32_t pipe = pattern.faceted ? 4 * loop * (rings - 1) : loop * rings;
  if (pattern.ends == TubeForm::Ends::Round) {
    const std::uint32_t end = pipe + kCapLoops * loop;
    connectAll(pipe, 0);
    connectAll(pipe - loop, end);
    for (std::uint32_t k = 0; k + 1 < kCapLoops; ++k) {
      connectAll(pipe + (k + 1) * loop, pipe + k * loop);
      connectAll(end + k * loop, end + (k + 1) * loop);
    }
  } else if (pattern.ends == TubeForm::Ends::Flat) {
    // The front end follows the back one's loop and centre. It faces the other way, so k and j
    // change places.
    const std::uint32_t start = pipe + loop + 1;
    for (std::uint32_t j = 0; j < loop; ++j) {
      const std::uint32_t k = (j + 1) % loop;
      for (const std::uint32_t index : {pipe + loop, pipe + j, pipe + k, start + loop, start + k, start + j})
        indices.push_back(index);
    }
  }
}

}  // namespace Game
