#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Moves along its own line only. Both ends may enter holes.
struct SingleDirectionSnakeComp {
  Ref<GameObject> arrowModelStart, arrowModelMid, arrowModelEnd;
  bool xDirection = false, yDirection = false;  // along which it lies
};
VES_FIELDS(SingleDirectionSnakeComp)

class SingleDirectionSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnEnteringHoleEvent();
  void Render();
};

}  // namespace Game
