/*
 * Follows fingers from frame to frame. Once Start has run, `update` collects the touches in the
 * frame's Ui phase, and Advance combines them with the fingers of the frame before into positions,
 * held times and the flags for going down and up. Readers come in through States, which gives them
 * a script's finger instead of the real ones while one is set, unless they ask for the real
 * source. FakeFinger writes its own FingerStates and never touches the real ones.
 */
#include "core/input/FingerInput.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "core/PathMath.h"
#include "engine/FrameLoop.h"
#include "engine/ProcessState.h"
#include "engine/RunMode.h"
#include "engine/Time.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Events.h"

namespace Vesko {

namespace {

const Camera& cameraOr(const Camera* camera) {
  if (!camera) camera = Camera::Main();
  if (!camera) throw std::logic_error("A finger points at nothing: the scene has no camera.");
  return *camera;
}

ProcessState<FingerStates> real;
ProcessState<const FingerStates*> fake;

}  // namespace

float Finger::DotsPerInch() {
  // A fixed density in development and 128 where the screen knows none: movements are divided by
  // this, so it must not be zero.
  if (IsDevelopment()) return 500;
  const float known = Screen::DotsPerInch();
  return known > 0 ? known : 128;
}

Ray Finger::Ray(const Camera* camera) const {
  return cameraOr(camera).ScreenRay(pos);
}
Vec3 Finger::HitY(Vec2 screenPos, float y, const Camera* camera) {
  return HitPlane(screenPos, {0, y, 0}, kUp, camera);
}
Vec3 Finger::HitPlane(Vec2 screenPos, Vec3 point, Vec3 normal, const Camera* camera) {
  return VectorMath::RayPointOnPlane(cameraOr(camera).ScreenRay(screenPos), point, normal);
}

// An unknown id yields a finger at rest with that id, so callers can read its flags without asking
// first whether it exists.
Finger FingerStates::Find(const std::vector<Finger>& fingers, int id) {
  const auto found = std::find_if(fingers.begin(), fingers.end(), [&](const Finger& one) { return one.id == id; });
  return found == fingers.end() ? Finger::Default(id) : *found;
}
void FingerStates::SetCurrent(const Finger& finger) {
  for (Finger& one : fingerCurrentStates)
    if (one.id == finger.id) {
      one = finger;
      return;
    }
  fingerCurrentStates.push_back(finger);
}

namespace FingerInput {

namespace {

Finger next(const Finger& old, const TouchEvent& event, float deltaTime) {
  // A finger stays down without any flag in the event; only an end lifts it, and a new start wins
  // over an end in the same event.
  const bool down = (old.down && !event.upThisFrame) || event.downThisFrame;
  if (!event.upThisFrame && !down) return Finger::Default(old.id);
  Finger finger = old;
  finger.pos = event.screenPosition;
  finger.down = down;
  finger.downThisFrame = event.downThisFrame;
  finger.upThisFrame = event.upThisFrame;
  finger.onUI = event.onUI;
  if (event.downThisFrame) {
    // The old position is set too, so that the first frame has no movement; otherwise the finger
    // would seem to jump here from where it was last.
    finger.oldPos = finger.startPos = finger.pos;
    finger.inputStartedOnUI = event.onUI;
    finger.duration = finger.totalDelta = 0;
  } else {
    finger.oldPos = old.pos;
    // `finger` began as a copy of `old`, so the sums go on and the start position and
    // inputStartedOnUI stay as they were at the start. Moving from (0, 0) to (3, 4) adds 5 pixels.
    finger.duration += deltaTime;
    finger.totalDelta += glm::distance(finger.pos, old.pos);
  }
  return finger;
}

void update() {
  std::vector<TouchEvent> events;
  for (const Touch& touch : Input::Touches())
    events.push_back({touch.phase == TouchPhase::Began, touch.phase == TouchPhase::Ended, UiEvents::IsOverUi(touch.id),
                      touch.id, touch.position});
  Advance(*real, std::move(events), Time::Delta());
}

}  // namespace

void Advance(FingerStates& states, std::vector<TouchEvent> events, float deltaTime) {
  std::vector<Finger>& current = states.fingerCurrentStates;
  // A lifted finger stays in the list for one frame, so that upThisFrame can be read, and goes
  // away here. Whatever is left was down.
  std::erase_if(current, [](const Finger& finger) { return !finger.down; });

  // A touch may vanish without an end: a call came in, or the system took it.
  for (const Finger& finger : current) {
    const bool isReported =
        std::any_of(events.begin(), events.end(), [&](const TouchEvent& event) { return event.fingerId == finger.id; });
    // The end is made up at the last known place, so the game sees an ordinary upThisFrame instead
    // of a finger that is simply gone.
    if (!isReported) events.push_back({false, true, finger.onUI, finger.id, finger.pos});
  }
  // Drops touches whose start was not seen, or which have ended already: without a finger that was
  // down there is nothing to continue.
  std::erase_if(events,
                [&](const TouchEvent& event) { return !event.downThisFrame && !states.GetOld(event.fingerId).down; });

  for (const TouchEvent& event : events) states.SetCurrent(next(states.GetOld(event.fingerId), event, deltaTime));
  // Copied only after the loop, because `next` needs the state of the frame before for each event.
  states.fingerOldStates = current;
}

void Start() {
  // The static is initialised once, so calling Start again does not hang `update` into the frame a
  // second time.
  static const bool hung = (AtPhase(Phase::Ui, update), true);
  static_cast<void>(hung);
}

const FingerStates& States(Source source) {
  // A fake replaces the real fingers as a whole; they are not mixed.
  return *fake && source == Source::Game ? **fake : *real;
}
int Count(Source source) {
  return static_cast<int>(States(source).fingerCurrentStates.size());
}
Finger GetByIdx(int idx, Source source) {
  return idx < Count(source) ? States(source).fingerCurrentStates[static_cast<std::size_t>(idx)] : Finger::Default(-1);
}
Finger GetById(int id, Source source) {
  return States(source).GetCurrent(id);
}

void SetFakeData(const FingerStates& states) {
  *fake = &states;
}
void ClearFakeData() {
  *fake = nullptr;
}
FingerStates& RealStates() {
  return *real;
}

}  // namespace FingerInput

Routine UntilTouched() {
  // Waits a frame before the first look, so a touch that began in the current frame does not
  // count.
  do co_await Frame();
  while (!FingerInput::Default().downThisFrame);
  UiEvents::IgnoreHastyTaps(FingerInput::Default().pos);
}

void FakeFinger::Start() {
  // Only the address is handed over, so later calls of DownScreen, MoveScreen and UpScreen reach
  // the game without another Start. This is also why the class cannot be copied and ends itself
  // when destroyed.
  FingerInput::SetFakeData(state);
}
void FakeFinger::End() {
  // If another script's finger has taken over meanwhile, it stays in charge.
  if (IsInCharge()) FingerInput::ClearFakeData();
}
bool FakeFinger::IsInCharge() const {
  return &FingerInput::States() == &state;
}
void FakeFinger::DownScreen(Vec2 screenPos) {
  // Everything not named starts afresh, also the travelled distance; the id is 0, the one that
  // FingerInput::Default reads. downThisFrame stays set until MoveScreen or UpScreen clears it.
  finger = {.pos = screenPos, .oldPos = screenPos, .startPos = screenPos, .downThisFrame = true, .down = true};
  state.SetCurrent(finger);
}
void FakeFinger::MoveScreen(Vec2 screenPos) {
  // The exchange puts the new position in and returns the previous one, so the frame's movement is
  // right as long as there is one call a frame.
  finger.oldPos = std::exchange(finger.pos, screenPos);
  finger.totalDelta += glm::distance(finger.pos, finger.oldPos);
  finger.down = true;
  finger.downThisFrame = finger.upThisFrame = finger.onUI = false;
  state.SetCurrent(finger);
}
void FakeFinger::UpScreen(Vec2 screenPos) {
  finger.oldPos = std::exchange(finger.pos, screenPos);
  finger.upThisFrame = true;
  // The lifted finger stays in `state` with upThisFrame set, as no Advance runs over it to remove
  // it.
  finger.downThisFrame = finger.down = finger.onUI = false;
  state.SetCurrent(finger);
}

}  // namespace Vesko
