/*
 * Copies logged messages into lines through a log hook that lives as long as the object.
 */
#include "tests/LogCapture.h"

#include <algorithm>
#include <atomic>

#include "engine/Log.h"

namespace {
// A count, not a flag, so the end of one capture leaves another active.
std::atomic<int> active = 0;
}

LogCapture::LogCapture() {
  ++active;
  hook = Vesko::Log::AddHook(
      [this](Vesko::Log::Level, std::string_view message, std::string_view) { lines.emplace_back(message); });
}

LogCapture::~LogCapture() {
  // The hook holds this and must not outlive it.
  Vesko::Log::RemoveHook(hook);
  --active;
}

int LogCapture::Count(std::string_view part) const {
  return static_cast<int>(std::ranges::count_if(lines, [&](const auto& line) { return line.find(part) != line.npos; }));
}

bool LogCapture::IsActive() {
  return active > 0;
}
