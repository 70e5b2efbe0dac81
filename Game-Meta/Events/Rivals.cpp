/*
 * Gives simulated players their names, by place in one list from the settings, and shortens names
 * for narrow columns.
 */
#include "Game-Meta/Events/Rivals.h"

#include <algorithm>

#include "engine/Random.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

const BotUsernameContainer& BotUsernameContainer::Instance() {
  return GlobalSettings<BotUsernameContainer>::Instance();
}

const std::string& BotUsernameContainer::GetUsername(int index) const {
  // A place outside the list falls back to 0. An empty list has no first name either, and at()
  // then throws.
  return usernames.at(index >= 0 && index < std::ssize(usernames) ? static_cast<std::size_t>(index) : 0);
}

std::string ShortName(const std::string& name) {
  constexpr std::size_t kMost = 9, kKept = 8;
  // Nine characters stay whole; ten become eight and three dots.
  return name.size() > kMost ? name.substr(0, kKept) + "..." : name;
}

int BotUsernameContainer::GetRandomUsernameIndex(const std::vector<int>& excluded) const {
  // The free places are gathered first and drawn from once, so it takes no longer when a single
  // one is left.
  std::vector<int> free;
  for (int i = 0; i < std::ssize(usernames); ++i)
    if (std::ranges::find(excluded, i) == excluded.end()) free.push_back(i);
  return free.empty() ? 0 : free[static_cast<std::size_t>(Random::Range(0, static_cast<int>(free.size())))];
}

}  // namespace Game
