#include "app/SceneDriver.h"

#include <algorithm>

#include "core/Coroutines.h"
#include "core/Destroy.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "core/ui/UISystem.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Log.h"

namespace Game {

using namespace Vesko;
using UI::UISystem;

VES_BEHAVIOURS(SceneDriver)

// Those of core/, which knows no drivers.
SYSTEM_PHASES(UISystem, Update, LateUpdate)
SYSTEM_PHASES(TweenSystem, Update)
SYSTEM_PHASES(CoroutineSystem, Update)
SYSTEM_PHASES(SoundSystem, LateUpdate)
SYSTEM_PHASES(DestroySystem, LateUpdate)

// What was switched on since the last time.
void BindNewObjects(Ecs::SystemManager& systems) {
  BindNewGameObjectsToEntities(systems.world);
}

// The systems go before the world, and its routines may hold what belongs to a system.
SceneDriver::~SceneDriver() {
  world.Q().For([](CoroutineComp& host) { host.routine = {}; });
}

void SceneDriver::Run(std::span<const Call> calls) {
  for (const Call& call : calls) try {
      call.run(sm);
    } catch (const std::exception& fault) {
      if (std::ranges::find(failed, &call) != failed.end()) continue;
      failed.push_back(&call);
      Log::Exception(fault, call.name);
    }
}

}  // namespace Game
