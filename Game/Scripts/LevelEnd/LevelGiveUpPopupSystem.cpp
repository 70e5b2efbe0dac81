#include "Game/Scripts/LevelEnd/LevelGiveUpPopupSystem.h"

#include "Game-Meta/Economy/HeartData.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelSteps.h"
#include "Game/Scripts/LevelEnd/LevelEndUISystem.h"
#include "Game/Scripts/LevelEnd/LevelRestartWithEffect.h"
#include "Game/Scripts/Snake/Snake.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(LevelGiveUpPopupComp)

void LevelGiveUpPopupSystem::Update() {
  Q().For([&](Entity popup, const LevelGiveUpPopupComp& comp) {
    if (comp.giveUpButton->clicked && !CustomSceneManager::IsSceneLoading()) leave(popup);
  });
}

void LevelGiveUpPopupSystem::leave(Entity popup) {
  SceneDriver::Running()->Run(LevelSteps::kGivenUp);
  ProgressData::Save();
  if (popup.HasComponent<LevelExitPopupComp>()) {
    const bool retries =
        popup.GetComponent<LevelExitPopupComp>().levelExitAction == LevelExitPopupComp::LevelExitAction::Retry;
    const LevelSample& level = CustomSceneManager::CurrentLevelSample();
    SDK::AnalyticsUtils::LevelFailed(CustomSceneManager::CurrentLevelNo(), level.sceneName,
                                     retries ? "retry_level" : "exit_level", HeartData::Get().currentAmount,
                                     level.isLoopLevel, 0, GetInjection<LevelState>()->initialSnakeCount,
                                     SnakeUtils::GetSnakeCount(world()), false);
    if (retries)
      LevelRestartWithEffect::RestartLevel();
    else
      CustomSceneManager::LoadMainMenu();
  }
  popup.Destroy();
}

}  // namespace Game
