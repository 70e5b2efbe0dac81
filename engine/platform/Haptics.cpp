/*
 * Plays short pulses on the first haptic device, which motor() opens once, at the first pulse that
 * is allowed; a failed attempt is kept as null and not repeated.
 */
#include "engine/Haptics.h"

#include <SDL.h>

#include "engine/ProcessState.h"

namespace Vesko::Haptics {

namespace {

struct State {
  bool allowed = true;
  int playedCount = 0;
};
ProcessState<State> state;

// A phone's motor is its first haptic device; a desktop has none, or a controller.
SDL_Haptic* motor() {
  static SDL_Haptic* const first = [] {
    SDL_Haptic* opened = SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0 && SDL_NumHaptics() > 0 ? SDL_HapticOpen(0) : nullptr;
    return opened && SDL_HapticRumbleInit(opened) == 0 ? opened : nullptr;
  }();
  return first;
}

}  // namespace

void SetAllowed(bool newAllowed) {
  state->allowed = newAllowed;
}

void Play(Pulse pulse) {
  if (!state->allowed) return;
  // Counted before the motor is looked for, so PlayedCount also grows on a device without one, but
  // not while pulses are disallowed.
  ++state->playedCount;
  if (!motor()) return;
  switch (pulse) {
    case Pulse::Light:
      SDL_HapticRumblePlay(motor(), 0.4f, 15);
      break;
    case Pulse::Medium:
      SDL_HapticRumblePlay(motor(), 0.7f, 25);
      break;
    case Pulse::Heavy:
      SDL_HapticRumblePlay(motor(), 1, 40);
      break;
  }
}

int PlayedCount() {
  return state->playedCount;
}

}  // namespace Vesko::Haptics
