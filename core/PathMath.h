#pragma once
#include <span>

#include "engine/Math.h"

namespace Vesko {

using Path = std::span<const Vec3>;  // a line through these points

// A place on a path. The end of a path is the end of its last segment, so that it still has a direction.
struct PathWalker {
  int currentIdx = 0;              // the point at which its segment starts
  float currentDistanceToIdx = 0;  // along that segment
  Vec3 currentPosition{0};
};

// All of them also take paths of one point, which stand at their end, and paths without any.
namespace PathMath {
bool Walk(Path, PathWalker&, float movement);      // forward; true at the end
bool WalkBack(Path, PathWalker&, float movement);  // true past the start; exactly at it is not past it
PathWalker GetStartWalker(Path);
PathWalker GetEndWalker(Path);
Vec3 GetPosition(Path, int currentIdx, float currentDistanceToIdx);
Vec3 GetDirection(Path, int currentIdx);  // of length 1, or zero
inline Vec3 GetDirection(Path path, const PathWalker& walker) {
  return GetDirection(path, walker.currentIdx);
}
float GetLength(Path);
float GetSegmentLength(Path, int idx);
float GetSignedDistance(Path, const PathWalker& p1, const PathWalker& p2);  // positive when p1 is further along
PathWalker GetClosestPointOnPath(Path, Vec3 pos);
}  // namespace PathMath

namespace LineMath {
Vec3 GetClosestPointOnLine(Vec3 point, Vec3 lineP1, Vec3 lineP2);
Vec3 GetClosestPointOnLineSegment(Vec3 point, Vec3 lineP1, Vec3 lineP2);
}  // namespace LineMath

namespace BezierMath {  // t is kept within 0..1
Vec3 GetPoint3(Vec3 p1, Vec3 p2, Vec3 p3, float t);
Vec3 GetPoint4(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);
}  // namespace BezierMath

namespace VectorMath {
Vec3 RayToPointAtY(const Ray&, float y);
// Where the ray's line meets the plane through `point`, also behind its origin; the origin when it runs along the
// plane.
Vec3 RayPointOnPlane(const Ray&, Vec3 point, Vec3 normal);
}  // namespace VectorMath

namespace FloatMath {
// The part of a gap to close in this time: the same speed at every frame rate.
inline float LerpT(float deltaTime, float sharpness) {
  return 1 - std::exp(-sharpness * deltaTime);
}
}  // namespace FloatMath

}  // namespace Vesko
