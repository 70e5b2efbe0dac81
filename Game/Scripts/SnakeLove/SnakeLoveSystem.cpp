#include "Game/Scripts/SnakeLove/SnakeLove.h"

namespace Game {

VES_COMPONENTS(SnakeLoveComp)
SYSTEM_PHASES(SnakeLoveSystem, Update)

void SnakeLoveSystem::Update() {}

}  // namespace Game
