#include "Game/Scripts/HollowSnake/HollowSnake.h"
#include "Game/Scripts/Level/LevelWords.h"

namespace Game {

VES_COMPONENTS(HollowSnakeComp)
SYSTEM_PHASES(HollowSnakeSystem, Awake, Update, SnakeCantTakeInputFeedbackUpdate, BeforeSnakeRender, AfterRender)
LEVEL_WORDS({.place = kSnake,
             .word = "hollow",
             .value = Value::BodyCells,
             .mechanic = MechanicType::HollowTovri,
             .isPlanned = true})

void HollowSnakeSystem::Awake() {}
void HollowSnakeSystem::Update() {}
void HollowSnakeSystem::SnakeCantTakeInputFeedbackUpdate() {}
void HollowSnakeSystem::BeforeSnakeRender() {}
void HollowSnakeSystem::AfterRender() {}

}  // namespace Game
