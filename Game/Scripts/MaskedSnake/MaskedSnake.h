#pragma once
#include "Game/Scripts/SnakeKind/SnakeLook.h"
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"

namespace Game {

using namespace Vesko;

// Its colour is known only to its hole, where it throws off the mask.
struct MaskedSnakeComp {
  SnakeLook disguise;
  Ref<GameObject> maskModelPrefab, hiddenSnakeRevealSoundEntityPrefab;

  SnakeLook ownLook;
  Ref<GameObject> maskGo;
};
VES_FIELDS(MaskedSnakeComp, disguise, maskModelPrefab, hiddenSnakeRevealSoundEntityPrefab)

// While its colour shows through.
struct MaskedSnakeEffectComp {
  Timer timer{0.2f};
  SnakeLook disguise, ownLook;
};

// On the mask that was thrown off.
struct MaskRevealEffectComp {
  Timer timer{1.5f};
};

class MaskedSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnEnteringHoleEvent();
  void Update();
  void Render();
};

}  // namespace Game
