#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// On the button of the tool that stops the clock for a while.
struct FreezeTimeToolComp {
  Ref<GameObject> freezeTimeStartSoundEntityPrefab, freezeTimerEndSoundEntityPrefab;
  Ref<GameObject> freezeTimeParticleEntityPrefab;  // flies to the clock
};
VES_FIELDS(FreezeTimeToolComp, freezeTimeStartSoundEntityPrefab, freezeTimerEndSoundEntityPrefab,
           freezeTimeParticleEntityPrefab)

struct TimeFrozenComp {};  // on that button while time stands still

class FreezeTimeToolSystem : public Ecs::SystemBase {
 public:
  void Update();

 private:
  void freeze(Entity tool, float delay, float side);
  void showFrozen(Entity tool, const FreezeTimeToolComp&);
};

}  // namespace Game
