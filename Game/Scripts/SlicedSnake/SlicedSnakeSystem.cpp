#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/SlicedSnake/SlicedSnake.h"

namespace Game {

VES_COMPONENTS(SlicedSnakeComp)
SYSTEM_PHASES(SlicedSnakeSystem, Awake, Update, Render)
LEVEL_WORDS({.place = kSnake,
             .word = "sliced",
             .value = Value::OneOf("front", "back"),
             .mechanic = MechanicType::SlicedTovri,
             .isPlanned = true})

void SlicedSnakeSystem::Awake() {}
void SlicedSnakeSystem::Update() {}
void SlicedSnakeSystem::Render() {}

}  // namespace Game
