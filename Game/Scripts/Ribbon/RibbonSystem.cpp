#include "Game/Scripts/Ribbon/Ribbon.h"

namespace Game {

VES_COMPONENTS(RibbonHolderComp, RibbonComp)
SYSTEM_PHASES(RibbonHolderSystem, Awake)
SYSTEM_PHASES(RibbonSystem, Render)

void RibbonHolderSystem::Awake() {}
void RibbonSystem::Render() {}

}  // namespace Game
