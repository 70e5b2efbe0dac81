#pragma once
#include <vector>

#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Two snakes that look at each other.
struct SnakeLoveComp {
  Entity snake1Entity, snake2Entity;
};
VES_FIELDS(SnakeLoveComp)

class SnakeLoveSystem : public Ecs::SystemBase {
 public:
  void Update();
};

}  // namespace Game
