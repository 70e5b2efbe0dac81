#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/MaskedSnake/MaskedSnake.h"

namespace Game {

VES_COMPONENTS(MaskedSnakeComp)
SYSTEM_PHASES(MaskedSnakeSystem, Awake, OnEnteringHoleEvent, Update, Render)
LEVEL_WORDS({.place = kSnake, .word = "masked", .mechanic = MechanicType::MaskedTovri, .isPlanned = true})

void MaskedSnakeSystem::Awake() {}
void MaskedSnakeSystem::OnEnteringHoleEvent() {}
void MaskedSnakeSystem::Update() {}
void MaskedSnakeSystem::Render() {}

}  // namespace Game
