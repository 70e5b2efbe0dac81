#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/SingleDirectionSnake/SingleDirectionSnake.h"

namespace Game {

VES_COMPONENTS(SingleDirectionSnakeComp)
SYSTEM_PHASES(SingleDirectionSnakeSystem, Awake, OnEnteringHoleEvent, Render)
LEVEL_WORDS({.place = kSnake, .word = "straight", .mechanic = MechanicType::StraightTovri, .isPlanned = true})

void SingleDirectionSnakeSystem::Awake() {}
void SingleDirectionSnakeSystem::OnEnteringHoleEvent() {}
void SingleDirectionSnakeSystem::Render() {}

}  // namespace Game
