#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/ScissorsHolderSnake/ScissorsHolderSnake.h"

namespace Game {

VES_COMPONENTS(ScissorsHolderSnakeComp, ScissorsComp)
SYSTEM_PHASES(ScissorsSystem, Awake, OnEnteringHoleEvent, Update, Render)
LEVEL_WORDS({.place = kSnake, .word = "scissors", .mechanic = MechanicType::ScissorRope, .isPlanned = true})

void ScissorsSystem::Awake() {}
void ScissorsSystem::OnEnteringHoleEvent() {}
void ScissorsSystem::Update() {}
void ScissorsSystem::Render() {}

}  // namespace Game
