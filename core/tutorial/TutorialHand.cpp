/*
 * Moves, shows and animates the tutorial hands of a world. The functions go through forHands,
 * which visits the hands and leaves out those without a rectTransform. Screen points pass through
 * onItsCanvas to become world positions, worked out for each hand because their canvases may
 * differ. Nothing is stored here: the state lives in the objects that a hand refers to.
 */
#include "core/tutorial/TutorialHand.h"

#include "core/tutorial/Highlight.h"
#include "core/ui/UIMath.h"

namespace Vesko::Tutorial {

VES_COMPONENTS(TutorialHandComp)

namespace TutorialHand {

namespace {

template <class Do>
void forHands(World& world, const Do& call) {
  world.Q().For([&](const TutorialHandComp& hand) {
    // Because of this check the callbacks may use rectTransform without asking; fingerGO and
    // animator can still be null and are checked where they are used.
    if (hand.rectTransform) call(hand);
  });
}

void play(World& world, std::string_view state, bool fromStart) {
  forHands(world, [&](const TutorialHandComp& hand) {
    if (!hand.animator) return;
    // The finger gestures pass time 0, so that a repeated call starts them over. The looped click
    // gives no time.
    if (fromStart)
      hand.animator->Play(state, 0, 0);
    else
      hand.animator->Play(state);
  });
}

// Where its canvas shows a point of the screen.
Vec3 onItsCanvas(const TutorialHandComp& hand, Vec2 screenPoint) {
  const Canvas* canvas = hand.rectTransform->Owner().GetInParents<Canvas>();
  const Transform* parent = hand.rectTransform->transform().Parent();
  if (!canvas || !parent) return Vec3(0);
  // The root canvas is asked for because the nearest one may be nested. The point is laid on the
  // parent's rectangle, not the hand's own, which is the thing being moved.
  return UI::UIMath::ScreenToRectWorld(canvas->RootCanvas(), RectOf(parent->gameObject), screenPoint);
}

}  // namespace

void Show(World& world) {
  forHands(world, [](const TutorialHandComp& hand) {
    if (hand.fingerGO) hand.fingerGO->SetActive(true);
  });
}
// Switches only fingerGO, so a hand can be moved and scaled while hidden and then appear in its
// new place.
void Hide(World& world) {
  forHands(world, [](const TutorialHandComp& hand) {
    if (hand.fingerGO) hand.fingerGO->SetActive(false);
  });
}
void PlayClickAnimationLooped(World& world) {
  play(world, "TutorialHandClickLooped", false);
}
void PlayFingerDownAnimation(World& world) {
  play(world, "TutorialHandFingerDown", true);
}
void PlayFingerUpAnimation(World& world) {
  play(world, "TutorialHandFingerUp", true);
}

void SetAnimatorSpeed(World& world, float speed) {
  forHands(world, [&](const TutorialHandComp& hand) {
    if (hand.animator) hand.animator->speed = speed;
  });
}

void MoveToScreenPos(World& world, Vec2 screenPoint) {
  forHands(world, [&](const TutorialHandComp& hand) {
    hand.rectTransform->transform().SetPosition(onItsCanvas(hand, screenPoint));
  });
}
// Takes a world position as it is; a pixel position has to go through MoveToScreenPos instead.
void MoveToRectWorldPos(World& world, Vec3 point) {
  forHands(world, [&](const TutorialHandComp& hand) { hand.rectTransform->transform().SetPosition(point); });
}

// Goes from the scene to the screen through the main camera, then onto the hand's canvas. With
// several hands the last one visited decides, and without a main camera the result is zero.
Vec3 CalculateWorldToScreenPos(World& world, Vec3 scenePoint) {
  Vec3 found(0);
  const Camera* camera = Camera::Main();
  if (camera)
    forHands(world,
             [&](const TutorialHandComp& hand) { found = onItsCanvas(hand, Vec2(camera->WorldToScreen(scenePoint))); });
  return found;
}

// Works like ChangeUIElementSortingOrder but adds no raycaster, as the hand is there to be seen
// and not pressed.
void ChangeSortingOrder(World& world, std::string_view sortingLayer, int sortingOrder) {
  forHands(world, [&](const TutorialHandComp& hand) {
    GameObject& object = hand.rectTransform->Owner();
    Canvas* canvas = object.Get<Canvas>();
    if (!canvas) canvas = &object.Add<Canvas>();
    canvas->overrideSorting = true;
    canvas->sortingLayer = sortingLayer;
    canvas->sortingOrder = sortingOrder;
  });
}
void ResetSortingOrder(World& world) {
  forHands(world, [](const TutorialHandComp& hand) {
    GameObject& object = hand.rectTransform->Owner();
    if (auto* canvas = object.Get<Canvas>()) object.Remove(*canvas);
  });
}

// A negative part mirrors the hand: -1 across turns it to the other side, as a lesson does for
// targets right of the middle.
void SetScale(World& world, Vec3 scale) {
  forHands(world, [&](const TutorialHandComp& hand) { hand.rectTransform->transform().SetLocalScale(scale); });
}
void SetRotation(World& world, float degrees) {
  forHands(world, [&](const TutorialHandComp& hand) {
    // Sets the angle about the forward axis and does not add to it, so repeated calls with one
    // value change nothing.
    hand.rectTransform->transform().SetRotation(AngleAxis(degrees, kForward));
  });
}

}  // namespace TutorialHand
}  // namespace Vesko::Tutorial
