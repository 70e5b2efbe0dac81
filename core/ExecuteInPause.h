#pragma once
#include "ecs_bridge/Component.h"

namespace Vesko {

// Its tweens and routines go on while the level is paused, and so do those of all objects below it.
struct ExecuteInPauseComp {};
VES_FIELDS(ExecuteInPauseComp)

// Gives it to what lies below it, moves and lacks it. For each paused frame, before tweens and routines.
void SpreadExecuteInPause(World&);

}  // namespace Vesko
