/*
 * Checks path walking, closest points, ray and plane meetings and the timer on small cases that
 * can be worked out by hand. The path tests share one bent line and a helper that compares a
 * walker's index, distance and position together. Many checks build on each other: a later one
 * starts where the one before left the walker or timer.
 */
#include "core/PathMath.h"

#include <gtest/gtest.h>

#include "core/Timer.h"

using namespace Vesko;

namespace {

// Two segments, of length 1 and 2.
const Vec3 kCorner[] = {{0, 0, 0}, {1, 0, 0}, {1, 2, 0}};

void ExpectAt(const PathWalker& walker, int idx, float distance, Vec3 position) {
  EXPECT_EQ(walker.currentIdx, idx);
  EXPECT_FLOAT_EQ(walker.currentDistanceToIdx, distance);
  EXPECT_LT(glm::distance(walker.currentPosition, position), 1e-5f);
}

TEST(PathMath, WalksRoundCornersAndStopsAtTheEnds) {
  PathWalker walker = PathMath::GetStartWalker(kCorner);
  EXPECT_FALSE(PathMath::Walk(kCorner, walker, 1.5f));
  ExpectAt(walker, 1, 0.5f, {1, 0.5f, 0});
  EXPECT_FLOAT_EQ(PathMath::GetSignedDistance(kCorner, walker, PathMath::GetStartWalker(kCorner)), 1.5f);
  EXPECT_FLOAT_EQ(PathMath::GetSignedDistance(kCorner, PathMath::GetStartWalker(kCorner), walker), -1.5f);

  PathWalker back = walker;
  EXPECT_FALSE(PathMath::WalkBack(kCorner, back, 1));
  ExpectAt(back, 0, 0.5f, {0.5f, 0, 0});
  // This lands exactly on the start, which is not past it; the next step is.
  EXPECT_FALSE(PathMath::WalkBack(kCorner, back, 0.5f));
  EXPECT_TRUE(PathMath::WalkBack(kCorner, back, 0.1f));
  ExpectAt(back, 0, 0, {0, 0, 0});

  // 0.5 + 1.5 uses up the second segment exactly, and that already counts as the end.
  EXPECT_TRUE(PathMath::Walk(kCorner, walker, 1.5f));
  EXPECT_TRUE(PathMath::Walk(kCorner, walker, 0));
  ExpectAt(walker, 1, 2, {1, 2, 0});
  EXPECT_EQ(PathMath::GetDirection(kCorner, walker), kUp);
}

TEST(PathMath, TakesPathsOfOnePointOrNoneAndEqualPoints) {
  const Vec3 one[] = {{3, 0, 0}}, same[] = {{3, 0, 0}, {3, 0, 0}, {4, 0, 0}};
  for (Path path : {Path(), Path(one)}) {
    PathWalker walker = PathMath::GetStartWalker(path);
    EXPECT_TRUE(PathMath::Walk(path, walker, 1));
    EXPECT_TRUE(PathMath::WalkBack(path, walker, 1));
    EXPECT_EQ(PathMath::GetDirection(path, walker), Vec3(0));
    EXPECT_EQ(walker.currentPosition, path.empty() ? Vec3(0) : path[0]);
    EXPECT_EQ(PathMath::GetClosestPointOnPath(path, {9, 9, 9}).currentPosition, walker.currentPosition);
  }
  // The first segment has no length, so the whole 0.5 is spent on the second.
  PathWalker walker = PathMath::GetStartWalker(same);
  EXPECT_FALSE(PathMath::Walk(same, walker, 0.5f));
  ExpectAt(walker, 1, 0.5f, {3.5f, 0, 0});
}

TEST(PathMath, FindsTheNearestPlace) {
  ExpectAt(PathMath::GetClosestPointOnPath(kCorner, {2, 0, 0}), 0, 1, {1, 0, 0});  // a tie: the earlier segment
  ExpectAt(PathMath::GetClosestPointOnPath(kCorner, {0, 1.5f, 0}), 1, 1.5f, {1, 1.5f, 0});
  EXPECT_EQ(LineMath::GetClosestPointOnLineSegment({5, 1, 0}, kUp, kUp), kUp);
}

TEST(PathMath, RaysMeetPlanes) {
  const Ray down{{1, 5, 2}, {0, -1, 0}};
  EXPECT_EQ(VectorMath::RayToPointAtY(down, 1), Vec3(1, 1, 2));
  EXPECT_EQ(VectorMath::RayPointOnPlane(down, {0, 1, 0}, kUp), Vec3(1, 1, 2));
  // The ray runs along this plane, so its origin comes back.
  EXPECT_EQ(VectorMath::RayPointOnPlane(down, {0, 1, 0}, kRight), down.origin);
}

TEST(Timer, TellsOfItsEndOneCallLate) {
  Timer timer(1);
  bool first = true;
  EXPECT_FALSE(timer.Update(0.6f, first));
  // The time passed stops at 1, not 1.2, yet this call still answers false; the next one tells of
  // the end.
  EXPECT_FALSE(timer.Update(0.6f, first));
  EXPECT_FALSE(first);
  EXPECT_TRUE(timer.Done());
  EXPECT_EQ(timer.NormalizedTime(), 1);
  EXPECT_TRUE(timer.Update(0.6f, first));
  EXPECT_TRUE(first);
  EXPECT_TRUE(timer.Update(0.6f, first));
  EXPECT_FALSE(first);
  timer.ChangeDuration(2);
  // One second of two has passed now, so the finished timer runs again.
  EXPECT_FALSE(timer.Update(0));

  Timer none;
  EXPECT_TRUE(none.Update(0));
  EXPECT_EQ(none.NormalizedTime(), 1);
  EXPECT_EQ(none.NormalizedTimePingPong(), 0);
}

TEST(Timer, LoopsKeepWhatRunsOver) {
  Timer timer(1);
  // Two whole laps go and 0.5 stays; 0.25 more makes 0.75, which is 2 * (1 - 0.75) on the way
  // back.
  EXPECT_TRUE(timer.UpdateLooped(2.5f));
  EXPECT_FLOAT_EQ(timer.timer, 0.5f);
  EXPECT_FALSE(timer.UpdateLooped(0.25f));
  EXPECT_FLOAT_EQ(timer.NormalizedTimePingPong(), 0.5f);
}

}  // namespace
