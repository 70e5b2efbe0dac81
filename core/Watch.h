#pragma once
#include <cstdint>
#include <string_view>

// Tells in the log how long something took. Watches may run inside each other; the latest one stops first.
namespace Vesko::Watch {

void StartWatch();
std::int64_t StopWatch(std::string_view tag);  // milliseconds; below one of them minus the nanoseconds

}  // namespace Vesko::Watch
