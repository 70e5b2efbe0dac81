/*
 * Leads the player through the pages of a give-up popup and then carries out what they announced.
 * The first page is the base content, followed by one for each loss at stake when the popup was
 * set up. Confirming the last page starts a coroutine that runs the losses in order, then the
 * steps for a given-up level, and saves. What comes next depends on whether the popup belongs to a
 * lost level or to leaving a running one.
 */
#include "Game/Scripts/LevelEnd/LevelGiveUpPopupSystem.h"

#include <fmt/format.h>

#include <stdexcept>

#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/Events/EventsInReports.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/LevelEnd/LevelEndUISystem.h"
#include "Game/Scripts/LevelEnd/LevelFailedPlayOnUISystem.h"
#include "Game/Scripts/LevelEnd/LevelRestartWithEffect.h"
#include "Game/Scripts/Snake/Snake.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "core/Coroutines.h"
#include "core/ExecuteInPause.h"
#include "engine/Log.h"
#include "engine/ui/Events.h"
#include "services/Ads.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(LevelGiveUpPopupComp)

GameObject& LevelGiveUpPopupComp::Page(std::size_t index) const {
  // Page 0 is the base content, so page 1 belongs to losses[0]. The index must not exceed the
  // number of losses.
  if (index == 0) return *baseContentGO;
  const std::string_view name = losses[index - 1]->content;
  if (GameObject* page = lossPages->FindChild(name)) return *page;
  throw std::logic_error(fmt::format("The template LossPages has no page '{}'.", name));
}

void LevelGiveUpPopupSystem::PreAwake() {
  C().For([this](LevelGiveUpPopupComp& popup) {
    // The popup keeps pointers to these entries, so they must outlive it and the coroutine that
    // runs the losses.
    for (const LossPage& page : lossPages)
      if (page.isAtStake()) popup.losses.push_back(&page);
  });
}

void LevelGiveUpPopupSystem::Update() {
  Q().For([&](Entity popup, LevelGiveUpPopupComp& comp) {
    if (comp.giveUpButton->clicked && !comp.IsGivenUp() && !CustomSceneManager::IsSceneLoading()) turnPage(popup, comp);
  });
}

void LevelGiveUpPopupSystem::turnPage(Entity popup, LevelGiveUpPopupComp& comp) {
  // With three losses, the first three clicks show pages 1 to 3, and the fourth moves past the
  // last one and gives up.
  const std::size_t last = comp.currentActiveIndex++;
  if (!comp.IsGivenUp()) {
    comp.Page(last).SetActive(false);
    comp.Page(comp.currentActiveIndex).SetActive(true);
    // The same button confirms the next page, so a double tap would skip it unread.
    UiEvents::IgnoreHastyTaps();
    return;
  }
  // The coroutine takes its own copy of the list, as it runs on over several frames.
  Get<CoroutineSystem>().StartCoroutine(giveUp(popup, comp.losses)).AddComponent<ExecuteInPauseComp>();
  if (AdService* ads = AdService::Instance()) ads->HideBanner();
}

Routine LevelGiveUpPopupSystem::giveUp(Entity popup, std::vector<const LossPage*> losses) {
  // Taken before the losses run, since these may change the events that the report tells of.
  const EventsInReports beforeLosses = EventsInReports::Now();
  // Each loss is awaited before the next begins, and the try lies inside the loop so that a
  // failing one does not stop those after it.
  for (const LossPage* loss : losses) try {
      co_await loss->lose(world());
    } catch (const std::exception& error) {
      Log::Exception(error, loss->content);  // or the popup would stay for ever
    }
  SceneDriver::Running()->Run(LevelSteps::kGivenUp);
  // Comes after the losses and the steps, so that what they changed is saved too.
  ProgressData::Save();
  if (popup.HasComponent<LevelFailedPlayOnPopupComp>()) {
    const PrefabReferences& prefabs = *GetInjection<PrefabReferences>();
    Instantiate(world(),
                BoosterSettings::Get().IsBoosterUnlocked() ? *prefabs.restartWithBoosterPopup : *prefabs.levelFailed);
  }
  if (popup.HasComponent<LevelExitPopupComp>()) leave(popup, beforeLosses);
  // Last, because the checks above and leave() still read components of the popup.
  popup.Destroy();
}

void LevelGiveUpPopupSystem::leave(Entity exitPopup, const EventsInReports& beforeLosses) {
  const bool retries =
      exitPopup.GetComponent<LevelExitPopupComp>().levelExitAction == LevelExitPopupComp::LevelExitAction::Retry;
  const LevelSample& level = CustomSceneManager::CurrentLevelSample();
  SDK::AnalyticsUtils::LevelFailed(
      CustomSceneManager::CurrentLevelNo(), level.sceneName, retries ? "retry_level" : "exit_level",
      HeartData::Get().currentAmount, level.isLoopLevel, beforeLosses.adventurersGiftStep,
      GetInjection<LevelState>()->initialSnakeCount, SnakeUtils::GetSnakeCount(world()), beforeLosses.isWipeOutActive);
  // Without boosters a retry starts at once; with them, the popup for choosing one comes first.
  if (!retries)
    CustomSceneManager::LoadMainMenu();
  else if (BoosterSettings::Get().IsBoosterUnlocked())
    Instantiate(world(), *GetInjection<PrefabReferences>()->restartWithBoosterPopup);
  else
    LevelRestartWithEffect::RestartLevel();
}

}  // namespace Game
