#include "Game/Scripts/BonusTimeSnake/BonusTimeSnake.h"
#include "Game/Scripts/Level/LevelWords.h"

namespace Game {

VES_COMPONENTS(BonusTimeSnakeComp, BonusTimerModelComp)
SYSTEM_PHASES(BonusTimeSnakeSystem, Awake, OnEnteringHoleEvent, Update, Render)
LEVEL_WORDS(
    {.place = kSnake, .word = "bonus", .value = Value::Seconds, .mechanic = MechanicType::TimeBonus, .isPlanned = true})

void BonusTimeSnakeSystem::Awake() {}
void BonusTimeSnakeSystem::OnEnteringHoleEvent() {}
void BonusTimeSnakeSystem::Update() {}
void BonusTimeSnakeSystem::Render() {}

}  // namespace Game
