#include "Game/Scripts/Smoke/Smoke.h"

namespace Game {

VES_COMPONENTS(SmokeComp)
SYSTEM_PHASES(SmokeSystem, Awake)

void SmokeSystem::Awake() {}

}  // namespace Game
