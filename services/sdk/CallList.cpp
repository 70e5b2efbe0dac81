#include "services/sdk/CallList.h"

#include <algorithm>

#include "engine/Files.h"

namespace SDK {

void CallList::Add(std::string line) {
  if (!fileName.empty()) {
    if (!file.is_open()) file.open(Vesko::Files::PersistentFolder() / fileName);
    file << line << std::endl;  // flushed: read while the game runs, and after it crashed
  }
  lines.push_back(std::move(line));
}

bool CallList::Has(std::string_view part) const {
  return std::ranges::any_of(lines, [&](const auto& line) { return line.find(part) != line.npos; });
}

}  // namespace SDK
