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

// The period of a contest: it begins when the player joins, not with a day of the calendar. After a flight it goes on
// where it was, and it never begins later than now: `PlayerData::FollowTheClock` sees to all that are fields of a
// record.
struct ContestTimer : Vesko::PeriodTimer {
  std::int16_t flownMinutes = 0;  // how far flights have moved it, a day at the most

  void Fly(int minutes);
  Vesko::DateTime Now() const;  // of a clock that does not fly: rivals play by that
};
VES_FIELDS_FROM(ContestTimer, Vesko::PeriodTimer, flownMinutes)

// Later than any flight explains: the clock was ahead when this began, and has been turned back.
bool BeganWhileClockWasAhead(Vesko::DateTime start);
bool IsEventPeriodOver(const Vesko::PeriodTimer&);  // also when it began so
// "5h 12m", or "START" before its first period. Nothing between two of them: the next begins when the menu comes to it.
std::string TimeLeftText(const Vesko::PeriodTimer&);

// For routines that begin something after a wait: until then who has come back has the time at which he left.
Vesko::Routine UntilTimeIsKnown();

}  // namespace Game
