#include "Game/Scripts/TwoSidedHole/TwoSidedHole.h"

namespace Game {

VES_COMPONENTS(TwoSidedHoleComp)
SYSTEM_PHASES(TwoSidedHoleSystem, Awake, OnEnteringHoleEvent, OnEnteringHoleFinishedEvent, Update)

void TwoSidedHoleSystem::Awake() {}
void TwoSidedHoleSystem::OnEnteringHoleEvent() {}
void TwoSidedHoleSystem::OnEnteringHoleFinishedEvent() {}
void TwoSidedHoleSystem::Update() {}

}  // namespace Game
