/*
 * Checks the user interface in whole frames, on entities made from small JSON templates. The
 * fixture holds a world, its systems and the UISystem; a test clicks or changes components, calls
 * Frame, and then reads states, widgets or the popup stack. What takes effect a frame later, such
 * as the popup below waking up, therefore needs a second call. The tests cover popups, clicks,
 * bars with marks, selection groups and an object placed before a canvas's camera.
 */
#include "core/ui/UISystem.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "core/ui/Popups.h"
#include "core/ui/Visuals.h"
#include "engine/FrameLoop.h"
#include "engine/Templates.h"

namespace Vesko::UI {
namespace {

class Screens : public testing::Test {
 protected:
  // Steps the engine first and then both halves of the UISystem, so marks made by a click before
  // the call are used and removed within it.
  void Frame(float seconds = 0.1f) {
    FrameLoop::Step(seconds);
    ui.Update();
    ui.LateUpdate();
  }
  Entity Make(const char* text) { return Instantiate(world, ReadTemplate(text, "test.json")); }
  Entity OpenPopup() {
    return Make(
        R"({"name": "Offer", "extends": "Popup", "comps": {"PopupComp": {"closeButtonEntityList": ["@Panel/CloseButton"]}},
    "children": [{"name": "Panel", "children": [{"template": "CloseButton", "comps": {"ButtonComp": {}}}]},
                 {"name": "Bubble", "parts": {"Canvas": {"overrideSorting": true}, "CanvasRaycaster": {}}}]})");
  }
  // For the popup from OpenPopup this is 2 when it can be touched, its own raycaster and the
  // Bubble's, and 0 when it is covered.
  static int CountTouchable(Entity popup) {
    const auto all = GetGameObject(popup).AllInChildren<CanvasRaycaster>();
    return static_cast<int>(std::ranges::count_if(all, &CanvasRaycaster::Enabled));
  }
  // Calls the button's handler directly, without a tap on the screen, so raycasters have no say in
  // it.
  static void Click(Entity button) { GetGameObject(button).Get<Button>()->clicked(); }

  // Declared before the systems, which refer to it and so have to be destroyed first.
  World world;
  Ecs::SystemManager systems{world};
  UISystem& ui = systems.Get<UISystem>();
};

TEST_F(Screens, TheNewestPopupIsActiveUntilItCloses) {
  // The two are made in this order, so second has the larger number and lies on top.
  const Entity first = OpenPopup(), second = OpenPopup();
  EXPECT_EQ(PopupStack::Count(world), 2);
  EXPECT_EQ(PopupStack::Topmost(world), second);
  EXPECT_EQ(PopupStack::Before(second), first);
  EXPECT_TRUE(PopupStack::Before(first).IsNull());
  Frame();
  EXPECT_EQ(first.GetComponent<UIStateComp>().state, UIStateComp::INACTIVE_STATE);
  EXPECT_EQ(CountTouchable(first), 0) << "nor is what is lifted over it";
  EXPECT_EQ(GetGameObject(second).Get<Canvas>()->sortingOrder, 2);

  Click(second.GetComponent<PopupComp>().closeButtonEntityList[0]);
  Frame();
  EXPECT_EQ(PopupStack::Count(world), 1);
  EXPECT_TRUE(second.IsAlive()) << "its hide animation runs";
  // The close came last in the frame before, so first becomes active again just now.
  Frame();
  EXPECT_EQ(first.GetComponent<UIStateComp>().state, UIStateComp::ACTIVE_STATE);
  EXPECT_EQ(CountTouchable(first), 2);
  // Half a second, in which the hide animation ends and its routine destroys the popup.
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_FALSE(second.IsAlive());

  first.GetComponent<PopupComp>().SetCloseButtonClicked(true);
  GetGameObject(first).Remove(*GetGameObject(first).Get<Animator>());  // nobody will tell of its end
  // The first frame closes the popup and adds its routine; the second steps the routine, which has
  // no animator to wait for and destroys the popup.
  for (int i = 0; i < 2; ++i) Frame();
  EXPECT_FALSE(first.IsAlive());
  EXPECT_TRUE(PopupStack::Topmost(world).IsNull());
}

TEST_F(Screens, TwoButtonsPressedAtOnceOpenOnePopupOfAKind) {
  for (int i = 0; i < 2; ++i)
    Click(Make(R"({"template": "Button", "name": "Open", "comps": {"ButtonComp": {},
      "PopupSpawnerButtonComp": {"popupPrefab": "DemoPopup", "popupEntityFilterMask": ["PopupComp"]}}})"));
  // Both clicks are waiting when the frame begins, so one pass of openNew meets both buttons, and
  // the second finds a PopupComp in the world.
  Frame();
  EXPECT_EQ(PopupStack::Count(world), 1);
}

TEST_F(Screens, AClickIsSeenForOneFrameAndOnlyWhileTheButtonIsOne) {
  const Entity other = Make(R"({"name": "Other", "comps": {"TextComp": {}}})");
  const Entity button = Make(R"({"template": "Button", "name": "B", "comps": {"ButtonComp": {}}})");
  Click(button);
  // A second click before the frame still leaves one ClickedComp, and a single frame clears it.
  Click(button);
  EXPECT_EQ(button.GetComponent<ClickedComp>().buttonEntity, button);
  EXPECT_FALSE(other.HasComponent<ClickedComp>());
  Frame();
  EXPECT_FALSE(button.HasComponent<ClickedComp>());
  // Without its ButtonComp the entity gets no ClickedComp, though the handler is still called.
  button.RemoveComponent<ButtonComp>();
  Click(button);
  EXPECT_FALSE(button.HasComponent<ClickedComp>());
}

// Else who asks it in each frame would be told of a new click in each.
TEST_F(Screens, AButtonThatWasSwitchedOffIsNotClickedAnyMore) {
  GameObject& panel = GameObject::Create("Panel");
  auto& button = panel.Add<ButtonMono>();
  button.AddButton(panel.Add<Button>());
  panel.Get<Button>()->clicked();
  EXPECT_TRUE(button.clicked);
  panel.SetActive(false);
  Frame();
  EXPECT_FALSE(button.clicked);
  panel.Destroy();
}

TEST_F(Screens, BarsReachTheirTargetAndWakeTheMarksOnTheWay) {
  const Entity bar = Make(R"({"name": "Bar", "parts": {"Slider": {}}, "rect": {"size": [200, 20]},
    "comps": {"BarComp": {"currentFillAmount": 0.2, "targetFillAmount": 0.9}, "SliderComp": {}, "BarPointsComp": {"pointParent": "@"}},
    "children": [{"name": "points", "children": [{"name": "A", "rect": {}, "comps": {"UIStateComp": {}}}, {"name": "B", "rect": {}, "comps": {"UIStateComp": {}}}]}]})");
  auto& marks = bar.GetComponent<BarPointsComp>();
  ASSERT_EQ(marks.points.size(), 2u);
  marks.Init({0.5f, 0.95f});
  // The default speed of 2 moves the bar by 0.2 in a frame of 0.1 seconds, from 0.2 up; the last
  // step is cut short at the target. Mark A at 0.5 wakes in the second frame, while B at 0.95 lies
  // beyond the target.
  for (const float amount : {0.4f, 0.6f, 0.8f, 0.9f}) {
    Frame();
    EXPECT_NEAR(GetGameObject(bar).Get<Slider>()->value, amount, 1e-5f);
    EXPECT_EQ(marks.points[0].GetComponent<UIStateComp>().state, amount >= 0.5f ? 0 : 1);
    EXPECT_EQ(marks.points[1].GetComponent<UIStateComp>().state, 1);
  }
  // The bar already stands at 0.9, so A wakes again just because Init sets the count back to 0.
  marks.Init({0.5f, 0.95f});  // the next task of the same length
  Frame();
  EXPECT_EQ(marks.points[0].GetComponent<UIStateComp>().state, 0);
}

TEST_F(Screens, OneOfAGroupIsSelected) {
  const Entity group =
      Make(R"({"name": "Tabs", "comps": {"SelectionGroupComp": {}}, "children": [{"name": "buttons", "children": [
    {"template": "Button", "name": "A", "comps": {"ButtonComp": {}, "UIStateComp": {"state": 1}}},
    {"template": "Button", "name": "B", "comps": {"ButtonComp": {}, "UIStateComp": {"state": 1}}}]}]})");
  auto& tabs = group.GetComponent<SelectionGroupComp>();
  const auto states = [&] {
    return std::pair(tabs.buttons[0].GetComponent<UIStateComp>().state,
                     tabs.buttons[1].GetComponent<UIStateComp>().state);
  };
  const auto click = [&](std::size_t index) {
    Click(tabs.buttons[index]);
    Frame();
    return states();
  };
  EXPECT_EQ(click(0), std::pair(0, 1));
  EXPECT_EQ(click(1), std::pair(1, 0));
  // The second click on B switches it off, and none is selected.
  EXPECT_EQ(click(1), std::pair(1, 1));
  tabs.disableDeselection = true;
  // Selects B again; the next click on it then has to leave it on.
  click(1);
  EXPECT_EQ(click(1), std::pair(1, 0));
}

TEST_F(Screens, AThingStaysBeforeTheCameraOfItsCanvas) {
  GameObject& scene = Clone(ReadTemplate(R"({"name": "Scene", "children": [
    {"name": "Eye", "position": [5, 0, 0], "rotation": [0, 90, 0], "parts": {"Camera": {}}},
    {"name": "Screen", "parts": {"Canvas": {"mode": "Camera", "camera": "@Eye", "planeDistance": 10}}},
    {"name": "Gem", "parts": {"CameraCanvasTransform": {"parentCanvas": "@Screen", "localPos": [1, 2, 3]}}}]})",
                                         "test.json"));
  Frame();
  // The camera at x 5 looks along x, so the canvas plane lies at 5 + 10 = 15. The local z of 3
  // leads on to 18, y stays 2, and the local x of 1 points to the camera's right, which is -z.
  EXPECT_NEAR(glm::distance(scene.FindChild("Gem")->transform.Position(), Vec3(18, 2, -1)), 0, 1e-4f);
  scene.Destroy();
}

}  // namespace
}  // namespace Vesko::UI
