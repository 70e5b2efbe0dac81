#include "Game/Scripts/HoleCarrierSnake/HoleCarrierSnake.h"
#include "Game/Scripts/Level/LevelWords.h"

namespace Game {

VES_COMPONENTS(HoleCarrierSnakeComp, HoleCarrierModelComp)
SYSTEM_PHASES(HoleCarrierSnakeSystem, Awake, SnakeMovementStartedThisFrameUpdate, AfterSnakeMovementDone,
              OnEnteringHoleEvent, BeforeSnakeRender, AfterRender)
LEVEL_WORDS({.place = kSnake,
             .word = "carries",
             .value = Value::Colour,
             .mechanic = MechanicType::HoleCarrierTovri,
             .isPlanned = true,
             .takesSnakes = true})

void HoleCarrierSnakeSystem::Awake() {}
void HoleCarrierSnakeSystem::SnakeMovementStartedThisFrameUpdate() {}
void HoleCarrierSnakeSystem::AfterSnakeMovementDone() {}
void HoleCarrierSnakeSystem::OnEnteringHoleEvent() {}
void HoleCarrierSnakeSystem::BeforeSnakeRender() {}
void HoleCarrierSnakeSystem::AfterRender() {}

}  // namespace Game
