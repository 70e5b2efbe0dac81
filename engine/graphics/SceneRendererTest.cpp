/*
 * Draws small scenes without a window, 60 by 60 pixels, and reads single pixels back to tell which
 * colour is in front. The platform is opened once for all tests, while each test gets a camera at
 * z = -10, so a smaller z is nearer. Boxes are given by their full size and reach half of it to
 * each side. They are placed so that one letter from look shows whether depth, order, masks, cuts
 * or mud work.
 */
#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/graphics/Backdrop.h"
#include "engine/graphics/Batch2D.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/MeshShapes.h"
#include "engine/graphics/TextMesh.h"
#include "engine/graphics/TrailRenderer.h"
#include "engine/platform/Platform.h"

namespace Vesko {
namespace {

constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1};

// Small pictures of a scene that is looked at from z = -10.
struct SceneRendererTest : testing::Test {
  static void SetUpTestSuite() { Platform::Open({.display = Platform::Display::Offscreen, .size = {60, 60}}); }
  static void TearDownTestSuite() {
    // The GL objects have to go while the platform still has its context.
    SceneRenderer::Close();
    CloseBatches();
    Platform::Close();
  }
  SceneRendererTest() {
    camera.transform().SetPosition({0, 0, -10});
    camera.fieldOfView = 2 * glm::degrees(std::atan(0.3f));  // 3 units to each side of the middle, 10 pixels a unit
    camera.background = {0, 0, 0, 1};
  }
  // The strongest part of the colour there: 'r', 'g', 'b', or '-' for black.
  static char look(Vec2 at) {
    std::uint8_t pixel[4];
    // Show leaves the screen's framebuffer bound, so this reads the finished picture. The point
    // (0.8, 0) is pixel 38, 30, with y counted upwards.
    glReadPixels(static_cast<int>(30 + at.x * 10), static_cast<int>(30 + at.y * 10), 1, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                 pixel);
    const int strongest = static_cast<int>(std::max_element(pixel, pixel + 3) - pixel);
    return pixel[strongest] < 40 ? '-' : "rgb"[strongest];
  }

  static MeshRenderer& addBox(Vec3 position, Vec3 size, Color color) {
    auto& box = GameObject::Create("Box").Add<MeshRenderer>();
    box.OwnMesh() = MeshShapes::RoundedBox(size, 0.1f);
    box.OwnMaterial().color = color;
    box.transform().SetPosition(position);
    return box;
  }
  static TextMesh& addLabel(Vec3 position, Color color) {
    auto& label = GameObject::Create("Label").Add<TextMesh>();
    label.text = "I";
    label.size = 3;
    label.color = label.outlineColor = color;
    label.transform().SetPosition(position);
    return label;
  }

  Camera& camera = GameObject::Create("Camera").Add<Camera>();
};

TEST_F(SceneRendererTest, NearerThingsHideOthersWhateverTheyAreMadeOf) {
  addBox({0, 0, 0}, {2, 2, 1}, kRed);
  TextMesh& label = addLabel({0, 0, 1}, kGreen);
  SceneRenderer::Draw();
  EXPECT_EQ(look({0, 0}), 'r');
  EXPECT_EQ(look({2, 0}), '-');
  label.lift = 3;
  SceneRenderer::Draw();
  EXPECT_EQ(look({0, 0}), 'g');
  EXPECT_EQ(look({0.8f, 0}), 'r');
}

TEST_F(SceneRendererTest, ShowsTheOutsideOfMirroredThings) {
  // From outside it is red; who sees its far wall from within sees what lies behind the box: nothing.
  MeshRenderer& box = addBox({0, 0, 0}, {2, 2, 2}, kRed);
  for (const float side : {1.0f, -1.0f}) {
    box.transform().SetLocalScale({side, 1, 1});
    // Sits inside the red box, so it would show blue if the near wall were left out in place of
    // the far one.
    addBox({0, 0, 0}, Vec3(0.5f), kBlue);
    SceneRenderer::Draw();
    EXPECT_EQ(look({0, 0}), 'r') << side;
  }
}

TEST_F(SceneRendererTest, OpeningsShowWhatLiesBelowTheFloor) {
  addBox({0, 0, 0}, {5, 5, 0.2f}, kGreen).OwnMaterial().order = -2;
  addBox({0, 0, 2}, {4, 4, 0.2f}, kBlue);
  addBox({0, 0, -1}, {0.5f, 0.5f, 0.2f}, kRed);
  Material& opening = addBox({0, 0, 0}, {2, 2, 0.2f}, kRed).OwnMaterial();
  // Comes after the floor with -2 and before the others with 0: the floor must be there to be
  // opened, and the blue box must be drawn later to show through.
  opening.order = -1;
  opening.mask = Material::Mask::Opening;
  SceneRenderer::Draw();
  EXPECT_EQ(look({0, 0}), 'r') << "what stands before it stays";
  EXPECT_EQ(look({0.7f, 0}), 'b');
  EXPECT_EQ(look({1.5f, 0}), 'g');
}

TEST_F(SceneRendererTest, CurtainsHideWhatIsDrawnLater) {
  addBox({0, 0, 2}, {4, 4, 0.2f}, kGreen).OwnMaterial().order = -2;
  Material& curtain = addBox({0, 0, 0}, {2, 2, 0.2f}, kRed).OwnMaterial();
  curtain.order = -1;
  curtain.mask = Material::Mask::Curtain;
  // Lies behind the curtain and reaches to x = 1.5, the curtain only to 1. So it shows at 1.3,
  // while at 0 the green drawn earlier stays.
  addBox({0, 0, 1}, {3, 1, 0.2f}, kBlue);
  SceneRenderer::Draw();
  EXPECT_EQ(look({0, 0}), 'g');
  EXPECT_EQ(look({1.3f, 0}), 'b');
}

TEST_F(SceneRendererTest, BackdropFillsWhatTheSceneLeavesOpen) {
  auto& backdrop = GameObject::Create("Backdrop").Add<Backdrop>();
  backdrop.top = kGreen;
  backdrop.middle = backdrop.bottom = kBlue;
  addBox({0, 0, 0}, Vec3(1), kRed);
  SceneRenderer::Draw();
  EXPECT_EQ(look({-2.9f, 2.9f}), 'g');
  EXPECT_EQ(look({2.9f, -2.9f}), 'b');
  EXPECT_EQ(look({0, 0}), 'r');
}

TEST_F(SceneRendererTest, TrailsFollowAndFade) {
  auto& trail = GameObject::Create("Trail").Add<TrailRenderer>();
  trail.color = trail.endColor = kGreen;
  trail.width = trail.endWidth = 0.6f;
  const auto draw = [&](float x) {
    trail.transform().SetPosition({x, 0, 0});
    FrameLoop::Step(0.1f);
    return std::string{look({-1.5f, 0}), look({0, 0}), look({1.5f, 0})};
  };
  EXPECT_EQ(draw(-2), "---");
  EXPECT_EQ(draw(1), "gg-");
  // The two draws after these come at 0.6 and 0.7 seconds. The place at x = -2 dates from 0.1, so
  // it still counts for the first and is too old for the second; the one at x = 1 dates from 0.2
  // and remains.
  for (int i = 0; i < 3; ++i) draw(1);
  EXPECT_EQ(draw(2), "ggg");
  EXPECT_EQ(draw(2), "--g") << "what is older than half a second is forgotten";
  trail.Clear();
  EXPECT_EQ(draw(2), "---");
}

TEST_F(SceneRendererTest, TwoHalvesMakeAWhole) {
  // What stays has a product of xyz and position below w: red keeps x < 0.5, and blue keeps -x <
  // -0.5, which is x > 0.5.
  addBox({0, 0, 0}, {4, 4, 1}, kRed).OwnMaterial().cut = {1, 0, 0, 0.5f};
  addBox({0, 0, 0}, {4, 4, 1}, kBlue).OwnMaterial().cut = {-1, 0, 0, -0.5f};
  addBox({0, 0, 0}, {1, 5, 0.5f}, kGreen);
  SceneRenderer::Draw();
  // At y = 0 the green bar is hidden within the halves; at 2.2 it stands out above them, as they
  // end at 2.
  const auto row = [](float y) { return std::string{look({-1.5f, y}), look({0.3f, y}), look({0.8f, y})}; };
  EXPECT_EQ(row(0), "rrb");
  EXPECT_EQ(row(2.2f), "-g-");
}

TEST_F(SceneRendererTest, MudLiesOnlyWhereItWasThrown) {
  Material& wall = addBox({0, 0, 0}, {5, 5, 1}, kBlue).OwnMaterial();
  wall.mudColor = kRed;
  const auto countClean = [&] {  // along its edges, where its texture begins and ends
    SceneRenderer::Draw();
    int clean = 0;
    for (float x = -2.35f; x < 2.3f; x += 0.1f) clean += (look({x, -2.35f}) == 'b') + (look({x, 2.35f}) == 'b');
    return clean;
  };
  // There are 47 places along each of the two edges: x goes from -2.35 to 2.25 in steps of 0.1.
  EXPECT_EQ(countClean(), 94);
  wall.mud.x = 5;
  EXPECT_EQ(countClean(), 0);
}

}  // namespace
}  // namespace Vesko
