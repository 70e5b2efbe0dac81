#pragma once
#include <vector>

#include "app/SceneDriver.h"

namespace Game {

// What LevelController calls, in this order.
struct LevelCalls {
  static const std::vector<Call> kBeforeBinding, kSetUp, kIntros;  // once
  static const std::vector<Call> kAlways, kGameplay, kAfterFrame;  // in each frame
};

}  // namespace Game
