#pragma once
#include "Game/Scripts/Level/CompletedCountdown.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/TextMesh.h"

namespace Game {

using namespace Vesko;

// Ice lies on the hole until enough snakes have got home elsewhere.
struct FrozenHoleComp {
  Ref<GameObject> holeIcePrefabEntity;
  CompletedCountdown requiredSnakes;
  Entity iceEntity;
};
VES_FIELDS(FrozenHoleComp, holeIcePrefabEntity, requiredSnakes)

struct HoleIceBlockComp {
  Ref<TextMesh> counterText;
  Ref<GameObject> iceExplosionParticleEntityPrefab, lightIceExplosionParticleEntityPrefab;
  Ref<GameObject> iceHitSoundEntityPrefab, iceBreakSoundEntityPrefab;
};
VES_FIELDS(HoleIceBlockComp, counterText, iceExplosionParticleEntityPrefab, lightIceExplosionParticleEntityPrefab,
           iceHitSoundEntityPrefab, iceBreakSoundEntityPrefab)

class FrozenHoleSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

}  // namespace Game
