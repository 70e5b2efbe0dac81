#pragma once
#include <array>

#include "Game/Scripts/Level/CompletedCountdown.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/TextMesh.h"

namespace Game {

using namespace Vesko;

// Loses stones with the last snakes that it waits for.
struct StoneWallComp {
  CompletedCountdown requiredSnakes;
  Ref<TextMesh> counterText;
  std::array<Ref<GameObject>, 3> modelsByHealth;  // the most damaged first
  Ref<GameObject> rockExplosivePrefab, hitSoundPrefab, breakSoundPrefab;
};
VES_FIELDS(StoneWallComp, requiredSnakes, counterText, modelsByHealth, rockExplosivePrefab, hitSoundPrefab,
           breakSoundPrefab)

class StoneWallSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

}  // namespace Game
