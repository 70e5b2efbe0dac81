#include "Game/Scripts/FreezeTimeTool/FreezeTimeTool.h"

namespace Game {

VES_COMPONENTS(FreezeTimeToolComp)
SYSTEM_PHASES(FreezeTimeToolSystem, Update)

void FreezeTimeToolSystem::Update() {}

}  // namespace Game
