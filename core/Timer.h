#pragma once
#include <algorithm>
#include <cmath>

#include "engine/Fields.h"

namespace Vesko {

// A countdown that components embed. `Update` tells of the end one call late, so that the last frame of an animation
// (NormalizedTime 1) is drawn before the next step begins; `Done` is true at once.
struct Timer {
  float duration = 0;             // seconds
  float timer = 0;                // passed
  bool firtCompleteFlag = false;  // the end has been told once

  Timer() = default;
  explicit Timer(float seconds) : duration(seconds) {}

  bool Update(float deltaTime) {
    if (Done()) return true;
    timer = std::min(timer + deltaTime, duration);
    return false;
  }
  // `isFirstComplete` is true only in the first call that finds the timer complete.
  bool Update(float deltaTime, bool& isFirstComplete) {
    isFirstComplete = Done() && !firtCompleteFlag;
    if (Done()) firtCompleteFlag = true;
    return Update(deltaTime);
  }
  // Starts over by itself; true when a lap ended.
  bool UpdateLooped(float deltaTime) {
    timer += deltaTime;
    if (timer < duration) return false;
    timer = std::clamp(timer - duration * std::floor(timer / duration), 0.0f, duration);
    return true;
  }

  void Restart() { *this = Timer(duration); }
  void Restart(float newDuration) { *this = Timer(newDuration); }
  void ChangeDuration(float newDuration) { duration = newDuration; }
  void ForceComplete() { timer = duration; }

  bool Done() const { return timer >= duration; }
  float Duration() const { return duration; }
  float TimePassed() const { return timer; }
  float TimeRemaining() const { return duration - timer; }
  float NormalizedTime() const { return duration == 0 ? 1 : std::min(timer / duration, 1.0f); }
  float NormalizedTimePingPong() const {  // 0, 1 at the half, 0
    const float part = duration == 0 ? 2 : timer / duration;
    return part > 1 ? 0 : part < 0.5f ? 2 * part : 2 * (1 - part);
  }
};
VES_FIELDS(Timer, duration)  // authored timers start unspent

}  // namespace Vesko
