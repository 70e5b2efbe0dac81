#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/SnakeLocking/SnakeLocking.h"

namespace Game {

VES_COMPONENTS(KeyHolderSnakeComp, SnakeKeyComp, LockedSnakeComp, SnakeLockComp)
SYSTEM_PHASES(SnakeLockingSystem, Awake, Update)
SYSTEM_PHASES(SnakeKeySystem, OnEnteringHoleEvent, Render)
SYSTEM_PHASES(SnakeLockSystem, SnakeCantTakeInputFeedbackUpdate)
LEVEL_WORDS(
    {.place = kSnake, .word = "key", .value = Value::Text, .mechanic = MechanicType::KeyLock, .isPlanned = true},
    {.place = kSnake, .word = "lock", .value = Value::Text, .mechanic = MechanicType::KeyLock, .isPlanned = true})

void SnakeLockingSystem::Awake() {}
void SnakeLockingSystem::Update() {}
void SnakeKeySystem::OnEnteringHoleEvent() {}
void SnakeKeySystem::Render() {}
void SnakeLockSystem::SnakeCantTakeInputFeedbackUpdate() {}

}  // namespace Game
