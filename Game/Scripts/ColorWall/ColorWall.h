#pragma once
#include "Game/Scripts/Level/LevelData.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Stands until no snake of its colour is left.
struct ColorWallComp {
  TovriType type = TovriType::None;
  Ref<GameObject> rockExplosivePrefab, hitSoundPrefab, breakSoundPrefab;
  int lastAliveSameTypeSnakeCount = 0;
};
VES_FIELDS(ColorWallComp, type, rockExplosivePrefab, hitSoundPrefab, breakSoundPrefab)

class ColorWallSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

}  // namespace Game
