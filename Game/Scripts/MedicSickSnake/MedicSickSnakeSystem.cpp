#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/MedicSickSnake/MedicSickSnake.h"

namespace Game {

VES_COMPONENTS(MedicSnakeComp, MedkitBasketComp, MedkitComp, SickSnakeComp)
SYSTEM_PHASES(MedicSickSnakeSystem, Awake, Update, SnakeCantTakeInputFeedbackUpdate, HeadTargetUpdate, Render,
              LateUpdate)
LEVEL_WORDS({.place = kSnake,
             .word = "medic",
             .value = Value::Number(1, MedicSnakeComp::MaxMedkitAmount),
             .mechanic = MechanicType::MedicAndSickTovri,
             .isPlanned = true},
            {.place = kSnake, .word = "sick", .mechanic = MechanicType::MedicAndSickTovri, .isPlanned = true})

void MedicSickSnakeSystem::Awake() {}
void MedicSickSnakeSystem::Update() {}
void MedicSickSnakeSystem::SnakeCantTakeInputFeedbackUpdate() {}
void MedicSickSnakeSystem::HeadTargetUpdate() {}
void MedicSickSnakeSystem::Render() {}
void MedicSickSnakeSystem::LateUpdate() {}

}  // namespace Game
