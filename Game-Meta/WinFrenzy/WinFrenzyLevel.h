#pragma once
#include "ecs/System.h"

namespace Game {

// The bonus of the level lies beside the tools.
class WinFrenzyLevelSystem : public Vesko::Ecs::SystemBase {
 public:
  void Awake();
};

}  // namespace Game
