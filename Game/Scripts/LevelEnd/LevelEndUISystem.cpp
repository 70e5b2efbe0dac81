/*
 * Sets up and updates the popups and screens that end a level, each by its own system but all
 * called from here in one sequence. It also creates the popup that asks before a level is left,
 * and keeps the cost shown on it current.
 */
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

namespace {

// Unlimited lives may end while the player thinks about it.
void showCost(const LevelExitPopupComp& exit) {
  const bool isUnlimited = HeartData::Get().State() == HeartState::Unlimited;
  exit.loseHeartPanel->SetActive(!isUnlimited);
  exit.unlimitedHeartPanel->SetActive(isUnlimited);
}

}  // namespace

void LevelEndUISystem::PreAwake() {
  // LevelFailedUISystem takes no part here, because it fills its screen anew on each update.
  Get<LevelCompletedUISystem>().PreAwake();
  Get<LevelFailedPlayOnUISystem>().PreAwake();
  Get<LevelGiveUpPopupSystem>().PreAwake();
  Get<RestartWithBoosterPopupSystem>().PreAwake();
}

void LevelEndUISystem::Update() {
  Q().For([](const LevelExitPopupComp& exit) { showCost(exit); });
  Get<PlayOnOffersSystem>().Update();
  // Going on is handled before giving up, so that order also holds when both are asked for in one
  // frame.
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
  // The action stays on the popup, because LevelGiveUpPopupSystem reads it only after the last
  // page has been confirmed.
  exit.levelExitAction = action;
  exit.actionButtonText->text = action == LevelExitPopupComp::LevelExitAction::Retry ? "Retry" : "Leave";
  showCost(exit);
  return popup;
}

}  // namespace Game
