#include "Game/Scripts/SlidingGate/SlidingGate.h"

namespace Game {

VES_COMPONENTS(SlidingGateComp)
SYSTEM_PHASES(SlidingGateSystem, Awake, Update)

void SlidingGateSystem::Awake() {}
void SlidingGateSystem::Update() {}

}  // namespace Game
