#include "Game/Scripts/ColorFloor/ColorFloor.h"

namespace Game {

VES_COMPONENTS(ColorFloorComp)
SYSTEM_PHASES(ColorFloorSystem, Awake)

void ColorFloorSystem::Awake() {}

}  // namespace Game
