#pragma once
#include "ecs/System.h"

namespace Game {

// The level is paused while a popup is open.
class PauseSystem : public Vesko::Ecs::SystemBase {
 public:
  void Awake() { Update(); }
  void Update();
};

}  // namespace Game
