/*
 * Checks by a bar's width that blending works at the start and after a later change, and spares
 * the shared mesh.
 */
#include "engine/graphics/BlendShape.h"

#include <gtest/gtest.h>

#include "engine/FrameLoop.h"
#include "engine/Templates.h"

namespace Vesko {
namespace {

TEST(BlendShape, ABarGrowsWithItsWeight) {
  GameObject& bar = Clone(ReadTemplate(R"({ "name": "Bar", "parts": {
    "MeshRenderer": { "mesh": "box 1 1 1 0.2" },
    "BlendShape": { "from": "box 1 1 1 0.2", "to": "box 11 1 1 0.2", "weight": 30 } } })",
                                       "test"));
  const auto width = [&] { return bar.Get<MeshRenderer>()->mesh->LocalBounds().Size().x; };
  // 30 of 100 on the way from width 1 to 11: 1 + 10 * 0.3 = 4.
  EXPECT_NEAR(width(), 4, 1e-4f);
  bar.Get<BlendShape>()->weight = 0;
  FrameLoop::Step();
  EXPECT_NEAR(width(), 1, 1e-4f);
  EXPECT_NEAR(FindMesh("box 1 1 1 0.2")->LocalBounds().Size().x, 1, 1e-4f) << "others keep the shared mesh";
}

}  // namespace
}  // namespace Vesko
