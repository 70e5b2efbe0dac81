#include "core/tutorial/Lesson.h"

#include "core/tutorial/Highlight.h"
#include "core/tutorial/TutorialHand.h"
#include "core/ui/Popups.h"
#include "engine/Input.h"

namespace Vesko {

using namespace Tutorial;

namespace {

constexpr auto kLayer = "Tutorial";
constexpr int kLifted = 2, kHand = 3;  // above the dark

// The hand comes from the middle of the screen, so that it is never cut off at the side. At the lower end it comes from
// above, and stops before it covers what it points at.
void putHandOn(World& world, GameObject& element) {
  const auto corners = RectOf(element).WorldCorners();
  const Canvas& canvas = element.GetInParents<Canvas>()->RootCanvas();
  const Vec2 middle = canvas.WorldToScreen((corners[0] + corners[2]) * 0.5f), screen = Screen::Size();
  const bool isFromAbove = middle.y < screen.y / 8;
  TutorialHand::MoveToScreenPos(world, isFromAbove ? canvas.WorldToScreen((corners[1] + corners[2]) * 0.5f) : middle);
  TutorialHand::SetScale(world, {middle.x > screen.x / 2 ? -1 : 1, isFromAbove ? -1 : 1, 1});
}

// By a popup that came over its own. That must be closed first, and the dark would lie on it.
bool isCovered(const GameObject& element) {
  for (const Transform* at = &element.transform; at; at = at->Parent())
    if (const auto* link = at->gameObject.Get<GameObjectEntity>(); link && link->entity.HasComponent<UI::PopupComp>())
      return !UI::PopupStack::IsTopmost(link->entity);
  return false;
}

}  // namespace

Lesson::Lesson(World& ofWorld) : world(ofWorld), canvas(SpawnTutorialCanvas(ofWorld)) {
  Darken(kDark);
  canvas.GetComponent<HighlightUIComp>().ShowTint(true);
  TutorialHand::ChangeSortingOrder(world, kLayer, kHand);
}

Lesson::~Lesson() {
  while (!lifted.empty()) {
    const Ref<GameObject> last = lifted.back();
    lifted.pop_back();
    if (last) ResetUIElementSortingOrder(*last);
  }
  canvas.Destroy();
}

Routine Lesson::Point(GameObject& element, std::function<bool()> isDone) {
  const Ref<GameObject> shown = element;
  for (bool isPointing = isCovered(element); shown && !isDone(); co_await Frame()) {
    if (isPointing == isCovered(*shown)) {
      isPointing = !isPointing;
      GetGameObject(canvas).SetActive(isPointing);
      isPointing ? Lift(*shown) : Lower(*shown);
      TutorialHand::Show(world);
      TutorialHand::PlayClickAnimationLooped(world);
    }
    if (isPointing) putHandOn(world, *shown);
  }
  if (shown) Lower(*shown);
  GetGameObject(canvas).SetActive(true);
  TutorialHand::Hide(world);
}

void Lesson::Lift(GameObject& element) {
  ChangeUIElementSortingOrder(element, kLayer, kLifted);
  lifted.emplace_back(element);
}

void Lesson::Lower(GameObject& element) {
  if (std::erase(lifted, Ref<GameObject>(element)) > 0) ResetUIElementSortingOrder(element);
}

void Lesson::Darken(float alpha) {
  // Its own: that of the lesson before may still be there in this frame.
  canvas.GetComponent<HighlightUIComp>().tint->color = Color(0, 0, 0, alpha);
}

}  // namespace Vesko
