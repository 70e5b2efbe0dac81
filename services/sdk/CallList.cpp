#include "services/sdk/CallList.h"

#include <algorithm>

#include "engine/Files.h"

namespace SDK {

namespace {

constexpr std::size_t kMostLines = 256;  // the last ones; some are as long as the player's document

}  // namespace

void CallList::Add(std::string line) {
  // Before the lock: a folder that can't be made is logged, and the log may come back here.
  const auto path = fileName.empty() ? Vesko::Files::Path() : Vesko::Files::PersistentFolder() / fileName;
  const std::lock_guard lock(writing);
  if (!path.empty()) {
    if (!file.is_open()) file.open(path);
    file << line << std::endl;  // flushed: read while the game runs, and after it crashed
  }
  if (lines.size() == kMostLines) lines.erase(lines.begin());
  lines.push_back(std::move(line));
}

bool CallList::Has(std::string_view part) const {
  return std::ranges::any_of(lines, [&](const auto& line) { return line.find(part) != line.npos; });
}

}  // namespace SDK
