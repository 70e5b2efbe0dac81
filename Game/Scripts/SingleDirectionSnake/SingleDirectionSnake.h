#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Moves along its own line only. Both ends may enter holes.
struct SingleDirectionSnakeComp {
  Ref<GameObject> arrowModelStart, arrowModelMid, arrowModelEnd;  // the templates, then what was made of them
  bool xDirection = false, yDirection = false;                    // where it lies along x, along y
};
VES_FIELDS(SingleDirectionSnakeComp, arrowModelStart, arrowModelMid, arrowModelEnd)

class SingleDirectionSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnEnteringHoleEvent();
  void Render();
};

}  // namespace Game
