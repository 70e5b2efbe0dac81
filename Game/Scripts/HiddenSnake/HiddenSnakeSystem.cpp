#include "Game/Scripts/HiddenSnake/HiddenSnake.h"
#include "Game/Scripts/Level/LevelWords.h"

namespace Game {

VES_COMPONENTS(HiddenSnakeComp)
SYSTEM_PHASES(HiddenSnakeSystem, Awake, Update, Render)
LEVEL_WORDS({.place = kSnake,
             .word = "hidden",
             .value = Value::SnakesHome,
             .mechanic = MechanicType::HiddenTovri,
             .isPlanned = true,
             .notWith = {"masked", "dirty", "sick"}})

void HiddenSnakeSystem::Awake() {}
void HiddenSnakeSystem::Update() {}
void HiddenSnakeSystem::Render() {}

}  // namespace Game
