#pragma once
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/TextMesh.h"

namespace Game {

using namespace Vesko;

// Lies over a hole, or over a cell of a snake.
struct IceBlockComp {
  Ref<TextMesh> counterText;
  Ref<GameObject> iceExplosionParticleEntityPrefab, lightIceExplosionParticleEntityPrefab;
  Ref<GameObject> iceHitSoundEntityPrefab, iceBreakSoundEntityPrefab;
};
VES_FIELDS(IceBlockComp, counterText, iceExplosionParticleEntityPrefab, lightIceExplosionParticleEntityPrefab,
           iceHitSoundEntityPrefab, iceBreakSoundEntityPrefab)

// What is seen of it. A snake has several blocks, but is heard once.
void ShowCrack(Entity ice);
void ShowBreak(Entity ice);

}  // namespace Game
