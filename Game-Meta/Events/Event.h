#pragma once
#include <string>

#include "engine/Routine.h"
#include "services/Clock.h"
#include "services/Settings.h"

// What timed events share with all else that opens at some level and has its button at the sides of the main menu.
namespace Game {

enum class EventVisibility { Hide, ShowLocked, ShowUnlocked };

EventVisibility VisibilityAt(bool enabled, int showAfterReachedLevel, int unlockReachedLevel);

template <class Settings>  // with these three fields
EventVisibility VisibilityBy() {
  const Settings& settings = Vesko::GlobalSettings<Settings>::Instance();
  return VisibilityAt(settings.enabled, settings.showAfterReachedLevel, settings.unlockReachedLevel);
}

// Also when it begins later than any flight explains: the clock was ahead when it was begun, and has been turned back.
bool IsEventPeriodOver(const Vesko::PeriodTimer&);
// "5h 12m", or "START" before its first period. Nothing between two of them: the next begins when the menu comes to it.
std::string TimeLeftText(const Vesko::PeriodTimer&);

// For routines that begin something after a wait: until then who has come back has the time at which he left.
Vesko::Routine UntilTimeIsKnown();

}  // namespace Game
