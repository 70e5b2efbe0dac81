#include "Game/Scripts/BombHolderSnake/BombHolderSnake.h"
#include "Game/Scripts/Level/LevelWords.h"

namespace Game {

VES_COMPONENTS(BombHolderSnakeComp, SnakeBombComp)
SYSTEM_PHASES(SnakeBombSystem, PreAwake, Awake, OnEnteringHoleEvent, Update, Render)
LEVEL_WORDS({.place = kSnake,
             .word = "bomb",
             .value = Value::Seconds,
             .mechanic = MechanicType::BomberTovri,
             .isPlanned = true})

void SnakeBombSystem::PreAwake() {}
void SnakeBombSystem::Awake() {}
void SnakeBombSystem::OnEnteringHoleEvent() {}
void SnakeBombSystem::Update() {}
void SnakeBombSystem::Render() {}

}  // namespace Game
