#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/MotherSnake/MotherSnake.h"

namespace Game {

VES_COMPONENTS(MotherSnakeComp, BabySnakeNestComp, BabySnakeComp)
SYSTEM_PHASES(BabySnakeSystem, Awake, Update)
SYSTEM_PHASES(MotherSnakeSystem, Awake, Update, Render)
LEVEL_WORDS({.place = kSnake, .word = "mother", .mechanic = MechanicType::MotherTovri, .isPlanned = true},
            {.place = kBoard, .word = "baby", .value = Value::Colour, .isPlanned = true, .isSolid = true})

void BabySnakeSystem::Awake() {}
void BabySnakeSystem::Update() {}
void MotherSnakeSystem::Awake() {}
void MotherSnakeSystem::Update() {}
void MotherSnakeSystem::Render() {}

}  // namespace Game
