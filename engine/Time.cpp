#include "engine/Time.h"

#include <algorithm>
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

void BeginFrame(float measuredSeconds) {
  state->unscaled = state->forced ? *state->forced : std::clamp(measuredSeconds, 0.0f, kLongestFrame);
  state->forced.reset();
  state->sinceStart += Delta();
  state->owedToPhysics += Delta();
  state->fixedSteps = static_cast<int>(state->owedToPhysics / FixedDelta());
  state->owedToPhysics -= static_cast<float>(state->fixedSteps) * FixedDelta();
  ++state->frameCount;
}

}  // namespace Vesko::Time
