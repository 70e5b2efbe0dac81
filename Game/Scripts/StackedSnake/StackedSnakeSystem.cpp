#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/StackedSnake/StackedSnake.h"

namespace Game {

VES_COMPONENTS(StackedSnakeComp)
SYSTEM_PHASES(StackedSnakeSystem, Awake, OnPickerUsedEvent, OnEnteringHoleEvent, Update)
LEVEL_WORDS({.place = kSnake,
             .word = "stacked",
             .value = Value::Colours,
             .mechanic = MechanicType::StackedTovri,
             .mechanicOfSeveral = MechanicType::MultiStackedTovri,
             .isPlanned = true,
             .holdsSnakes = true})

void StackedSnakeSystem::Awake() {}
void StackedSnakeSystem::OnPickerUsedEvent() {}
void StackedSnakeSystem::OnEnteringHoleEvent() {}
void StackedSnakeSystem::Update() {}

}  // namespace Game
