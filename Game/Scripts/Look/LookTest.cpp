#include <gtest/gtest.h>

#include "Game/Scripts/Look/Yarn.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "engine/Templates.h"

using namespace Vesko;
using namespace Game;

namespace {

TEST(Yarn, EveryColourHasItsOwn) {
  for (const EnumName& one : TypeOf<TovriType>().Names()) {
    const auto type = static_cast<TovriType>(one.value);
    if (type == TovriType::None) continue;
    EXPECT_NE(YarnOf(type).body, YarnOf(TovriType::None).body) << one.name;
    EXPECT_TRUE(FindTemplate("SnakeHead", {{"color", std::string(one.name)}})) << one.name;
  }
}

TEST(Yarn, DyeingLeavesTheEyesWhite) {
  GameObject& head = Clone(*FindTemplate("SnakeHead", {{"color", "Red"}}));
  Dye(head, TovriType::Blue);
  const auto materialOf = [&](const char* part) { return head.FindChild(part)->Get<MeshRenderer>()->material; };
  EXPECT_EQ(materialOf("Neck/Face/Ball"), YarnMaterial(TovriType::Blue, YarnPart::Head));
  EXPECT_EQ(materialOf("Neck/Face/EyeLeft/Lid/Skin"), YarnMaterial(TovriType::Blue, YarnPart::Lid));
  EXPECT_EQ(materialOf("Neck/Face/EyeLeft/White"), FindMaterial("EyeWhite"));
}

// What a phone draws without getting warm.
TEST(Look, AWholeLevelStaysWithinItsTriangles) {
  ASSERT_TRUE(Scenes::Load("shapes"));
  FrameLoop::Step(1.0f / 60);
  std::size_t triangles = 0;
  for (const Transform* root : Scenes::Roots())
    for (const MeshRenderer* one : root->gameObject.AllInChildren<MeshRenderer>())
      if (one->mesh) triangles += one->mesh->indices.size() / 3;
  EXPECT_GT(triangles, 10'000u);
  EXPECT_LT(triangles, 60'000u);
}

}  // namespace
