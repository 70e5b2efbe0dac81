#include "Game/Scripts/Tool/Tool.h"

namespace Game {

VES_COMPONENTS(ToolComp, ToolCanvasComp, ToolDescriptionComp, ToolShopComp, ToolShopPopupComp)
SYSTEM_PHASES(ToolUISystem, Awake, Update)
SYSTEM_PHASES(ToolShopSystem, Update)

void ToolUISystem::Awake() {}
void ToolUISystem::Update() {}
void ToolShopSystem::Update() {}

}  // namespace Game
