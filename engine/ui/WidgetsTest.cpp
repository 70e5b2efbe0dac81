/*
 * Plays whole frames with injected touches and typed text, and checks what widgets made from
 * templates do. The fixture sets the screen's size, then clones the screen, and each test puts its
 * widget on it. Input takes effect when the frame loop steps, so the helpers that inject it run a
 * frame at once; what slides or sinks is given more frames.
 */
#include "engine/ui/Widgets.h"

#include <gtest/gtest.h>

#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/Templates.h"
#include "engine/Time.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DrawOrder.h"

namespace Vesko {
namespace {

// The authored widgets on a screen of the reference size, played frame by frame.
struct WidgetsTest : testing::Test {
  GameObject& put(const char* name, const TemplateArguments& arguments = {}) {
    return Clone(GetTemplate(name, arguments), {.parent = &screen.transform});
  }
  static void frames(int count) {
    for (; count > 0; --count) {
      // A fixed delta makes waits exact: 20 frames are a third of a second, however long the test
      // itself takes.
      Time::ForceNextDelta(1 / 60.f);
      FrameLoop::Step();
    }
  }
  static void touch(TouchPhase phase, Vec2 point) {
    Input::Inject({0, point, phase});
    frames(1);
  }
  static void tap(Vec2 point) {
    touch(TouchPhase::Began, point);
    touch(TouchPhase::Ended, point);
  }
  GameObject& screen = [] -> GameObject& {
    Screen::Set({1080, 1920});
    return Clone(GetTemplate("Screen"));
  }();
  const Vec2 center{540, 960};
};

TEST_F(WidgetsTest, ButtonSinksWithWhatLiesOnItAndIsHeardInTheFrameOfItsRelease) {
  GameObject& object = put("Button", {{"text", "Buy"}});
  EXPECT_EQ(object.GetInChildren<Text>()->text, "Buy");
  int clicks = 0;
  object.Get<Button>()->clicked.Add([&] { ++clicks; });
  const auto shiftOfLabel = [] { return DrawOrder::Collect().back().shift.y; };

  touch(TouchPhase::Began, center);
  frames(10);
  EXPECT_LT(shiftOfLabel(), -10);
  EXPECT_EQ(clicks, 0);
  // Leaving while pressed raises the button but does not drop the press: back on it, the release
  // still clicks.
  touch(TouchPhase::Moved, {540, 300});
  frames(20);
  EXPECT_EQ(shiftOfLabel(), 0) << "the finger has left it";
  touch(TouchPhase::Moved, center);
  touch(TouchPhase::Ended, center);
  EXPECT_EQ(clicks, 1);
}

TEST_F(WidgetsTest, ButtonIsNeverSmallerThanAFingertip) {
  GameObject& object = put("SmallButton");
  int clicks = 0;
  object.Get<Button>()->clicked.Add([&] { ++clicks; });
  const float top = RectOf(object).LocalRect().max.y;
  // Both taps lie outside the rectangle; only the one 8 units above it is near enough to count.
  tap(center + Vec2(0, top + 8));
  EXPECT_EQ(clicks, 1);
  tap(center + Vec2(0, top + 40));
  EXPECT_EQ(clicks, 1);
}

TEST_F(WidgetsTest, SwitchTurnsAndSlidesItsKnob) {
  GameObject& object = put("Switch");
  Toggle& toggle = *object.Get<Toggle>();
  std::vector<bool> heard;
  toggle.changed.Add([&](bool on) { heard.push_back(on); });
  // The knob's centre rather than its pivot, so that both ends mirror each other around the
  // parent's origin.
  const auto knobAt = [&] { return toggle.knob->transform().LocalPosition().x + toggle.knob->LocalRect().Center().x; };
  const float left = knobAt();
  tap(center);
  frames(20);
  EXPECT_TRUE(toggle.isOn);
  EXPECT_NEAR(knobAt(), -left, 0.01f);
  EXPECT_TRUE(object.FindChild("On")->ActiveSelf());
  EXPECT_FALSE(object.FindChild("Off")->ActiveSelf());
  tap(center);
  EXPECT_EQ(heard, (std::vector{true, false}));
}

TEST_F(WidgetsTest, TextFieldTakesWhatIsTypedUntilItEnds) {
  InputField& field = *put("TextField").Get<InputField>();
  field.characterLimit = 4;
  std::string ended;
  field.ended.Add([&](const std::string& value) { ended = value; });
  const auto type = [&](const char* text) {
    Input::InjectText(text);
    frames(1);
  };
  type("x");
  EXPECT_EQ(field.value, "") << "nobody has touched it yet";
  tap(center);
  ASSERT_TRUE(field.IsFocused());
  type("Zoë");
  // The two backspaces take ë and o, as whole letters and not bytes. After "Z" the limit of 4
  // leaves room for three more, so 345 is dropped.
  type("\b\bü12345");
  EXPECT_EQ(field.value, "Zü12");
  type("\n");
  EXPECT_EQ(ended, "Zü12");
  EXPECT_FALSE(field.IsFocused());

  field.Activate(true);
  type("A");
  EXPECT_EQ(field.value, "A") << "all of it was selected";
  tap({20, 20});
  EXPECT_EQ(ended, "A");
}

TEST_F(WidgetsTest, CanvasOfACameraFillsItsView) {
  Camera& camera = GameObject::Create("Camera").Add<Camera>();
  // Moved and turned, so that the canvas must follow the camera's whole pose to land on the
  // screen's corners.
  camera.transform().SetPose({3, 2, -8}, FromEuler({30, 40, 0}));
  Canvas& canvas = *screen.Get<Canvas>();
  canvas.mode = CanvasMode::Camera;
  canvas.camera = camera;
  canvas.planeDistance = 5;
  GameObject& button = put("Button");
  frames(1);
  const auto corners = canvas.rect().WorldCorners();
  EXPECT_LT(glm::distance(camera.WorldToScreen(corners[0]), Vec3(0, 0, 5)), 0.05f);
  EXPECT_LT(glm::distance(camera.WorldToScreen(corners[2]), Vec3(1080, 1920, 5)), 0.05f);
  int clicks = 0;
  button.Get<Button>()->clicked.Add([&] { ++clicks; });
  tap(center + Vec2(230, 70));
  tap(center + Vec2(250, 70));
  EXPECT_EQ(clicks, 1) << "one on it and one beside it";

  Screen::Cover(200);
  frames(1);
  EXPECT_LT(glm::distance(camera.WorldToScreen(canvas.rect().WorldCorners()[0]), Vec3(0, 200, 5)), 0.05f);
  // The cover belongs to the screen and not to this canvas, so it is taken back for the tests that
  // follow.
  Screen::Cover(0);
}

}  // namespace
}  // namespace Vesko
