#pragma once
#include <string>
#include <vector>

#include "engine/Type.h"
#include "services/DateTime.h"

// Times from outside (a server, a stored text, remote settings) are believed between 2020 and 2100, and durations up to
// that span: so nothing that reckons with them can overflow.
namespace Vesko {

extern const DateTime kEarliestTime, kLatestTime;

inline bool IsBelievable(DateTime time) {
  return kEarliestTime <= time && time <= kLatestTime;
}
inline bool IsBelievable(TimeSpan duration) {
  return duration.ticks >= 0 && duration <= kLatestTime - kEarliestTime;
}

// Looks through a value for times, which it knows by the names of their members: "installDateTicks", "durationTicks",
// "renewalTimeInMinutes". What is not believable becomes what a new record has there, a timer as a whole. Returns where
// that was. 0 and -1 mean "not set".
std::vector<std::string> DropUnbelievableTimes(const Type&, void* value);

}  // namespace Vesko
