/*
 * Checks rectangles under a real canvas, from anchors through world corners to screen points, and
 * the safe area and canvas scaler with them. The fixture's screen is 540 by 960 pixels and its
 * canvas 1080 by 1920 units, so one unit is half a pixel. Expected local places are therefore in
 * units, world places in pixels.
 */
#include <gtest/gtest.h>

#include "engine/GameObject.h"
#include "engine/Input.h"
#include "engine/ui/Canvas.h"

namespace Vesko {
namespace {

// Members are initialised in the order they are declared: the screen gets its size before its
// object exists, and the scaler is added before the canvas.
struct RectTransformTest : testing::Test {
  RectTransform& child(RectTransform& parent) { return RectOf(GameObject::Create("child", &parent.transform())); }
  GameObject& screen = [] -> GameObject& {
    Screen::Set({540, 960});
    return GameObject::Create("Screen");
  }();
  CanvasScaler& scaler = screen.Add<CanvasScaler>();
  Canvas& canvas = screen.Add<Canvas>();
};

TEST_F(RectTransformTest, FollowsItsAnchorsAndItsTransformBothWays) {
  RectTransform& panel = child(canvas.rect());
  panel.SetAnchors({0, 1}, {1, 1});  // along the top
  panel.SetPivot({0.5f, 1});
  panel.SetSizeDelta({-80, 200});
  panel.SetAnchoredPosition({0, -50});
  // The width is the anchored 1080 less 80; the height has no anchored part. The top edge is 960
  // above the canvas's middle, less 50 gives 910.
  EXPECT_EQ(panel.Size(), Vec2(1000, 200));
  EXPECT_EQ(panel.transform().LocalPosition(), Vec3(0, 910, 0));

  panel.transform().SetLocalPosition({10, 900, 5});
  // The move by (10, -10) is added to (0, -50).
  EXPECT_EQ(panel.AnchoredPosition(), Vec2(10, -60));

  RectTransform& label = child(panel);
  label.SetAnchors({1, 0}, {1, 0});
  label.SetAnchoredPosition({-30, 40});
  // The panel's lower right corner is (500, -200) from its pivot at the top middle; (-30, 40) is
  // added to that.
  EXPECT_EQ(label.transform().LocalPosition(), Vec3(470, -160, 0));
  canvas.rect().SetSize({1180, 1920});  // reaches the grandchild
  // The panel is now 1100 wide, so its corner lies at 550.
  EXPECT_EQ(label.transform().LocalPosition(), Vec3(520, -160, 0));
  EXPECT_EQ(label.AnchoredPosition(), Vec2(-30, 40));
}

TEST_F(RectTransformTest, AnotherParentKeepsTheWorldPlaceOrTheAnchoredOne) {
  RectTransform& left = child(canvas.rect());
  RectTransform& right = child(canvas.rect());
  right.SetSize({300, 300});
  right.SetAnchoredPosition({200, 0});
  RectTransform& mark = child(left);
  mark.SetAnchors({0, 0}, {0, 0});
  mark.SetAnchoredPosition({20, 20});

  const Vec3 world = mark.transform().Position();
  mark.transform().SetParent(&right.transform(), true);
  EXPECT_LT(glm::distance(mark.transform().Position(), world), 0.01f);

  // Keeping the world place has changed the anchored position, so it is set anew before the other
  // case is tried.
  mark.SetAnchoredPosition({20, 20});
  mark.transform().SetParent(&left.transform(), false);
  EXPECT_EQ(mark.AnchoredPosition(), Vec2(20, 20));
  // The lower left corner of the 100 by 100 parent is (-50, -50) from its middle.
  EXPECT_EQ(mark.transform().LocalPosition(), Vec3(-30, -30, 0));
}

TEST_F(RectTransformTest, OverlayWorldPointsArePixels) {
  RectTransform& box = child(canvas.rect());
  box.SetSize({200, 100});
  const auto corners = box.WorldCorners();
  // 200 by 100 units are 100 by 50 pixels around the screen's middle, (270, 480).
  EXPECT_EQ(corners[0], Vec3(220, 455, 0));  // bottom left
  EXPECT_EQ(corners[1], Vec3(220, 505, 0));
  EXPECT_EQ(corners[2], Vec3(320, 505, 0));  // top right
  EXPECT_EQ(corners[3], Vec3(320, 455, 0));
  // 50 pixels right of the middle are 100 units.
  EXPECT_EQ(box.ScreenToLocal({320, 480}, nullptr), Vec2(100, 0));
  EXPECT_EQ(box.ScreenToWorld({1, 2}, nullptr), Vec3(1, 2, 0));

  box.transform().SetLocalEuler({0, 90, 0});  // seen from its edge
  EXPECT_FALSE(box.ScreenToLocal({320, 480}, nullptr));
}

TEST_F(RectTransformTest, SafeAreaKeepsClearOfTheNotch) {
  Screen::Set({540, 960}, 0, {{0, 40}, {540, 900}});
  SafeArea& safe = GameObject::Create("Safe", &screen.transform).Add<SafeArea>();
  const auto corners = safe.transform().rect->WorldCorners();
  EXPECT_LT(glm::distance(corners[0], Vec3(0, 40, 0)), 0.01f);
  EXPECT_LT(glm::distance(corners[2], Vec3(540, 900, 0)), 0.01f);

  // The cover of 112 reaches higher than the 40 already kept clear and replaces it; the top edge
  // stays at 900.
  Screen::Cover(112);  // a banner lies above the notch
  canvas.FitToScreen();
  safe.Fit();
  EXPECT_LT(glm::distance(safe.transform().rect->WorldCorners()[0], Vec3(0, 112, 0)), 0.01f);
  EXPECT_LT(glm::distance(safe.transform().rect->WorldCorners()[2], Vec3(540, 900, 0)), 0.01f);
  // `Screen` outlives the fixture, so the cover must not stay for later tests.
  Screen::Cover(0);
}

TEST(CanvasScaler, MatchesTheScreenToTheReference) {
  struct Case {
    ScreenMatch how;
    float match, expected;
  };
  CanvasScaler& scaler = GameObject::Create("Screen").Add<CanvasScaler>();
  // The width ratio is 1 and the height ratio 2340 / 1920, about 1.22. Match 0 takes the width and
  // 1 the height; Expand takes the smaller ratio, Shrink the larger.
  for (const auto& [how, match, expected] : {Case{ScreenMatch::WidthOrHeight, 0, 1},
                                             {ScreenMatch::WidthOrHeight, 1, 2340 / 1920.f},
                                             {ScreenMatch::Expand, 0, 1},
                                             {ScreenMatch::Shrink, 0, 2340 / 1920.f}}) {
    scaler.screenMatch = how;
    scaler.match = match;
    EXPECT_NEAR(scaler.ScaleFor({1080, 2340}), expected, 1e-5f) << static_cast<int>(how) << ", match " << match;
  }
}

}  // namespace
}  // namespace Vesko
