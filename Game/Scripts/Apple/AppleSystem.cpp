#include "Game/Scripts/Apple/Apple.h"

namespace Game {

VES_COMPONENTS(AppleComp)
SYSTEM_PHASES(AppleSystem, Awake, Update, BeforeSnakeRender, LateUpdate)

void AppleSystem::Awake() {}
void AppleSystem::Update() {}
void AppleSystem::BeforeSnakeRender() {}
void AppleSystem::LateUpdate() {}

}  // namespace Game
