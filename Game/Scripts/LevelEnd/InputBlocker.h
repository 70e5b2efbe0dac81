#pragma once
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

// Swallows all touches while something plays by itself. It is no popup, so the level goes on below it.
struct InputBlockerUIComp {};
VES_FIELDS(InputBlockerUIComp)

namespace InputBlockerUIUtils {
Vesko::Entity CreateInputBlocker(Vesko::World&);  // whoever made it destroys it
}

}  // namespace Game
