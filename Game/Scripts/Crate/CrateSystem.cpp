#include "Game/Scripts/Crate/Crate.h"

namespace Game {

VES_COMPONENTS(CrateComp)
SYSTEM_PHASES(CrateSystem, Awake, Update)

void CrateSystem::Awake() {}
void CrateSystem::Update() {}

}  // namespace Game
