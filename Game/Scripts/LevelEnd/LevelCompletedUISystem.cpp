#include "Game/Scripts/LevelEnd/LevelCompletedUISystem.h"

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/CurrencyData.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "app/Ads.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(LevelCompletedUIComp)

void LevelCompletedUISystem::PreAwake() {
  C().For([](const LevelCompletedUIComp& screen) {
    const EconomySettings& economy = GlobalSettings<EconomySettings>::Instance();
    screen.rewardText->text = std::to_string(economy.completeReward);
    screen.bonusRewardText->text = std::to_string(economy.completeRewardWithBonus);
    screen.continueWithAdButton->SetGameObjectActive(
        CustomSceneManager::CurrentLevelNo() >=
        GlobalSettings<SDK::AdSettings>::Instance().firstLevelToShowRewardedOffer);
  });
}

void LevelCompletedUISystem::Update() {
  if (CustomSceneManager::IsSceneLoading()) return;
  Q().For([this](const LevelCompletedUIComp& screen) {
    if (screen.continueButton->clicked)
      SDK::AdUtils::ShowInter(SDK::InterstitialAdSource::LevelComplete, LoadNextScene);
    else if (screen.continueWithAdButton->clicked)
      watchAdForBonus();
  });
}

void LevelCompletedUISystem::watchAdForBonus() {
  const int levelNo = CustomSceneManager::CurrentLevelNo();
  const int rest = GlobalSettings<EconomySettings>::Instance().completeRewardWithBonus -
                   GetInjection<LevelState>()->earningCoinCount;
  const auto reward = [=](bool watched) {
    if (!watched) return;
    EarnGold(levelNo, rest, "level_complete_rewarded_remaining");
    LoadNextScene();
  };
  SDK::AdUtils::ShowRewarded(world(), levelNo, SDK::RewardedAdCategory::Level, SDK::RewardedAdSource::NormalLevel,
                             "level_complete_popup_rewarded_button", reward);
}

void LevelCompletedUISystem::LoadNextScene() {
  if (!LevelData::Get().ShouldPlayLevel()) return CustomSceneManager::LoadMainMenu();
  // The next level shows them in the counter at once: only the main menu lets coins fly in later.
  GoldCoin::Instance().notAnimatedPart = GoldCoin::Instance().currentlyAnimatedPart = 0;
  CustomSceneManager::LoadLastUnlockedLevel();
}

}  // namespace Game
