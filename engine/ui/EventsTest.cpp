/*
 * Checks how touches become hits, clicks and drags on a real canvas with its buttons and scroll
 * view. The tests lay out objects at known pixels, send touches through the fixture's helpers, and
 * compare counters raised by listeners, or the answers of TopHit and IsOverUi. Touches are handled
 * at once, so no time passes between two of them unless a test forces the next delta and then runs
 * a frame; the tests of hasty taps rest on that. ListTest adds a list whose content is 400 pixels
 * higher than its viewport, which turns dragged pixels into scroll positions.
 */
#include "engine/ui/Events.h"

#include <gtest/gtest.h>

#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Widgets.h"
#include "tests/LogCapture.h"

namespace Vesko {
namespace {

// A screen of 1000x1000 pixels, one canvas unit each, with its origin at the lower left.
struct EventsTest : testing::Test {
  EventsTest() { Screen::Set({1000, 1000}); }

  // Without a parent it becomes a canvas of its own, beside the fixture's. Touches find its
  // graphics only while the raycaster is enabled.
  Canvas& makeCanvas(Transform* parent = nullptr) {
    GameObject& object = GameObject::Create("canvas", parent);
    object.Add<CanvasRaycaster>();
    return object.Add<Canvas>();
  }
  Image& image(Transform& parent, std::string name, Vec2 center, Vec2 size) {
    GameObject& object = GameObject::Create(std::move(name), &parent);
    Image& made = object.Add<Image>();
    // With both anchors in the parent's lower left corner the position counts from there, so on
    // the root canvas it equals screen pixels.
    made.rect().SetAnchors(Vec2(0), Vec2(0));
    made.rect().SetAnchoredPosition(center);
    made.rect().SetSize(size);
    return made;
  }
  // An empty name stands for no hit, so a test can compare against one string in both cases.
  std::string top(Vec2 point) {
    const GameObject* hit = UiEvents::TopHit(point);
    return hit ? hit->name : "";
  }
  // Skips the queue of the frame: listeners have run by the time this returns.
  void touch(TouchPhase phase, Vec2 point, int finger = 0) { UiEvents::Handle({finger, point, phase}); }
  void tap(Vec2 point) {
    touch(TouchPhase::Began, point);
    touch(TouchPhase::Ended, point);
  }

  // Member initialisers run before the constructor's body, so this canvas is made before the
  // screen gets its size.
  Canvas& canvas = makeCanvas();
};

// Takes away or adds one reason for being on top at a time: sibling order, touchTarget, scale, the
// sorting of a nested canvas, then the layer of a separate one. Each step builds on the state the
// last one left.
TEST_F(EventsTest, TouchMeetsWhatIsDrawnLastUnderAnEnabledRaycaster) {
  const Vec2 point(500, 500);
  image(canvas.transform(), "below", point, Vec2(100));
  Image& above = image(canvas.transform(), "above", point, Vec2(100));
  EXPECT_EQ(top(point), "above");
  above.touchTarget = false;
  EXPECT_EQ(top(point), "below");
  above.touchTarget = true;
  above.transform().SetLocalScale(Vec3(0));
  EXPECT_EQ(top(point), "below") << "what has not grown yet takes no touches";

  Canvas& lifted = makeCanvas(&canvas.transform());
  // Placed by its world position, since an anchored one would count from the nested canvas and not
  // from the screen.
  image(lifted.transform(), "lifted", Vec2(0), Vec2(100)).rect().transform().SetPosition(Vec3(point, 0));
  // As first sibling the nested canvas is drawn before "below", and its own raycaster doesn't lift
  // it above that.
  lifted.transform().SetSiblingIndex(0);
  EXPECT_EQ(top(point), "below") << "it stays between its neighbours";
  lifted.overrideSorting = true;
  lifted.sortingOrder = 1;
  EXPECT_EQ(top(point), "lifted");

  Canvas& popup = makeCanvas();
  popup.sortingLayer = "Tutorial";
  image(popup.transform(), "popup", point, Vec2(100));
  EXPECT_EQ(top(point), "popup") << "the layer counts more than the order";
  popup.Owner().Get<CanvasRaycaster>()->SetEnabled(false);
  EXPECT_EQ(top(point), "lifted");
  // The images cover 450 to 550 on both axes, so this corner is empty.
  EXPECT_EQ(top({10, 10}), "");
}

// Both buttons cover 200 to 400, and `sure` lies on top once the first click has shown it. The
// second tap comes 0.2 s later and 60 pixels away and must reach neither of them; the third is 110
// pixels from the second and counts.
TEST_F(EventsTest, TheSecondTapOfAHastyFingerIsNotForWhatHasComeThere) {
  Button& leave = image(canvas.transform(), "leave", {300, 300}, Vec2(200)).Owner().Add<Button>();
  Button& sure = image(canvas.transform(), "sure", {300, 300}, Vec2(200)).Owner().Add<Button>();
  sure.Owner().SetActive(false);
  int left = 0, confirmed = 0;
  leave.clicked.Add([&] { ++left, sure.Owner().SetActive(true); });
  sure.clicked.Add([&] { ++confirmed; });
  // The delta must be forced before the step that uses it. It moves the engine's clock without
  // real waiting.
  const auto wait = [](float seconds) {
    Time::ForceNextDelta(seconds);
    FrameLoop::Step();
  };
  tap({210, 300});
  wait(0.2f);
  tap({270, 300});
  EXPECT_EQ(left, 1);
  EXPECT_EQ(confirmed, 0);
  tap({380, 300});
  EXPECT_EQ(confirmed, 1) << "a finger that has moved knows what it wants";
  tap({380, 300});
  EXPECT_EQ(confirmed, 2) << "it was there before";
  // With `sure` hidden again and half a second gone, the same point belongs to `leave`.
  sure.Owner().SetActive(false);
  wait(0.5f);
  tap({380, 300});
  EXPECT_EQ(left, 2);
}

// The first tap of each case shows `leave` over `close`; the others are aimed at `leave`. Tapping
// on at 0.3 s intervals is ignored at 0.9 s after the first tap but heard at 1.2 s, while a single
// pause of 0.5 s is enough at once.
TEST_F(EventsTest, AHastyFingerIsHeardOnceItRestsOrHasSeenWhatCame) {
  Button& close = image(canvas.transform(), "close", {300, 300}, Vec2(200)).Owner().Add<Button>();
  Button& leave = image(canvas.transform(), "leave", {300, 300}, Vec2(200)).Owner().Add<Button>();
  int left = 0;
  close.clicked.Add([&] { leave.Owner().SetActive(true); });
  leave.clicked.Add([&] { ++left; });
  struct {
    float pause;
    int taps, left;
  } constexpr kCases[] = {{0.3f, 3, 0}, {0.3f, 4, 1}, {0.5f, 1, 1}};
  // Hiding `leave` first lets the next tap reach `close` again.
  for (const auto& [pause, taps, expected] : kCases) {
    leave.Owner().SetActive(false);
    left = 0;
    tap({300, 300});
    for (int i = 0; i < taps; ++i) {
      Time::ForceNextDelta(pause);
      FrameLoop::Step();
      tap({300, 300});
    }
    EXPECT_EQ(left, expected) << taps << " taps, " << pause << " s apart";
    // A full second of rest keeps the taps of this case from making the next one's first tap a
    // hasty one.
    Time::ForceNextDelta(1);
    FrameLoop::Step();
  }
}

// Nothing is left at the point after the click, yet a second finger 10 pixels away still counts as
// over the interface, so a game that asks IsOverUi leaves it alone. The finger 400 pixels away is
// free.
TEST_F(EventsTest, AHastyFingerDoesNotReachTheGameUnderWhatItClosed) {
  Button& close = image(canvas.transform(), "close", {300, 300}, Vec2(200)).Owner().Add<Button>();
  close.clicked.Add([&] { close.Owner().SetActive(false); });
  tap({300, 300});
  touch(TouchPhase::Began, {310, 300}, 1);
  EXPECT_TRUE(UiEvents::IsOverUi(1));
  touch(TouchPhase::Began, {700, 300}, 2);
  EXPECT_FALSE(UiEvents::IsOverUi(2));
}

// Nothing appears or goes here, so two quick taps 20 pixels apart both count. Buttons 100 wide
// catch 8 more on each side: the left one takes 192 to 308, the right one 292 to 408. 290 and 310
// lie just outside the overlap, so each tap has one possible button.
TEST_F(EventsTest, AHastyFingerReachesTheNeighbourOfWhatItClicked) {
  int clicks = 0;
  for (const float x : {250.f, 350.f})
    image(canvas.transform(), "button", {x, 300}, Vec2(100)).Owner().Add<Button>().clicked.Add([&] { ++clicks; });
  tap({290, 300});
  tap({310, 300});
  EXPECT_EQ(clicks, 2);
}

// The label lies in the middle of the button, right where the taps fall, so the press has to climb
// from the label to its parent.
TEST_F(EventsTest, ClickIsAPressAndAReleaseOnTheSameButton) {
  Button& button = image(canvas.transform(), "button", {300, 300}, Vec2(200)).Owner().Add<Button>();
  image(button.transform(), "label", Vec2(100), Vec2(50));  // lies on it and takes nothing itself
  Button& other = image(canvas.transform(), "other", {700, 300}, Vec2(200)).Owner().Add<Button>();
  int clicks = 0, otherClicks = 0;
  button.clicked.Add([&] { ++clicks; });
  other.clicked.Add([&] { ++otherClicks; });

  tap({300, 300});
  EXPECT_EQ(clicks, 1);
  // A press that ends on another button clicks neither, and a cancelled touch clicks nothing even
  // where it began.
  touch(TouchPhase::Began, {300, 300});
  touch(TouchPhase::Ended, {700, 300});
  touch(TouchPhase::Began, {300, 300});
  touch(TouchPhase::Canceled, {300, 300});
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(otherClicks, 0);

  button.interactable = false;
  tap({300, 300});
  // Switched on again, so that the next tap can be refused by the group above it alone.
  button.interactable = true;
  canvas.Owner().Add<CanvasGroup>().interactable = false;
  tap({300, 300});
  EXPECT_EQ(clicks, 1);
}

// Three buttons share one object and one tap clicks them all. The first removes itself while its
// own listeners are being called, the second throws, and the third must still hear the click.
TEST_F(EventsTest, ListenerMayRemoveItsButtonAndOneThatThrowsStopsNobodyElse) {
  Button& button = image(canvas.transform(), "button", {300, 300}, Vec2(200)).Owner().Add<Button>();
  Button& faulty = button.Owner().Add<Button>();
  Button& last = button.Owner().Add<Button>();
  int clicks = 0;
  button.clicked.Add([&] { button.Owner().Remove(button); });
  faulty.clicked.Add([] { throw std::runtime_error("out of yarn"); });
  last.clicked.Add([&] { ++clicks; });
  LogCapture log;
  tap({300, 300});
  EXPECT_EQ(clicks, 1);
  EXPECT_TRUE(log.Has("out of yarn"));
  // Asked through `last`, since `button` is no longer on the object; the next in order is now
  // found first.
  EXPECT_EQ(last.Owner().Get<Button>(), &faulty);
}

// The members are made in the order of their declaration, and each needs the one before it as
// parent. The body runs afterwards, when they all exist.
struct ListTest : EventsTest {
  ListTest() {
    list.viewport = list.transform().rect;
    content.SetSize({400, 1000});
    list.content = content;
    button.clicked.Add([this] { ++clicks; });
    // 1 is the top end. The content then reaches from -200 to 800 on the screen, which puts the
    // row at 500 to 700.
    list.SetNormalizedPosition(kVertical, 1);
  }
  ScrollView& list = image(canvas.transform(), "list", {500, 500}, {400, 600}).Owner().Add<ScrollView>();
  RectTransform& content = RectOf(GameObject::Create("content", &list.transform()));
  Button& button = image(content.transform(), "row", {200, 800}, {400, 200}).Owner().Add<Button>();
  int clicks = 0;
};

// 5 pixels stay below the threshold, 50 go beyond it. The whole way since the press counts: 50 of
// 400 hidden pixels bring the position from 1 to 0.875, and 200 bring it to 0.5.
TEST_F(ListTest, DragScrollsAndPressesNothing) {
  EXPECT_EQ(list.NormalizedPosition().y, 1);
  tap({500, 600});
  EXPECT_EQ(clicks, 1);

  touch(TouchPhase::Began, {500, 600});
  touch(TouchPhase::Moved, {500, 605});
  EXPECT_FALSE(list.IsDragging()) << "a trembling finger";
  touch(TouchPhase::Moved, {500, 650});
  EXPECT_TRUE(list.IsDragging());
  EXPECT_NEAR(list.NormalizedPosition().y, 0.875f, 0.01f) << "a quick finger is far away before it is known to drag";
  touch(TouchPhase::Moved, {500, 800});
  EXPECT_NEAR(list.NormalizedPosition().y, 0.5f, 0.01f);
  touch(TouchPhase::Ended, {500, 800});
  EXPECT_FALSE(list.IsDragging());
  EXPECT_EQ(clicks, 1);
}

// Finger 0 is already dragging when finger 1 takes over. From then on neither its moves nor its
// release may change the position or end the drag.
TEST_F(ListTest, OfTwoFingersTheLatestScrolls) {
  touch(TouchPhase::Began, {500, 300});
  touch(TouchPhase::Moved, {500, 350});
  touch(TouchPhase::Began, {500, 600}, 1);
  touch(TouchPhase::Moved, {500, 650}, 1);
  touch(TouchPhase::Moved, {500, 750}, 1);
  const float seen = list.NormalizedPosition().y;
  touch(TouchPhase::Moved, {500, 360});
  touch(TouchPhase::Ended, {500, 360});
  EXPECT_EQ(list.NormalizedPosition().y, seen);
  EXPECT_TRUE(list.IsDragging());
  touch(TouchPhase::Ended, {500, 750}, 1);
  EXPECT_FALSE(list.IsDragging());
}

// Starts at the lower end and pulls 400 pixels beyond it. The elastic list must overshoot by more
// than a tenth of the hidden height, 40 pixels, and be back within one second.
TEST_F(ListTest, ClampedListStopsAtItsEndsAndAnElasticOneComesBack) {
  for (const ScrollMovement movement : {ScrollMovement::Clamped, ScrollMovement::Elastic}) {
    list.movement = movement;
    list.SetNormalizedPosition(kVertical, 0);
    touch(TouchPhase::Began, {500, 300});
    touch(TouchPhase::Moved, {500, 350});
    touch(TouchPhase::Moved, {500, 700});
    if (movement == ScrollMovement::Clamped)
      EXPECT_NEAR(list.NormalizedPosition().y, 0, 1e-4f);
    else
      EXPECT_LT(list.NormalizedPosition().y, -0.1f);
    touch(TouchPhase::Ended, {500, 700});
    // 60 frames of 1/60 s, in which the list's LateUpdate is called by hand instead of through a
    // whole frame.
    for (int frame = 0; frame < 60; ++frame) {
      Time::ForceNextDelta(1 / 60.f);
      Time::BeginFrame(0);
      list.LateUpdate();
    }
    EXPECT_NEAR(list.NormalizedPosition().y, 0, 1e-4f);
  }
}

}  // namespace
}  // namespace Vesko
