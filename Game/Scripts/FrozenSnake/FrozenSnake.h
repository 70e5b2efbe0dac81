#pragma once
#include <vector>

#include "Game/Scripts/Level/CompletedCountdown.h"
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/TextMesh.h"

namespace Game {

using namespace Vesko;

// Lies in ice, and can't be taken until enough others have got home.
struct FrozenSnakeComp {
  Ref<GameObject> snakeIcePrefabEntity;
  CompletedCountdown requiredSnakes;
  std::vector<Entity> iceEntities;  // one a cell, the head's first: it shows the number
  bool meltingStarted = false;
};
VES_FIELDS(FrozenSnakeComp, snakeIcePrefabEntity, requiredSnakes)

struct SnakeIceBlockComp {
  Ref<TextMesh> counterText;
  Ref<GameObject> iceExplosionParticleEntityPrefab, lightIceExplosionParticleEntityPrefab;
  Ref<GameObject> iceHitSoundEntityPrefab, iceBreakSoundEntityPrefab;
};
VES_FIELDS(SnakeIceBlockComp, counterText, iceExplosionParticleEntityPrefab, lightIceExplosionParticleEntityPrefab,
           iceHitSoundEntityPrefab, iceBreakSoundEntityPrefab)

// On a block that is about to break.
struct MeltSnakeIceComp {
  Timer explodeDelayTimer;
};

class FrozenSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

}  // namespace Game
