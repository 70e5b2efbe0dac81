/*
 * Receives log messages through a hook and writes them to a file for developers. They are buffered
 * until Init either writes them out and lets later ones go straight to the file, or drops them and
 * turns logging off. Notifications and the logger's own messages wait until the mutex is released.
 */
#include "devtools/Log/Logger.h"

#include <array>
#include <fstream>
#include <mutex>
#include <vector>

#include "core/Notifications.h"
#include "engine/FrameLoop.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "services/DateTime.h"

using namespace Vesko;

namespace Game::Logger {

namespace {

struct Message {
  Log::Level level;
  std::string text, stack;
};

std::mutex mutex;  // of all that follows, the file too: nothing may be logged under it
enum class Mode { Buffering, Writing, Off } mode = Mode::Buffering;
std::vector<Message> buffer;
Files::Path path;
std::int64_t counter = 0;

// Brings back the state before Init, so messages wait in the buffer again.
const AtNewProcess beginAnew([] {
  const std::lock_guard lock(mutex);
  mode = Mode::Buffering;
  buffer.clear();
  path.clear();
  counter = 0;
});

void append(const Message& message) {
  // Indexed by Log::Level and so bound to its order, which differs from that of LogKind on the
  // reading side.
  constexpr std::array kNames{"Log", "Warning", "Error", "Assert", "Exception"};
  const auto [year, month, day, hour, minute, second] = DateTime::SystemLocal().Calendar();
  // Opened for each message and closed on return, which puts the text into the file at once.
  // Append mode also creates the file again after DeleteLog.
  std::ofstream file(path, std::ios::app);
  // The time is that of writing, so messages that waited carry the time of Init.
  file << fmt::format("[{} {:02}/{:02}-{:02}:{:02}:{:02} {}]: {}\n{}", kNames[static_cast<std::size_t>(message.level)],
                      day, month, hour, minute, second, counter++, message.text, message.stack);
  // Ends a stack that lacks a line feed; otherwise the next header would start in the middle of a
  // line and the parser would miss it.
  if (!message.stack.empty() && !message.stack.ends_with('\n')) file << '\n';
}

void notify(Log::Level level) {
  if (level < Log::Level::Error) return;
  Post([] { NotificationManager::AddNotification("There was an error in the game. Contact with developer.", 5); });
}

void onMessage(Log::Level level, std::string_view text, std::string_view stack) {
  {
    const std::lock_guard lock(mutex);
    if (mode == Mode::Off) return;
    Message message{level, std::string(text), std::string(stack)};
    // No notification yet: Init sends it if the log is tracked.
    if (mode == Mode::Buffering) return buffer.push_back(std::move(message));
    append(message);
  }
  notify(level);
}

}  // namespace

void StartInit() {
  Log::AddHook(onMessage);
}

void Init(bool trackLog) {
  std::vector<Message> waiting;
  {
    const std::lock_guard lock(mutex);
    // Emptied in both cases, so dropped messages don't stay in memory.
    waiting.swap(buffer);
    mode = trackLog ? Mode::Writing : Mode::Off;
    if (!trackLog) return;
    path = Files::PersistentFolder() / "VodavUredo" / "Logs" / "log.txt";
    std::error_code failed;  // the tab says that there is no file
    std::filesystem::create_directories(path.parent_path(), failed);
    // Done under the same lock as the change of mode, so no other thread can write a newer message
    // ahead of these.
    for (const Message& message : waiting) append(message);
  }
  for (const Message& message : waiting) notify(message.level);
  // Comes back through onMessage, which locks the mutex itself; inside the block above this would
  // deadlock.
  Log::Info("[Logger] New Session Started");
  Log::Info("{}", std::string(24, '-'));
}

Files::Path LogFilePath() {
  const std::lock_guard lock(mutex);
  return path;
}

std::string ReadFullLog() {
  const std::lock_guard lock(mutex);
  return Files::Read(path).value_or("Log file not found");
}

void DeleteLog() {
  std::error_code isGone;
  const std::lock_guard lock(mutex);
  std::filesystem::remove(path, isGone);
}

}  // namespace Game::Logger
