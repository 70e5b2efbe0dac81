#pragma once
#include "Game/Scripts/SnakeKind/SnakeLook.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Only its hole knows its colour: there it throws off the mask.
struct MaskedSnakeComp {
  SnakeLook disguise, ownLook;
  Ref<GameObject> maskModelPrefab, maskOffEffectPrefab, hiddenSnakeRevealSoundEntityPrefab;
  Ref<GameObject> maskGo;
};
VES_FIELDS(MaskedSnakeComp, disguise, maskModelPrefab, maskOffEffectPrefab, hiddenSnakeRevealSoundEntityPrefab)

// While its colour comes through.
struct MaskedSnakeEffectComp {
  LookReveal reveal;
};

// On the mask that was thrown off.
struct MaskRevealEffectComp {
  Vec3 velocity{0};
  Timer timer{1.5f};
};

class MaskedSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnEnteringHoleEvent();
  void Update();

 private:
  void throwOff(const MaskedSnakeComp&);
};

}  // namespace Game
