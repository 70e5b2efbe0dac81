#include "Game/Scripts/PickerTool/PickerTool.h"

namespace Game {

VES_COMPONENTS(PickerToolComp)
SYSTEM_PHASES(PickerToolSystem, Update, BeforeOnEnteringHole)

void PickerToolSystem::Update() {}

void PickerToolSystem::ResetPickerTool(PickerToolComp& tool) {
  for (const PickerToolComp::Marker& marker : tool.markers) marker.entity.Destroy();
  tool.markers.clear();
}

void PickerToolSystem::BeforeOnEnteringHole() {}

}  // namespace Game
