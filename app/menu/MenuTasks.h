#pragma once
#include <vector>

#include "app/SceneDriver.h"

namespace Game {

struct MenuTasks {
  static const std::vector<Call> kRequests;  // see MainMenuScheduleSystem: of equally urgent tasks the first goes ahead
  static const std::vector<Call> kTimeless;  // of these, who begins no day, season or event
};

}  // namespace Game
