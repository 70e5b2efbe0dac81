#pragma once
#include "Game/Scripts/Level/LevelData.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// A mat that only snakes of its colour step on. The tile of its cell carries it, as the cell stays free.
struct ColorFloorComp {
  TovriType type = TovriType::None;
  Ref<GameObject> modelGo;
};
VES_FIELDS(ColorFloorComp, type, modelGo)

class ColorFloorSystem : public Ecs::SystemBase {
 public:
  void Awake();
};

}  // namespace Game
