#pragma once
#include <vector>

#include "app/SceneDriver.h"

namespace Game {

// What features do at the turning points of an attempt, in this order. The document is written after each of them.
struct LevelSteps {
  static const std::vector<Call> kStarted;  // the first touch: from now on leaving costs
  static const std::vector<Call> kWon;      // pays, and takes back what kStarted put at stake
  static const std::vector<Call> kFailed;
  static const std::vector<Call> kGivenUp;  // what it costs
};

}  // namespace Game
