#pragma once
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "ecs/System.h"

namespace Game {

// Has a stick for a tail, which fits into no hole.
struct HeadOnlySnakeComp {
  Ref<GameObject> tailStickModelPrefab, stickParticlePrefab, stickBreakSoundEntityPrefab;
  Ref<GameObject> stickTailModelGo;
  Entity stickTailModelEntity;  // the part of it that swings
};
VES_FIELDS(HeadOnlySnakeComp, tailStickModelPrefab, stickParticlePrefab, stickBreakSoundEntityPrefab)

// While the stick is red: a hole refused it.
struct StickWarningComp {
  RedFlash flash;
};

class HeadOnlySnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void SnakeCouldNotEnterHoleFeedbackUpdate();
  void Render();
};

}  // namespace Game
