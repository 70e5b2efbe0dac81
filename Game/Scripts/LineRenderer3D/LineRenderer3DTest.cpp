/*
 * Checks both kinds of tube by what ends up in the mesh: a test lays a path, calls UpdateMesh and
 * counts vertices and indices, which tell how many rings, ends and gaps were built. The rules for
 * widths and for the frames of a path need no mesh and are tested directly. Unless a test sets
 * something else, a loop has ten vertices, so joining two loops costs 60 indices and a round end
 * takes 40 vertices.
 */
#include "Game/Scripts/LineRenderer3D/LineRenderer3D.h"

#include <gtest/gtest.h>

#include "Game/Scripts/LineRenderer3D/TovriLineRenderer3D.h"
#include "engine/GameObject.h"
#include "tests/MeshFaces.h"

using namespace Vesko;
using namespace Game;

namespace {

template <class Tube>
Tube& makeTube() {
  GameObject& object = GameObject::Create("Tube");
  MeshRenderer& renderer = object.Add<MeshRenderer>();
  Tube& tube = object.Add<Tube>();
  tube.meshRenderer = renderer;
  return tube;
}

// Two segments of 2 units that meet at a right angle, so the corner lies at distance 2 of 4.
const std::vector<Vec3> kCorner{{0, 0, 0}, {2, 0, 0}, {2, 0, 2}};

TEST(BodyTube, HasRingsAndRoundEndsAndLeavesOutGaps) {
  struct Case {
    std::vector<Vec3> path;
    std::vector<int> gaps;
    bool ignoreCaps;
    std::size_t vertices, indices;
  };
  const std::vector<Vec3> five{{0, 0, 0}, {1, 0, 0}, {2, 0, 0}, {3, 0, 0}, {4, 0, 0}};
  // Two rings and two round ends give 20 + 80 = 100 vertices; one segment and eight joined pairs
  // of loops at the ends give 60 + 480 = 540 indices. Open ends keep their vertices and lose only
  // the 480 indices. Of five points, gap 1 is mirrored to 4 - 1 = 3, the last segment, and 720
  // falls to 660; gap 0 becomes 4, which is past it.
  for (const Case& one : {Case{{{0, 0, 0}, {1, 0, 0}}, {}, false, 100, 540},
                          {{{0, 0, 0}, {1, 0, 0}}, {}, true, 100, 60},
                          {five, {}, false, 130, 720},
                          {five, {0}, false, 130, 720},  // outside once it is mirrored
                          {five, {1}, false, 130, 660}}) {
    auto& tube = makeTube<TovriLineRenderer3D>();
    tube.tovriPathData.positions = one.path;
    tube.tovriPathData.ignoreSegmentsIndices = one.gaps;
    tube.tovriPathData.ignoreCaps = one.ignoreCaps;
    // The second pass meets an unchanged pattern and keeps the indices of the first, so both ways
    // through the builder are checked.
    for (int time = 0; time < 2; ++time) {
      tube.renderDirty = true;
      tube.UpdateMesh();
      EXPECT_EQ(tube.meshRenderer->mesh->vertices.size(), one.vertices);
      EXPECT_EQ(tube.meshRenderer->mesh->indices.size(), one.indices);
      EXPECT_EQ(CountWrongFaces(*tube.meshRenderer->mesh), 0);
    }
  }
}

TEST(BodyTube, IsRebuiltWhenAnEndMovesOrItIsAsked) {
  auto& tube = makeTube<TovriLineRenderer3D>();
  std::vector<Vec3>& path = tube.tovriPathData.positions;
  path = kCorner;
  const auto isRebuilt = [&] {
    const int before = tube.BuildNumber();
    tube.UpdateMesh();
    return tube.BuildNumber() != before;
  };
  EXPECT_TRUE(isRebuilt());
  // Only the ends are compared, so a point moved in between goes unnoticed.
  path[1].y = 3;
  EXPECT_FALSE(isRebuilt());
  // The ends are compared with those of the last build, not of the last call: 0.009 stays below
  // the limit of 0.01, but the second step adds up to 0.018.
  path[0].x += 0.009f;
  EXPECT_FALSE(isRebuilt());
  path[0].x += 0.009f;
  EXPECT_TRUE(isRebuilt());
  tube.tovriPipeMeshSettings.radius *= 1.1f;
  EXPECT_TRUE(isRebuilt());
  path.push_back({2, 0, 3});
  EXPECT_TRUE(isRebuilt());
  tube.renderDirty = true;
  EXPECT_TRUE(isRebuilt());
  EXPECT_FALSE(isRebuilt());
}

TEST(BodyTube, SwellsRoundWhatWasSwallowed) {
  const WidthCurve curve{{2, 5}, 1, 1};
  // At 2.5 the nearest centre is half the reach away and the easing gives half the swell. At 3 the
  // distance equals the reach, which already counts as outside.
  for (const auto& [distance, extra] : {std::pair(2.0f, 1.0f), {2.5f, 0.5f}, {3.0f, 0.0f}, {4.5f, 0.5f}, {9.0f, 0.0f}})
    EXPECT_NEAR(curve.EvaluateByDistance(distance), extra, 1e-5f) << distance;
  EXPECT_EQ(WidthCurve().EvaluateByDistance(0), 0);
}

TEST(BodyTube, BothEndsKeepTheirFormOnALongBody) {
  TovriPipeMeshSettings settings;
  settings.radius = 1;
  settings.lineRadiusCurve = {{0, 0}, {0.5f, 1}, {1, 0.5f}};
  settings.curveLength = 2;
  settings.length = 10;
  // At 9.5 the end is 0.5 away, so the curve is read at 1 - 0.5 / 2 = 0.75, midway between its
  // values 1 and 0.5.
  for (const auto& [distance, radius] :
       {std::pair(0.0f, 0.0f), {0.5f, 0.5f}, {5.0f, 1.0f}, {9.5f, 0.75f}, {10.0f, 0.5f}})
    EXPECT_NEAR(settings.GetRadius(distance / 10), radius, 1e-5f) << distance;
  settings.length = 1;  // a short one is squeezed as a whole
  EXPECT_NEAR(settings.GetRadius(0.25f), 0.5f, 1e-5f);
}

// A snake slides into its hole: neighbouring rings must not be turned against each other, or the tube is wrung.
TEST(BodyTube, IsNotWrungWhereItHangsStraightDown) {
  // The slanting segment between the level and the hanging part counts as steep too, as its y is
  // about 0.707. When the hanging part comes first, its frames are carried backwards from the
  // first level segment, so both directions are tried.
  for (const bool tailFirst : {false, true}) {
    TubePath path;
    for (int i = 0; i < 4; ++i) path.positions.push_back({i, 0, 0});
    for (int i = 0; i < 4; ++i) path.positions.push_back({4, -i - 1, 0});
    if (tailFirst) std::reverse(path.positions.begin(), path.positions.end());
    path.Measure(TubePath::Frames::Upright);
    // Two neighbouring frames may differ by the bend between their forwards and no more; a larger
    // angle would be a turn about the tube's own axis.
    for (std::size_t i = 1; i < path.forwards.size(); ++i)
      EXPECT_NEAR(AngleBetween(path.loopRotations[i - 1], path.loopRotations[i]),
                  AngleBetween(path.forwards[i - 1], path.forwards[i]), 0.1f);
  }
}

TEST(BodyTube, PilesOfPointsAndSinglePointsDoNoHarm) {
  for (const std::vector<Vec3>& positions : {std::vector<Vec3>{{1, 0, 0}, {1, 0, 0}},
                                             {{0, 0, 0}, {0, 0, 0}, {1, 0, 0}, {1, 0, 0}, {2, 0, 0}},
                                             {{0, 0, 0}},
                                             {}}) {
    auto& tube = makeTube<TovriLineRenderer3D>();
    tube.tovriPathData.positions = positions;
    tube.UpdateMesh();
    // With fewer than two points UpdateMesh returns before it makes a mesh.
    if (!tube.meshRenderer->mesh) continue;
    // One sum is enough, as a NaN or an infinity in one part leaves the whole not finite.
    for (const MeshVertex& vertex : tube.meshRenderer->mesh->vertices)
      EXPECT_TRUE(std::isfinite(vertex.position.x + vertex.normal.x + vertex.tangent.x + vertex.uv.y));
  }
}

TEST(Pipe, HasThreeStyles) {
  struct Case {
    PipeType pipe;
    CapType cap;
    int cornerLoops;
    std::vector<Vec3> path;
    std::size_t vertices, indices;
  };
  const std::vector<Vec3> straight{{0, 0, 0}, {0, 0, 3}};
  // A faceted segment takes four loops and a flat end 11 vertices: 40 + 22 = 62, or 80 + 22 = 102
  // with a corner. Three corner loops make five rings, so 50 + 22 = 72 or 50 + 80 = 130. With none
  // the corner gets no ring, and the two outer rings leave 20 + 80 = 100.
  for (const Case& one : {Case{PipeType::Flat, CapType::Flat, 1, straight, 62, 120},
                          {PipeType::Flat, CapType::Smooth, 1, kCorner, 102, 180},
                          {PipeType::Smooth, CapType::Flat, 3, kCorner, 72, 300},
                          {PipeType::Smooth, CapType::Smooth, 3, kCorner, 130, 720},
                          {PipeType::Smooth, CapType::Smooth, 0, kCorner, 100, 540}}) {
    auto& pipe = makeTube<LineRenderer3D>();
    pipe.pipeType = one.pipe;
    pipe.capType = one.cap;
    pipe.pipeMeshSettings.nCornerLoops = one.cornerLoops;
    pipe.pathData.positions = one.path;
    pipe.UpdateMesh();
    const Mesh& mesh = *pipe.meshRenderer->mesh;
    EXPECT_EQ(mesh.vertices.size(), one.vertices);
    EXPECT_EQ(mesh.indices.size(), one.indices);
    EXPECT_EQ(CountWrongFaces(mesh), 0) << one.vertices;
  }
}

TEST(Pipe, RoundsItsCornersAndWrapsItsTexture) {
  auto& pipe = makeTube<LineRenderer3D>();
  pipe.pipeType = PipeType::Smooth;
  pipe.pipeMeshSettings = {.radius = 0.25f, .nCornerLoops = 3, .lengthToUV = 0.5f};
  pipe.pathData.positions = kCorner;
  pipe.UpdateMesh();
  // The radius is the same all along, so the normals don't lean, and going back along one by the
  // radius leads to the centre of its ring.
  const auto centerOf = [&](std::size_t ring) {
    const auto& vertices = pipe.meshRenderer->mesh->vertices;
    return (vertices[ring * 10].position - vertices[ring * 10].normal * 0.25f);
  };
  EXPECT_LT(glm::distance(centerOf(1), Vec3(1.75f, 0, 0)), 1e-4f);
  EXPECT_LT(glm::distance(centerOf(2), Vec3(2, 0, 0)), 1e-4f);
  EXPECT_LT(glm::distance(centerOf(3), Vec3(2, 0, 0.25f)), 1e-4f);
  // Flat ends add no length to the texture, so 2.25 * 0.5 = 1.125 wraps to 0.125.
  EXPECT_NEAR(pipe.meshRenderer->mesh->vertices[30].uv.y, 0.125f, 1e-4f);  // 2.25 units along
}

TEST(Pipe, KeepsOneCapsuleForEachSegment) {
  auto& pipe = makeTube<LineRenderer3D>();
  pipe.colliderType = ColliderType::CapsuleCollider;
  const auto capsules = [&] { return pipe.Owner().AllInChildren<CapsuleCollider>(); };
  pipe.pathData.positions = kCorner;
  pipe.UpdateMesh();
  ASSERT_EQ(capsules().size(), 2u);
  // The second segment runs from z = 0 to z = 2, so its capsule is centred at 1.
  EXPECT_LT(glm::distance(capsules()[1]->transform().LocalPosition(), Vec3(2, 0, 1)), 1e-4f);
  EXPECT_NEAR(capsules()[0]->height, 2.25f, 1e-5f);
  pipe.pathData.positions.pop_back();
  pipe.UpdateMesh();
  EXPECT_EQ(capsules().size(), 1u);
  pipe.colliderType = ColliderType::MeshCollider;
  pipe.UpdateMesh();
  EXPECT_EQ(capsules().size(), 0u);
  EXPECT_TRUE(pipe.Owner().Get<MeshCollider>());
}

}  // namespace
