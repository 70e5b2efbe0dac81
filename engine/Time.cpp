/*
 * Keeps the game's time and the machine's clock as values that stay put within a frame.
 * `BeginFrame` moves them once, before the frame's work; the other functions read what it left or
 * set what it will use next.
 */
#include "engine/Time.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <optional>

#include "engine/ProcessState.h"

namespace Vesko::Time {

namespace {
// After a stall the game goes on slowly rather than jump.
constexpr float kLongestFrame = 1.0f / 3;

struct State {
  float unscaled = 0, scale = 1;
  double sinceStart = 0;  // a float would lose whole frames after some hours
  int frameCount = 0, targetFrameRate = 60;
  std::optional<float> forced;
  int fixedSteps = 0;
  float owedToPhysics = 0;
};
ProcessState<State> state;

struct Clock {
  std::atomic<std::int64_t> now = 0;  // threads that log read it, too; 0: not read yet
  bool isSet = false;
};
ProcessState<Clock> machine;

std::int64_t readClock() {
  using namespace std::chrono;
  return duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count();
}
}  // namespace

float Delta() {
  return state->unscaled * state->scale;
}
float UnscaledDelta() {
  return state->unscaled;
}
float FixedDelta() {
  return 0.02f;
}
int FixedSteps() {
  return state->fixedSteps;
}
float SinceStart() {
  return static_cast<float>(state->sinceStart);
}
int FrameCount() {
  return state->frameCount;
}

float Scale() {
  return state->scale;
}
void SetScale(float newScale) {
  // A negative scale stops time instead of turning it back.
  state->scale = std::max(newScale, 0.0f);
}
void SetTargetFrameRate(int framesPerSecond) {
  state->targetFrameRate = std::max(framesPerSecond, 1);
}
int TargetFrameRate() {
  return state->targetFrameRate;
}

void ForceNextDelta(float seconds) {
  state->forced = seconds;
}

std::int64_t MachineClock() {
  const std::int64_t now = machine->now;
  // Before the first frame nothing has been read, so the first caller reads the clock and stores
  // it for the others.
  return now != 0 ? now : machine->now = readClock();
}
void SetMachineClock(std::int64_t nanoseconds) {
  machine->now = nanoseconds;
  machine->isSet = true;
}

void BeginFrame(float measuredSeconds) {
  if (!machine->isSet) machine->now = readClock();
  // A forced delta is not clamped and holds for one frame. A measured stall of 2 seconds counts as
  // a third of one.
  state->unscaled = state->forced ? *state->forced : std::clamp(measuredSeconds, 0.0f, kLongestFrame);
  state->forced.reset();
  state->sinceStart += Delta();
  state->owedToPhysics += Delta();
  // The rest is carried over: a delta of 0.05 gives 2 steps and leaves 0.01 owed to the next
  // frame.
  state->fixedSteps = static_cast<int>(state->owedToPhysics / FixedDelta());
  state->owedToPhysics -= static_cast<float>(state->fixedSteps) * FixedDelta();
  ++state->frameCount;
}

}  // namespace Vesko::Time
