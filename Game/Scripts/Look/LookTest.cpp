/*
 * Asks for templates and meshes by their words and checks what comes back. The yarn tests look at
 * the colour of each type and at which parts dyeing changes. The mesh tests count wrong faces and
 * compare edges that have to meet, and the last test adds up the triangles of a loaded scene after
 * one frame.
 */
#include <gtest/gtest.h>

#include "Game/Scripts/Look/Yarn.h"
#include "core/grid/TileGenerator8.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "engine/Templates.h"
#include "tests/MeshFaces.h"

using namespace Vesko;
using namespace Game;

namespace {

TEST(Yarn, EveryColourHasItsOwn) {
  for (const EnumName& one : TypeOf<TovriType>().Names()) {
    const auto type = static_cast<TovriType>(one.value);
    // The others are compared with None, which can't differ from itself.
    if (type == TovriType::None) continue;
    EXPECT_NE(YarnOf(type).body, YarnOf(TovriType::None).body) << one.name;
    EXPECT_TRUE(FindTemplate("SnakeHead", {{"color", std::string(one.name)}})) << one.name;
  }
}

TEST(Yarn, DyeingLeavesTheEyesWhite) {
  // Starts from another colour than the one it is dyed in, so that a part left out would show.
  GameObject& head = Clone(GetTemplate("SnakeHead", {{"color", "Red"}}));
  Dye(head, TovriType::Blue);
  const auto materialOf = [&](const char* part) { return head.FindChild(part)->Get<MeshRenderer>()->material; };
  EXPECT_EQ(materialOf("Neck/Face/Ball"), YarnMaterial(TovriType::Blue, YarnPart::Head));
  EXPECT_EQ(materialOf("Neck/Face/EyeLeft/Lid/Skin"), YarnMaterial(TovriType::Blue, YarnPart::Lid));
  EXPECT_EQ(materialOf("Neck/Face/EyeLeft/White"), FindMaterial("EyeWhite"));
}

// Otherwise a wall of several cells would have gaps.
TEST(Look, JoinedBlocksReachTheirNeighbours) {
  for (int kind = 1; kind < 16; ++kind) {
    const NeighborPattern joins = PatternOf(kind);
    const auto block = FindMesh(fmt::format("joined {} 0.4 0.05 0.2 0.1", kind));
    EXPECT_EQ(CountWrongFaces(*block), 0) << kind;
    const Bounds bounds = block->LocalBounds();
    // Two blocks one unit apart meet when both reach 0.5; at 0.45 a gap of 0.1 would stay.
    const auto reach = [](bool isJoined) { return isJoined ? 0.5f : 0.45f; };
    EXPECT_FLOAT_EQ(bounds.max.x, reach(joins[4])) << kind;
    EXPECT_FLOAT_EQ(bounds.max.z, reach(joins[2])) << kind;
    EXPECT_FLOAT_EQ(-bounds.min.x, reach(joins[0])) << kind;
    EXPECT_FLOAT_EQ(-bounds.min.z, reach(joins[6])) << kind;
  }
}

TEST(Look, AnEggHoldsTogetherUntilItHatches) {
  const auto lower = FindMesh("eggShell -1 8"), upper = FindMesh("eggShell 1 8");
  EXPECT_EQ(CountWrongFaces(*lower) + CountWrongFaces(*upper), 0);
  // The shell's last row is its crack. With 8 points the second last vertex is column 31, whose
  // rise is 0 whichever pole the half starts from.
  const auto crack = [](const Mesh& half) { return half.vertices[half.vertices.size() - 2].position; };
  EXPECT_EQ(crack(*lower), crack(*upper));
  EXPECT_EQ(CountWrongFaces(*FindMesh("horn 0.1 0.4 50")), 0);
}

// What a phone draws without getting warm.
TEST(Look, AWholeLevelStaysWithinItsTriangles) {
  ASSERT_TRUE(Scenes::Load("shapes"));
  FrameLoop::Step(1.0f / 60);
  std::size_t triangles = 0;
  for (const Transform* root : Scenes::Roots())
    for (const MeshRenderer* one : root->gameObject.AllInChildren<MeshRenderer>())
      if (one->mesh) triangles += one->mesh->indices.size() / 3;
  // Catches a scene that came up almost empty, which the upper limit alone would let pass.
  EXPECT_GT(triangles, 10'000u);
  EXPECT_LT(triangles, 60'000u);
}

}  // namespace
