#include "engine/Input.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/ProcessState.h"

namespace Vesko {

namespace Input {

namespace {

struct State {
  std::vector<Touch> touches, incoming;
  Vec2 pointer{0};
  std::string typed, typedIncoming;
  bool multiTouch = true, backPressed = false, backIncoming = false, wantsText = false;
  float wheel = 0, wheelIncoming = 0;
  bool secondaryPressed = false, secondaryIncoming = false;
};
ProcessState<State> state;

bool isOver(TouchPhase phase) {
  return phase == TouchPhase::Ended || phase == TouchPhase::Canceled;
}

// False when this frame has already said of the finger what the event contradicts: the event waits for the next frame,
// so that a tap within one frame is still seen going down and up.
bool take(const Touch& event) {
  const auto finger =
      std::find_if(state->touches.begin(), state->touches.end(), [&](const Touch& t) { return t.id == event.id; });
  if (finger == state->touches.end()) {
    if (event.phase != TouchPhase::Began) return true;
    if (state->multiTouch || state->touches.empty()) {
      state->touches.push_back(event);
      return true;
    }
    // Without multi-touch a second finger is ignored for as long as it lies there, but the next one may come at once.
    return std::any_of(state->touches.begin(), state->touches.end(), [](const Touch& t) { return !isOver(t.phase); });
  }
  if (isOver(finger->phase)) return event.phase != TouchPhase::Began;
  switch (event.phase) {
    case TouchPhase::Began:
      return true;  // it is down already
    case TouchPhase::Ended:
    case TouchPhase::Canceled:
      if (finger->phase == TouchPhase::Began) return false;
      *finger = event;
      return true;
    case TouchPhase::Moved:
    case TouchPhase::Stationary:
      if (finger->position == event.position) return true;
      // What it touched lies where it went down, however far it has come within a long frame.
      if (finger->phase == TouchPhase::Began) return false;
      finger->phase = TouchPhase::Moved;
      finger->position = event.position;
      return true;
  }
  return true;
}

}  // namespace

const std::vector<Touch>& Touches() {
  return state->touches;
}
Vec2 PointerPosition() {
  return state->pointer;
}
void SetMultiTouch(bool allowed) {
  state->multiTouch = allowed;
}
void Inject(Touch touch) {
  state->incoming.push_back(touch);
}
bool BackPressed() {
  return state->backPressed;
}
float WheelTurn() {
  return state->wheel;
}
bool SecondaryPressed() {
  return state->secondaryPressed;
}
std::string_view TypedText() {
  return state->typed;
}
void SetTextInput(bool on) {
  state->wantsText = on;
}
void InjectText(std::string_view text) {
  if (state->wantsText) state->typedIncoming += text;
}
bool WantsText() {
  return state->wantsText;
}
void MovePointer(Vec2 position) {
  state->pointer = position;
}
void PressBack() {
  state->backIncoming = true;
}
void TurnWheel(float steps) {
  state->wheelIncoming += steps;
}
void PressSecondary() {
  state->secondaryIncoming = true;
}

void ReleaseAll() {
  std::vector<Touch> down;
  for (const Touch& touch : state->touches)
    if (!isOver(touch.phase)) down.push_back(touch);
  for (const Touch& event : state->incoming)
    if (event.phase == TouchPhase::Began) down.push_back(event);
  for (const Touch& touch : down) Inject({touch.id, touch.position, TouchPhase::Canceled});
}

void BeginFrame() {
  std::erase_if(state->touches, [](const Touch& touch) { return isOver(touch.phase); });
  for (Touch& touch : state->touches) touch.phase = TouchPhase::Stationary;

  std::vector<Touch> later;
  for (const Touch& event : std::exchange(state->incoming, {})) {
    const bool waits = std::any_of(later.begin(), later.end(), [&](const Touch& t) { return t.id == event.id; });
    if (waits || !take(event)) later.push_back(event);
  }
  state->incoming = std::move(later);
  if (!state->touches.empty()) state->pointer = state->touches.front().position;
  state->backPressed = std::exchange(state->backIncoming, false);
  state->wheel = std::exchange(state->wheelIncoming, 0.0f);
  state->secondaryPressed = std::exchange(state->secondaryIncoming, false);
  state->typed = std::exchange(state->typedIncoming, {});
}

}  // namespace Input

namespace Screen {

namespace {
Vec2i size{540, 960};
float dotsPerInch = 0;
Area safeArea;
float covered = 0;
}  // namespace

Vec2i Size() {
  return size;
}
float DotsPerInch() {
  return dotsPerInch;
}
Area SafeArea() {
  return safeArea == Area{} ? Area{{0, 0}, size} : safeArea;
}
void Set(Vec2i newSize, float newDotsPerInch, Area newSafeArea) {
  size = newSize;
  dotsPerInch = newDotsPerInch;
  safeArea = newSafeArea;
}
float Covered() {
  return covered;
}
void Cover(float pixels) {
  covered = pixels;
}

}  // namespace Screen

}  // namespace Vesko
