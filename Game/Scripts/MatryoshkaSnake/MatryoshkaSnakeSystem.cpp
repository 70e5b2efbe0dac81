#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/MatryoshkaSnake/MatryoshkaSnake.h"

namespace Game {

VES_COMPONENTS(MatryoshkaSnakeComp)
SYSTEM_PHASES(MatryoshkaSnakeSystem, Awake, OnEnteringHoleEvent, Update, FallDownEffectUpdate)
LEVEL_WORDS({.place = kSnake,
             .word = "matryoshka",
             .value = Value::Colours,
             .mechanic = MechanicType::MatryoshkaTovri,
             .isPlanned = true,
             .holdsSnakes = true,
             .notWith = {"stacked", "rope"}})

void MatryoshkaSnakeSystem::Awake() {}
void MatryoshkaSnakeSystem::OnEnteringHoleEvent() {}
void MatryoshkaSnakeSystem::Update() {}
void MatryoshkaSnakeSystem::FallDownEffectUpdate() {}

}  // namespace Game
