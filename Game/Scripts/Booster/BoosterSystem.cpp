/*
 * Registers booster components and the phases of four booster systems. The phase methods defined
 * here have empty bodies, so running them changes nothing.
 */
#include "Game/Scripts/Booster/Booster.h"

namespace Game {

VES_COMPONENTS(BoosterButtonComp, BoosterShopPopupComp, TimeBoosterComp, BoosterSpawnAnimationComp)
SYSTEM_PHASES(BoosterButtonSystem, Update)
SYSTEM_PHASES(BoosterShopSystem, Update)
SYSTEM_PHASES(BoosterLevelIntroSystem, AddIntro)
SYSTEM_PHASES(TimeBoosterSystem, Update)

void BoosterButtonSystem::Update() {}
void BoosterShopSystem::Update() {}
void BoosterLevelIntroSystem::AddIntro() {}
void TimeBoosterSystem::Update() {}

}  // namespace Game
