#include "Game/Scripts/FrozenSnake/FrozenSnake.h"
#include "Game/Scripts/Level/LevelWords.h"

namespace Game {

VES_COMPONENTS(FrozenSnakeComp, SnakeIceBlockComp)
SYSTEM_PHASES(FrozenSnakeSystem, Awake, Update)
LEVEL_WORDS({.place = kSnake,
             .word = "frozen",
             .value = Value::SnakesHome,
             .mechanic = MechanicType::FrozenTovri,
             .isPlanned = true})

void FrozenSnakeSystem::Awake() {}
void FrozenSnakeSystem::Update() {}

}  // namespace Game
