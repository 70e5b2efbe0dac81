#include "Game/Scripts/MovableBox/MovableBox.h"

namespace Game {

VES_COMPONENTS(MovableBoxComp)
SYSTEM_PHASES(MovableBoxSystem, Awake, Update)
SYSTEM_PHASES(MovableBoxMovementSystem, Update)

void MovableBoxSystem::Awake() {}
void MovableBoxSystem::Update() {}
void MovableBoxMovementSystem::Update() {}

}  // namespace Game
