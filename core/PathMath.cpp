/*
 * Moves walkers along lines of points and finds places, directions and distances on them, with
 * some line, curve and ray geometry beside. A walker is a segment's index, the distance along that
 * segment and the position these give, so the three have to change together. Walking spends its
 * distance segment by segment, and the closest-point search rests on the segment projection in
 * LineMath. Nothing here keeps state between calls.
 */
#include "core/PathMath.h"

#include <limits>

namespace Vesko {

namespace PathMath {

namespace {
int count(Path path) {
  return static_cast<int>(path.size());
}
Vec3 at(Path path, int idx) {
  return path[static_cast<std::size_t>(idx)];
}
}  // namespace

// With segments of length 1 and 2, a movement of 1.5 from the start uses up the first and stops
// 0.5 into the second. What is left over at the end is dropped.
bool Walk(Path path, PathWalker& walker, float movement) {
  float distance = walker.currentDistanceToIdx + movement;
  while (walker.currentIdx < count(path) - 1) {
    const float length = GetSegmentLength(path, walker.currentIdx);
    // Strictly less, so a walker exactly on a corner belongs to the next segment, and going
    // forward, segments without length are stepped over instead of divided by.
    if (distance < length) {
      const Vec3 from = at(path, walker.currentIdx), way = at(path, walker.currentIdx + 1) - from;
      walker.currentDistanceToIdx = distance;
      walker.currentPosition = from + way / length * distance;
      return false;
    }
    distance -= length;
    ++walker.currentIdx;
  }
  walker = GetEndWalker(path);
  return true;
}

bool WalkBack(Path path, PathWalker& walker, float movement) {
  walker.currentDistanceToIdx -= movement;
  // Zero is still on the segment; only a negative distance borrows the length of the one before.
  while (walker.currentDistanceToIdx < 0) {
    if (--walker.currentIdx < 0) {
      walker = GetStartWalker(path);
      return true;
    }
    walker.currentDistanceToIdx += GetSegmentLength(path, walker.currentIdx);
  }
  walker.currentPosition = GetPosition(path, walker.currentIdx, walker.currentDistanceToIdx);
  return false;
}

PathWalker GetStartWalker(Path path) {
  return {0, 0, path.empty() ? Vec3(0) : path.front()};
}

PathWalker GetEndWalker(Path path) {
  if (path.size() < 2) return GetStartWalker(path);
  return {count(path) - 2, GetSegmentLength(path, count(path) - 2), path.back()};
}

Vec3 GetPosition(Path path, int currentIdx, float currentDistanceToIdx) {
  if (path.empty()) return Vec3(0);
  if (currentIdx + 1 >= count(path)) return path.back();
  const Vec3 from = at(path, currentIdx);
  return from + Normalized(at(path, currentIdx + 1) - from) * currentDistanceToIdx;
}

Vec3 GetDirection(Path path, int currentIdx) {
  if (path.size() < 2) return Vec3(0);
  // An index at the last point still gets the last segment's direction.
  const int idx = std::min(currentIdx, count(path) - 2);
  return Normalized(at(path, idx + 1) - at(path, idx));
}

float GetLength(Path path) {
  float length = 0;
  for (int i = 0; i + 1 < count(path); ++i) length += GetSegmentLength(path, i);
  return length;
}

float GetSegmentLength(Path path, int idx) {
  return glm::distance(at(path, idx), at(path, idx + 1));
}

float GetSignedDistance(Path path, const PathWalker& p1, const PathWalker& p2) {
  // Swapped at most once, as the indices are then in order.
  if (p1.currentIdx > p2.currentIdx) return -GetSignedDistance(path, p2, p1);
  float between = 0;
  for (int i = p1.currentIdx; i < p2.currentIdx; ++i) between += GetSegmentLength(path, i);
  return p1.currentDistanceToIdx - between - p2.currentDistanceToIdx;
}

PathWalker GetClosestPointOnPath(Path path, Vec3 pos) {
  PathWalker closest = GetStartWalker(path);
  float best = std::numeric_limits<float>::max();
  for (int i = 0; i + 1 < count(path); ++i) {
    const Vec3 point = LineMath::GetClosestPointOnLineSegment(pos, at(path, i), at(path, i + 1));
    const float distance = glm::dot(point - pos, point - pos);
    // Squared distances are enough to compare, and on a tie the earlier segment stays.
    if (distance >= best) continue;
    best = distance;
    closest = {i, glm::distance(point, at(path, i)), point};
  }
  return closest;
}

}  // namespace PathMath

namespace LineMath {

Vec3 GetClosestPointOnLine(Vec3 point, Vec3 lineP1, Vec3 lineP2) {
  const Vec3 way = lineP2 - lineP1;
  return lineP1 + way * (glm::dot(point - lineP1, way) / glm::dot(way, way));
}

Vec3 GetClosestPointOnLineSegment(Vec3 point, Vec3 lineP1, Vec3 lineP2) {
  // Between the ends, the ways from the projection to both ends point in opposite directions and
  // their product is negative; outside, the nearer end is taken.
  const Vec3 onLine = GetClosestPointOnLine(point, lineP1, lineP2);
  // Also false for a segment without length, whose projection is no number.
  if (glm::dot(lineP1 - onLine, lineP2 - onLine) < 0) return onLine;
  return glm::distance(point, lineP1) < glm::distance(point, lineP2) ? lineP1 : lineP2;
}

}  // namespace LineMath

namespace BezierMath {

Vec3 GetPoint3(Vec3 p1, Vec3 p2, Vec3 p3, float t) {
  t = Clamp01(t);
  const float u = 1 - t;
  return p1 * (u * u) + p2 * (2 * u * t) + p3 * (t * t);
}

Vec3 GetPoint4(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) {
  t = Clamp01(t);
  const float u = 1 - t;
  return p0 * (u * u * u) + p1 * (3 * u * u * t) + p2 * (3 * u * t * t) + p3 * (t * t * t);
}

}  // namespace BezierMath

namespace VectorMath {

Vec3 RayToPointAtY(const Ray& ray, float y) {
  // From height 5 straight down to 1 this is (5 - 1) / 1 = 4 times the direction.
  return ray.origin + ray.direction * ((ray.origin.y - y) / -ray.direction.y);
}

Vec3 RayPointOnPlane(const Ray& ray, Vec3 point, Vec3 normal) {
  const float slope = glm::dot(normal, ray.direction);
  if (std::abs(slope) < 8 * std::numeric_limits<float>::denorm_min()) return ray.origin;
  return ray.origin + ray.direction * (glm::dot(normal, point - ray.origin) / slope);
}

}  // namespace VectorMath

}  // namespace Vesko
