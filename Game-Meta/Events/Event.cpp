#include "Game-Meta/Events/Event.h"

#include "app/ProgressData.h"

using namespace Vesko;

namespace Game {

EventVisibility VisibilityAt(bool enabled, int showAfterReachedLevel, int unlockReachedLevel) {
  const int level = ProgressData::Get().lastUnlockedLevel;
  if (!enabled || level < showAfterReachedLevel) return EventVisibility::Hide;
  return level >= unlockReachedLevel ? EventVisibility::ShowUnlocked : EventVisibility::ShowLocked;
}

bool IsEventPeriodOver(const PeriodTimer& period) {
  if (TimeProvider::IsFrozen()) return false;  // it is not known yet how late it is
  constexpr std::int64_t kWidestFlight = 26 * TimeSpan::kHour;
  const DateTime now = TimeProvider::Now();
  return period.IsPeriodOver(now) || (period.GetStartTime() - now).ticks > kWidestFlight;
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
