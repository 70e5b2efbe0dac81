#pragma once
#include <string_view>
#include <vector>

#include "app/SceneDriver.h"
#include "engine/Routine.h"

namespace Game {

// Progress that giving up costs besides the life. The popup tells of it on a page of its own.
struct LossPage {
  std::string_view content;                    // its node in the template LossPages
  bool (*isAtStake)();                         // when the popup opens
  Vesko::Routine (*lose)(Vesko::Ecs::World&);  // may show something and wait for it
};

// What features do at the turning points of an attempt, in this order. The document is written after each of them.
struct LevelSteps {
  static const std::vector<Call> kStarted;        // the first touch: from now on leaving costs
  static const std::vector<Call> kWon;            // pays, and takes back what kStarted put at stake
  static const std::vector<LossPage> kLossPages;  // shown, and later lost, in this order
  static const std::vector<Call> kGivenUp;        // what it costs in any case; a fail alone costs nothing yet
};

}  // namespace Game
