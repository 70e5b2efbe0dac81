#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/SkateSnake/SkateSnake.h"

namespace Game {

VES_COMPONENTS(SkatePartComp, SkateTileModelComp, SkateComp, SkateInteractionComp)
SYSTEM_PHASES(SkateSnakeSystem, Awake, UpdateSnakePoints, OnEnteringHoleEvent, Update)
LEVEL_WORDS({.place = kBoard,
             .word = "skate",
             .mechanic = MechanicType::SkateTovri,
             .isPlanned = true,
             .join = LevelWord::Join::Sides})

void SkateSnakeSystem::Awake() {}
void SkateSnakeSystem::UpdateSnakePoints() {}
void SkateSnakeSystem::OnEnteringHoleEvent() {}
void SkateSnakeSystem::Update() {}

}  // namespace Game
