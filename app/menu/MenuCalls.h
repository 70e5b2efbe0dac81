#pragma once
#include <vector>

#include "app/SceneDriver.h"

namespace Game {

// What MainMenuController calls, in this order.
struct MenuCalls {
  static const std::vector<Call> kBeforeBinding, kSetUp;  // once
  static const std::vector<Call> kFrame;                  // in each frame
};

}  // namespace Game
