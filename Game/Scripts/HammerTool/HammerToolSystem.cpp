#include "Game/Scripts/HammerTool/HammerTool.h"

namespace Game {

VES_COMPONENTS(HammerToolComp)
SYSTEM_PHASES(HammerToolSystem, AfterGameGridAwake, Update)

void HammerToolSystem::AfterGameGridAwake() {}
void HammerToolSystem::Update() {}

}  // namespace Game
