#include "Game/Scripts/Booster/BoosterPopups.h"

#include <fmt/format.h>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/HeartSystem.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/LevelEnd/LevelRestartWithEffect.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(PlayWithBoosterPopupComp, RestartWithBoosterPopupComp)
SYSTEM_PHASES(PlayWithBoosterPopupSystem, PreAwake, Update)

void PlayWithBoosterPopupSystem::PreAwake() {
  C().For([](const PlayWithBoosterPopupComp& popup) {
    popup.levelText->text = fmt::format("Level {0}", ProgressData::Get().lastUnlockedLevel);
  });
}

void PlayWithBoosterPopupSystem::Update() {
  Q().For([this](const PlayWithBoosterPopupComp& popup) {
    if (!popup.playButton->clicked || CustomSceneManager::IsSceneLoading()) return;
    constexpr auto kSource = "player_choose";
    for (const BoosterType type : BoosterButtonSystem::TakeChosen(world(), kSource))
      SDK::AnalyticsUtils::PreBoosterTransaction(ProgressData::Get().lastUnlockedLevel, NameOf(type), -1,
                                                 BoosterData::Get().GetBoosterCount(type), kSource);
    GoldCoin::Instance().SetCurrencySpawnerPause(MainMenuScheduleSystem::MainMenuSchedulerPauseKey, false);
    CustomSceneManager::LoadLastUnlockedLevel();
  });
}

void RestartWithBoosterPopupSystem::Update() {
  Q().For([this](const RestartWithBoosterPopupComp& popup) {
    const int levelNo = CustomSceneManager::CurrentLevelNo();
    popup.levelText->text = fmt::format("Level {0}", levelNo);
    if (CustomSceneManager::IsSceneLoading()) return;
    if (popup.restartButton->clicked) {
      SDK::AnalyticsUtils::GiveUpClicked(levelNo, Heart::Instance().RealValue());
      if (!Heart::Instance().CanPlay(GlobalSettings<HeartSettings>::Instance().heartRequiredToPlay)) {
        HeartSystem::InstantiateHeartShopPopup(world());
        return;
      }
      BoosterButtonSystem::TakeChosen(world(), "player");
      LevelRestartWithEffect::RestartLevel();
    } else if (popup.homeButton->clicked) {
      CustomSceneManager::LoadMainMenu();
    }
  });
}

}  // namespace Game
