#pragma once
#include <string>
#include <vector>

#include "engine/Fields.h"

namespace Game {

// The names of simulated players; their faces are those of ProfileAvatar. Records hold the place of a name in this
// list.
struct BotUsernameContainer {
  std::vector<std::string> usernames;

  static const BotUsernameContainer& Instance();
  const std::string& GetUsername(int index) const;                     // the first one for a place beyond the list
  int GetRandomUsernameIndex(const std::vector<int>& excluded) const;  // 0 when all are excluded
};
VES_FIELDS(BotUsernameContainer, usernames)

// For narrow columns: "Wolfgangus123" becomes "Wolfgang...". All rivals' names are short enough.
std::string ShortName(const std::string& name);

}  // namespace Game
