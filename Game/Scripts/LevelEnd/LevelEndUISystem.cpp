#include "Game/Scripts/LevelEnd/LevelEndUISystem.h"

#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/WipeOut/WipeOutPopup.h"
#include "Game/Scripts/Booster/BoosterPopups.h"
#include "Game/Scripts/LevelEnd/LevelCompletedUISystem.h"
#include "Game/Scripts/LevelEnd/LevelFailedPlayOnUISystem.h"
#include "Game/Scripts/LevelEnd/LevelFailedUISystem.h"
#include "Game/Scripts/LevelEnd/LevelGiveUpPopupSystem.h"
#include "Game/Scripts/LevelEnd/PlayOnOffers.h"

namespace Game {

VES_COMPONENTS(LevelExitPopupComp)
SYSTEM_PHASES(LevelEndUISystem, PreAwake, Update)

void LevelEndUISystem::PreAwake() {
  Get<LevelCompletedUISystem>().PreAwake();
  Get<LevelFailedPlayOnUISystem>().PreAwake();
  Get<LevelGiveUpPopupSystem>().PreAwake();
}

void LevelEndUISystem::Update() {
  Get<PlayOnOffersSystem>().Update();
  Get<LevelFailedPlayOnUISystem>().Update();
  Get<WipeOutPopupSystem>().Update();
  Get<LevelGiveUpPopupSystem>().Update();
  Get<RestartWithBoosterPopupSystem>().Update();
  Get<LevelFailedUISystem>().Update();
  Get<LevelCompletedUISystem>().Update();
}

Entity LevelEndUISystem::InstantiateLevelExitPopup(World& world, LevelExitPopupComp::LevelExitAction action) {
  const Entity popup = Instantiate(world, *world.GetInjection<PrefabReferences>()->levelExitPopup);
  auto& exit = popup.GetComponent<LevelExitPopupComp>();
  exit.levelExitAction = action;
  exit.actionButtonText->text = action == LevelExitPopupComp::LevelExitAction::Retry ? "Retry" : "Leave";
  const bool isUnlimited = HeartData::Get().State() == HeartState::Unlimited;
  exit.loseHeartPanel->SetActive(!isUnlimited);
  exit.unlimitedHeartPanel->SetActive(isUnlimited);
  return popup;
}

}  // namespace Game
