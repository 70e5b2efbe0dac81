/*
 * Works out from the last unlocked level how an event shows, and from the clock whether its period
 * is over and what its timer says. Level and time are read anew at each call. ContestTimer alone
 * keeps something: the minutes by which flights have moved its end, which its Now() takes off the
 * clock again.
 */
#include "Game-Meta/Events/Event.h"

#include "app/ProgressData.h"

using namespace Vesko;

namespace Game {

EventVisibility VisibilityAt(bool enabled, int showAfterReachedLevel, int unlockReachedLevel) {
  const int level = LastUnlockedLevel();
  // With 5 to show and 8 to unlock, level 4 hides the event, 5 to 7 show it locked, and 8 opens
  // it.
  if (!enabled || level < showAfterReachedLevel) return EventVisibility::Hide;
  return level >= unlockReachedLevel ? EventVisibility::ShowUnlocked : EventVisibility::ShowLocked;
}

void ContestTimer::Fly(int minutes) {
  if (IsInitialized()) endTimeTicks += minutes * TimeSpan::kMinute;
  flownMinutes = static_cast<std::int16_t>(flownMinutes + minutes);
}

DateTime ContestTimer::Now() const {
  return TimeProvider::Now() - TimeSpan{flownMinutes * TimeSpan::kMinute};
}

bool BeganWhileClockWasAhead(DateTime start) {
  // A start 25 hours ahead of the clock still passes for a flight, one 27 hours ahead does not.
  constexpr std::int64_t kWidestFlight = 26 * TimeSpan::kHour;
  return (start - TimeProvider::Now()).ticks > kWidestFlight;
}

bool IsEventPeriodOver(const PeriodTimer& period) {
  if (TimeProvider::IsFrozen()) return false;  // it is not known yet how late it is
  return period.IsPeriodOver(TimeProvider::Now()) || BeganWhileClockWasAhead(period.GetStartTime());
}

std::string TimeLeftText(const PeriodTimer& period) {
  if (!period.IsInitialized()) return "START";
  const TimeSpan left = period.TimeLeft(TimeProvider::Now());
  return left.ticks > 0 ? TimeFormatter::FormatTimeLeft(left) : "";
}

Routine UntilTimeIsKnown() {
  co_await Until([] { return !TimeProvider::IsFrozen(); });
}

}  // namespace Game
