#pragma once
#include "ecs_bridge/Component.h"

namespace Vesko {

// Its tweens and routines go on while the level is paused.
struct ExecuteInPauseComp {};
VES_FIELDS(ExecuteInPauseComp)

}  // namespace Vesko
