/*
 * Keeps the latest value of each crash key in a map, and adds a line to a CallList for every key
 * set and every message logged.
 */
#include "services/sdk/CrashReporter.h"

#include "engine/ProcessState.h"

namespace SDK {

CrashReporter& CrashReporter::Local() {
  static Vesko::ProcessState<LocalCrashReporter> local;
  return *local;
}

void LocalCrashReporter::SetKey(std::string_view key, std::string_view value) {
  {
    // Guards only the map; the line is added after the lock is released.
    const std::lock_guard lock(writing);
    keys.insert_or_assign(std::string(key), value);
  }
  calls.Add(std::string(key) + " = " + std::string(value));
}

void LocalCrashReporter::Log(std::string_view line) {
  calls.Add(std::string(line));
}

}  // namespace SDK
