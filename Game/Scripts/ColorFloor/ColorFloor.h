#pragma once
#include "Game/Scripts/Level/LevelData.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/MeshRenderer.h"

namespace Game {

using namespace Vesko;

// A mat that only snakes of its colour step on, as a level file lays it.
struct ColorFloorComp {
  TovriType type = TovriType::None;
  Ref<MeshRenderer> modelGo;
};
VES_FIELDS(ColorFloorComp, type, modelGo)

class ColorFloorSystem : public Ecs::SystemBase {
 public:
  void Awake();
};

}  // namespace Game
