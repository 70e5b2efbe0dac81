#include "Game/Scripts/PickerTool/PickerTool.h"

namespace Game {

VES_COMPONENTS(PickerToolComp)
SYSTEM_PHASES(PickerToolSystem, Update, BeforeOnEnteringHole)

void PickerToolSystem::Update() {}
void PickerToolSystem::BeforeOnEnteringHole() {}

}  // namespace Game
