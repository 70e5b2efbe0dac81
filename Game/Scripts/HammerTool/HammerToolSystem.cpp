#include "Game/Scripts/HammerTool/HammerTool.h"

namespace Game {

VES_COMPONENTS(HammerToolComp)
SYSTEM_PHASES(HammerToolSystem, AfterGameGridAwake, Update)

void HammerToolSystem::AfterGameGridAwake() {}
void HammerToolSystem::Update() {}

void HammerToolSystem::ResetHammerTool(HammerToolComp& tool) {
  for (const HammerToolComp::Marker& marker : tool.markers) marker.entity.Destroy();
  tool.markers.clear();
}


}  // namespace Game
