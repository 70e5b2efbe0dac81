#include "Game/Scripts/StoneWall/StoneWall.h"

namespace Game {

VES_COMPONENTS(StoneWallComp)
SYSTEM_PHASES(StoneWallSystem, Awake, Update)

void StoneWallSystem::Awake() {}
void StoneWallSystem::Update() {}

}  // namespace Game
