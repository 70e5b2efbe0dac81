/*
 * Keeps the start times of running watches on a stack, so each stop belongs to the latest start
 * still open. A stop without a start throws.
 */
#include "core/Watch.h"

#include <chrono>
#include <stdexcept>
#include <vector>

#include "engine/Log.h"
#include "engine/ProcessState.h"

namespace Vesko::Watch {

namespace {
ProcessState<std::vector<std::chrono::steady_clock::time_point>> starts;
}

void StartWatch() {
  starts->push_back(std::chrono::steady_clock::now());
}

std::int64_t StopWatch(std::string_view tag) {
  // Taken first, so the work below is not measured.
  const auto now = std::chrono::steady_clock::now();
  if (starts->empty()) throw std::logic_error("No watch is running: stopped twice?");
  const std::chrono::nanoseconds elapsed = now - starts->back();
  starts->pop_back();
  const std::int64_t milliseconds = elapsed / std::chrono::milliseconds(1);
  if (milliseconds != 0)
    Log::Info("{0}: completed in {1} ms", tag, milliseconds);
  else
    Log::Info("{0}: completed in {1} ticks", tag, elapsed.count());
  // 2.7 ms gives 2, and 0.3 ms gives -300000.
  return milliseconds != 0 ? milliseconds : -elapsed.count();
}

}  // namespace Vesko::Watch
