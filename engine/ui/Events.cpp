#include "engine/ui/Events.h"

#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/Time.h"
#include "engine/ui/DrawOrder.h"

namespace Vesko::UiEvents {

namespace {

struct Finger {
  Pointer pointer;
  Ref<GameObject> pressed, dragged;  // who takes the press, and who a drag
  bool dragging = false, hovering = false, lifted = false;
  bool hasty = false;  // for nobody, the game below included
};
ProcessState<std::vector<Finger>> fingers;

// A click, or something that has come by itself.
struct LastChange {
  Ref<GameObject> clicked;       // none: what is there now must be seen first
  std::optional<Vec2> position;  // none: it may be anywhere
  float secondsAgo = 1e9f;
  float secondsOfRest = 0;  // since then, or since the last tap that was too hasty
};
ProcessState<LastChange> lastChange;

// Calls all handlers of that kind on the object. They may remove themselves or destroy anything meanwhile.
template <class Handler, class Call>
void tell(GameObject* object, const Call& call) {
  if (!object) return;
  std::vector<Ref<Behaviour>> behaviours;
  for (const auto& one : object->Behaviours())
    if (one->IsActive() && dynamic_cast<Handler*>(one.get())) behaviours.push_back(one.get());
  for (const auto& one : behaviours) {
    if (!one) continue;
    const std::string name = object->name;
    try {
      call(dynamic_cast<Handler&>(*one));
    } catch (const std::exception& error) {
      Log::Exception(error, fmt::format("a touch on '{}'", name));
    }
  }
}

template <class Handler>
GameObject* nearest(GameObject* object) {
  for (Transform* at = object ? &object->transform : nullptr; at; at = at->Parent())
    for (const auto& one : at->gameObject.Behaviours())
      if (one->IsActive() && dynamic_cast<Handler*>(one.get())) return &at->gameObject;
  return nullptr;
}

// Fingers tremble, more pixels the finer the screen. From the size alone, so that a replay needs no other fact.
float dragThreshold() {
  const Vec2i screen = Screen::Size();
  return 0.012f * static_cast<float>(std::min(screen.x, screen.y));
}

// Nobody means what he has not seen yet. The second tap of a hasty finger is for what the first one met: once that is
// gone or covered, say by the question whether the player is sure, nobody near gets it, nor the third, until the finger
// rests. Who still taps after a second means what he sees by then.
bool isHasty(const GameObject* object, Vec2 position) {
  constexpr float kRest = 0.4f, kUntilSeen = 1, kThresholds = 8;  // a tenth of the screen: hasty fingers scatter
  if (lastChange->secondsOfRest >= kRest || lastChange->secondsAgo >= kUntilSeen) return false;
  if (!lastChange->position) return object;
  if (glm::distance(*lastChange->position, position) >= kThresholds * dragThreshold()) return false;
  const GameObject* const clicked = lastChange->clicked.Get();
  return !clicked || (object != clicked && nearest<PressHandler>(TopHit(*lastChange->position)) != clicked);
}

void press(const Touch& touch) {
  std::erase_if(*fingers, [&](const Finger& one) { return one.pointer.finger == touch.id; });
  GameObject* hit = TopHit(touch.position);
  const Pointer pointer{touch.id, touch.position, touch.position, Vec2(0), hit};
  Ref<GameObject> pressed = nearest<PressHandler>(hit);
  const bool hasty = isHasty(pressed.Get(), touch.position);
  if (hasty) pressed = {}, lastChange->secondsOfRest = 0;
  const Ref<GameObject> dragged = nearest<DragHandler>(hit);
  fingers->push_back({pointer, pressed, dragged, .hovering = static_cast<bool>(pressed), .hasty = hasty});
  tell<DragHandler>(dragged.Get(), [&](DragHandler& one) { one.OnDragReady(pointer); });
  tell<PressHandler>(pressed.Get(), [&](PressHandler& one) { one.OnPress(pointer); });
}

// The handlers may press or lift other fingers (a replay does), so the entry is looked up again after each.
Finger* find(int id) {
  for (Finger& one : *fingers)
    if (one.pointer.finger == id && !one.lifted) return &one;
  return nullptr;
}

void move(const Touch& touch) {
  Finger* finger = find(touch.id);
  if (!finger || finger->pointer.position == touch.position) return;
  finger->pointer.delta = touch.position - finger->pointer.position;
  finger->pointer.position = touch.position;
  finger->pointer.hit = TopHit(touch.position);
  const Pointer pointer = finger->pointer;

  if (!finger->dragging && finger->dragged &&
      glm::distance(pointer.position, pointer.pressPosition) > dragThreshold()) {
    finger->dragging = true;
    const Ref<GameObject> pressed = finger->pressed, dragged = finger->dragged;
    if (pressed != dragged) {  // the list is being scrolled: the button on it is no longer meant
      finger->pressed = {};
      tell<PressHandler>(pressed.Get(), [&](PressHandler& one) { one.OnRelease(pointer); });
    }
    tell<DragHandler>(dragged.Get(), [&](DragHandler& one) { one.OnDragBegin(pointer); });
    finger = find(touch.id);
  }
  if (finger && finger->dragging) {
    const Ref<GameObject> dragged = finger->dragged;
    tell<DragHandler>(dragged.Get(), [&](DragHandler& one) { one.OnDrag(pointer); });
    finger = find(touch.id);
  }
  if (finger && finger->pressed) {
    const bool over = nearest<PressHandler>(pointer.hit.Get()) == finger->pressed.Get();
    if (over == finger->hovering) return;
    finger->hovering = over;
    const Ref<GameObject> pressed = finger->pressed;
    tell<PressHandler>(pressed.Get(), [&](PressHandler& one) { one.OnHover(over); });
  }
}

void lift(const Touch& touch) {
  move(touch);
  Finger* finger = find(touch.id);
  if (!finger) return;
  finger->lifted = true;  // stays until the next frame, for who asks where it was
  const Finger last = *finger;
  tell<PressHandler>(last.pressed.Get(), [&](PressHandler& one) { one.OnRelease(last.pointer); });
  if (last.dragging) tell<DragHandler>(last.dragged.Get(), [&](DragHandler& one) { one.OnDragEnd(last.pointer); });
  if (touch.phase == TouchPhase::Canceled || !last.pressed) return;
  if (nearest<PressHandler>(TopHit(touch.position)) != last.pressed.Get()) return;
  *lastChange = {last.pressed, touch.position, 0};
  tell<PressHandler>(last.pressed.Get(), [&](PressHandler& one) { one.OnClick(last.pointer); });
}

}  // namespace

bool IsOverUi(int id) {
  for (const Finger& one : *fingers)
    if (one.pointer.finger == id) return one.hasty || one.pointer.hit;
  return TopHit(Input::PointerPosition()) != nullptr;  // the mouse without a button down
}

GameObject* TopHit(Vec2 screenPoint) {
  const auto& elements = DrawOrder::Collect();
  for (auto element = elements.rbegin(); element != elements.rend(); ++element)
    if (element->Catches(screenPoint)) return &element->graphic->Owner();
  return nullptr;
}

void IgnoreHastyTaps(std::optional<Vec2> place) {
  const bool isAnswer = lastChange->secondsAgo == 0;  // to a click of this frame
  *lastChange = {{}, isAnswer ? lastChange->position : place, 0};
}

void Handle(const Touch& touch) {
  switch (touch.phase) {
    case TouchPhase::Began:
      return press(touch);
    case TouchPhase::Moved:
    case TouchPhase::Stationary:
      return move(touch);
    case TouchPhase::Ended:
    case TouchPhase::Canceled:
      return lift(touch);
  }
}

void Dispatch() {
  lastChange->secondsAgo += Time::UnscaledDelta();
  lastChange->secondsOfRest += Time::UnscaledDelta();
  std::erase_if(*fingers, [](const Finger& one) { return one.lifted; });
  for (std::size_t i = 0; i < Input::Touches().size(); ++i) {
    const Touch touch = Input::Touches()[i];
    Handle(touch);
  }
}

}  // namespace Vesko::UiEvents
