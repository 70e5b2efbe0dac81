#pragma once
#include <algorithm>

#include "engine/Fields.h"

namespace Game {

// How many snakes still have to get home before something opens.
struct CompletedCountdown {
  int left = 0;
  int seen = 0;  // the level's count when we last looked

  // How many have newly got home, out of the level's count.
  int Step(int completedSnakeCount) {
    const int news = completedSnakeCount - std::exchange(seen, completedSnakeCount);
    left = std::max(left - news, 0);
    return news;
  }
};
VES_FIELDS(CompletedCountdown, left)

}  // namespace Game
