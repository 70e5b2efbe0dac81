#include "Game/Scripts/ColorWall/ColorWall.h"

namespace Game {

VES_COMPONENTS(ColorWallComp)
SYSTEM_PHASES(ColorWallSystem, Awake, Update)

void ColorWallSystem::Awake() {}
void ColorWallSystem::Update() {}

}  // namespace Game
