#pragma once
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"

namespace Game {

using namespace Vesko;

// Its scissors cut the ribbon when it gets home.
struct ScissorsHolderSnakeComp {
  Ref<GameObject> scissorsEntityPrefab;
  Entity scissorsEntity;
};
VES_FIELDS(ScissorsHolderSnakeComp, scissorsEntityPrefab)

struct ScissorsComp {
  Ref<GameObject> ropeModelGo;  // the strap, which stays behind
  Ref<GameObject> scissorsModelGo, scissorsModelParentGo;
  Ref<GameObject> scissorsInteractionSoundEntityPrefab, ropeParticleEntityPrefab;
  Ref<Animator> scissorsAnimator;
};
VES_FIELDS(ScissorsComp, ropeModelGo, scissorsModelGo, scissorsModelParentGo, scissorsInteractionSoundEntityPrefab,
           ropeParticleEntityPrefab, scissorsAnimator)

// On scissors in the air.
struct ScissorsMoveToRibbonComp {
  enum class State { MoveToRibbon, Cut };
  State state = State::MoveToRibbon;
  Entity ribbon;  // other scissors may have cut it before
  Vec3 initialPos{0}, targetPos{0};
  Quat initialRot = kNoRotation, targetRot = kNoRotation;
  Timer timer;
};

class ScissorsSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnEnteringHoleEvent();
  void Update();
  void Render();

 private:
  void flyToRibbon(Entity scissors);
  void cut(Entity ribbon);
};

}  // namespace Game
