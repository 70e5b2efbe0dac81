#pragma once
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/MeshRenderer.h"

namespace Game {

using namespace Vesko;

// Has a stick for a tail, which fits into no hole.
struct HeadOnlySnakeComp {
  Ref<GameObject> tailStickModelPrefab, stickParticlePrefab, stickBreakSoundEntityPrefab;
  Entity stickTailModelEntity;
};
VES_FIELDS(HeadOnlySnakeComp, tailStickModelPrefab, stickParticlePrefab, stickBreakSoundEntityPrefab)

// While the stick is red: its end has been refused.
struct StickWarningComp {
  Timer indicationTimer{0.25f};
};

class HeadOnlySnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void SnakeCouldNotEnterHoleFeedbackUpdate();
  void Render();
};

}  // namespace Game
