#include "engine/Log.h"

#include <cstdio>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/StackTrace.h"

namespace Vesko::Log {

namespace {

// Held while hooks run: once RemoveHook returns, no thread is inside the hook. Recursive, as hooks may log.
std::recursive_mutex mutex;
[[clang::no_destroy]] std::vector<std::pair<int, Hook>> hooks;  // some are taken out only as the process ends
int lastHook = 0;
bool insideHook = false, printing = true;

const char* prefix(Level level) {
  switch (level) {
    case Level::Info:
      return "";
    case Level::Warning:
      return "warning: ";
    case Level::Error:
      return "error: ";
    case Level::Assert:
      return "assertion: ";
    case Level::Exception:
      return "exception: ";
  }
  return "";
}

}  // namespace

void Write(Level level, std::string_view message, std::string_view stack) {
  const std::lock_guard lock(mutex);
  if (printing) {
    // Not fmt::print, which throws when a log file's disk is full.
    const std::string_view gap = stack.empty() || stack.ends_with('\n') ? "" : "\n";
    const std::string text = fmt::format("{}{}\n{}{}", prefix(level), message, stack, gap);
    std::fwrite(text.data(), 1, text.size(), level == Level::Info ? stdout : stderr);
  }
  if (insideHook) return;  // what a hook says of its own trouble must not call it again
  const struct Inside {
    Inside() { insideHook = true; }
    ~Inside() { insideHook = false; }
  } inside;
  const auto called = hooks;  // a hook may remove itself
  for (const auto& [id, hook] : called) hook(level, message, stack);
}

void Exception(const std::exception& exception, std::string_view where) {
  Write(Level::Exception, exception.what(), fmt::format("  in {}\n{}", where, StackOfLastException()));
}

void SetPrinting(bool on) {
  const std::lock_guard lock(mutex);
  printing = on;
}

int AddHook(Hook hook) {
  const std::lock_guard lock(mutex);
  hooks.emplace_back(++lastHook, std::move(hook));
  return lastHook;
}

void RemoveHook(int id) {
  const std::lock_guard lock(mutex);
  std::erase_if(hooks, [&](const auto& entry) { return entry.first == id; });
}

}  // namespace Vesko::Log
