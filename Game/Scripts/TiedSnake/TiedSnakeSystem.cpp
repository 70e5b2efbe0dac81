#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/TiedSnake/TiedSnake.h"

namespace Game {

VES_COMPONENTS(TiedSnakeSpoolComp, TiedSnakeChainComp)
SYSTEM_PHASES(TiedSnakeSystem, Awake, PullMovementUpdate, OnEnteringHoleEvent, Update, SpoolUpdate, Render)
SYSTEM_PHASES(TiedSnakeChainSystem, Render)
LEVEL_WORDS({.place = kBoard,
             .word = "spool",
             .value = Value::Snakes,
             .mechanic = MechanicType::TiedTovri,
             .isPlanned = true,
             .isSolid = true})

void TiedSnakeSystem::Awake() {}
void TiedSnakeSystem::PullMovementUpdate() {}
void TiedSnakeSystem::OnEnteringHoleEvent() {}
void TiedSnakeSystem::Update() {}
void TiedSnakeSystem::SpoolUpdate() {}
void TiedSnakeSystem::Render() {}
void TiedSnakeChainSystem::Render() {}

}  // namespace Game
