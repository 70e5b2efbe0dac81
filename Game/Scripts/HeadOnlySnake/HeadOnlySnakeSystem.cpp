#include "Game/Scripts/HeadOnlySnake/HeadOnlySnake.h"
#include "Game/Scripts/Level/LevelWords.h"

namespace Game {

VES_COMPONENTS(HeadOnlySnakeComp)
SYSTEM_PHASES(HeadOnlySnakeSystem, Awake, Update, SnakeCouldNotEnterHoleFeedbackUpdate, Render)
LEVEL_WORDS({.place = kSnake, .word = "headOnly", .mechanic = MechanicType::TailStick, .isPlanned = true})

void HeadOnlySnakeSystem::Awake() {}
void HeadOnlySnakeSystem::Update() {}
void HeadOnlySnakeSystem::SnakeCouldNotEnterHoleFeedbackUpdate() {}
void HeadOnlySnakeSystem::Render() {}

}  // namespace Game
