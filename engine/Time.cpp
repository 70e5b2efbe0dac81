#include "engine/Time.h"

#include <algorithm>
#include <optional>

namespace Vesko::Time {

namespace {
// After a stall the game goes on slowly rather than jump.
constexpr float kLongestFrame = 1.0f / 3;

float unscaled = 0, scale = 1;
double sinceStart = 0;  // a float would lose whole frames after some hours
int frameCount = 0, targetFrameRate = 60;
std::optional<float> forced;
int fixedSteps = 0;
float owedToPhysics = 0;
}  // namespace

float Delta() {
  return unscaled * scale;
}
float UnscaledDelta() {
  return unscaled;
}
float FixedDelta() {
  return 0.02f;
}
int FixedSteps() {
  return fixedSteps;
}
float SinceStart() {
  return static_cast<float>(sinceStart);
}
int FrameCount() {
  return frameCount;
}

float Scale() {
  return scale;
}
void SetScale(float newScale) {
  scale = std::max(newScale, 0.0f);
}
void SetTargetFrameRate(int framesPerSecond) {
  targetFrameRate = std::max(framesPerSecond, 1);
}
int TargetFrameRate() {
  return targetFrameRate;
}

void ForceNextDelta(float seconds) {
  forced = seconds;
}

void BeginFrame(float measuredSeconds) {
  unscaled = forced ? *forced : std::clamp(measuredSeconds, 0.0f, kLongestFrame);
  forced.reset();
  sinceStart += Delta();
  owedToPhysics += Delta();
  fixedSteps = static_cast<int>(owedToPhysics / FixedDelta());
  owedToPhysics -= static_cast<float>(fixedSteps) * FixedDelta();
  ++frameCount;
}

}  // namespace Vesko::Time
