#pragma once
#include <vector>

#include "app/SceneDriver.h"

namespace Game {

// What the main menu shows by itself, one thing at a time: see Scheduler.h.
struct MenuTasks {
  static const std::vector<Call> kRequests;  // who may ask for its tasks: of equally urgent ones the first goes ahead
  static const std::vector<Call> kStarts;    // who begins its task if it was chosen
};

}  // namespace Game
