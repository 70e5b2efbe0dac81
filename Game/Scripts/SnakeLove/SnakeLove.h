#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Two snakes that have looked at each other. On what shows it, between their heads. No snakes do so yet: the system
// stands in no table.
struct SnakeLoveComp {
  Entity snake1Entity, snake2Entity;
};
VES_FIELDS(SnakeLoveComp)

class SnakeLoveSystem : public Ecs::SystemBase {
 public:
  void Update();

  static bool IsLoveExists(World&, Entity snake1, Entity snake2);
};

}  // namespace Game
