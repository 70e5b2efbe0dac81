#pragma once
#include "Game/Scripts/FrozenHole/IceBlock.h"
#include "Game/Scripts/Level/CompletedCountdown.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Ice lies on the hole until enough snakes have got home elsewhere.
struct FrozenHoleComp {
  Ref<GameObject> holeIcePrefabEntity;
  CompletedCountdown requiredSnakes;
  Entity iceEntity;
};
VES_FIELDS(FrozenHoleComp, holeIcePrefabEntity, requiredSnakes)

class FrozenHoleSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

}  // namespace Game
