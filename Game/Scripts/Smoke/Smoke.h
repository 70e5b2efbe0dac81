#pragma once
#include "core/grid/Grid.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Dust over a cell. Nobody enters, and what lies below is locked, until the vacuum cleaner takes it in.
struct SmokeComp {
  Ref<GameObject> leafParentTransform;  // its children fly away one by one
  Ref<GameObject> soundEntityPrefab;
};
VES_FIELDS(SmokeComp, leafParentTransform, soundEntityPrefab)

class SmokeSystem : public Ecs::SystemBase {
 public:
  void Awake();
};

}  // namespace Game
