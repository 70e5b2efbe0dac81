/*
 * Fills the screen of a won level and handles its two buttons. PreAwake() reads earningCoinCount
 * and promisedWithAd, so both must be set before the screen is instantiated. Continue goes through
 * an interstitial, the other button through a rewarded ad that pays the rest of the promise; both
 * end in leave(), which loads the next scene.
 */
#include "Game/Scripts/LevelEnd/LevelCompletedUISystem.h"

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/SessionEvent/SessionEventData.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "app/Ads.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "app/constants/AnimC.h"
#include "engine/Animator.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(LevelCompletedUIComp)

int CoinsForWin(bool isAdWatched) {
  const EconomySettings& economy = GlobalSettings<EconomySettings>::Instance();
  // A reward of 20 and a prize amount of 2 make 40.
  return (isAdWatched ? economy.completeRewardWithBonus : economy.completeReward) *
         SessionEventData::PrizeAmount(PrizeType::CoinMultiplier, 1);
}

void LevelCompletedUISystem::PreAwake() {
  C().For([this](const LevelCompletedUIComp& screen) {
    const EconomySettings& economy = GlobalSettings<EconomySettings>::Instance();
    const int earned = GetInjection<LevelState>()->earningCoinCount;
    screen.rewardText->text = std::to_string(earned);
    screen.bonusRewardText->text = std::to_string(promisedWithAd);
    screen.oldRewardText->text = std::to_string(economy.completeReward);
    screen.oldBonusRewardText->text = std::to_string(economy.completeRewardWithBonus);
    // Judged by what was earned at the win, so the old amounts stay on show even if the prize has
    // ended since.
    const bool isMultiplied = earned != economy.completeReward;
    for (const Ref<Text>& old : {screen.oldRewardText, screen.oldBonusRewardText}) old->Owner().SetActive(isMultiplied);
    if (isMultiplied)
      for (const Ref<UI::ButtonMono>& button : {screen.continueButton, screen.continueWithAdButton})
        button->Owner().Get<Animator>()->Play(AnimC::StateHash::Base_Layer_ContinueButtonChampTime);
    screen.continueWithAdButton->SetGameObjectActive(
        CustomSceneManager::CurrentLevelNo() >=
        GlobalSettings<SDK::AdSettings>::Instance().firstLevelToShowRewardedOffer);
  });
}

void LevelCompletedUISystem::Update() {
  if (CustomSceneManager::IsSceneLoading()) return;
  Q().For([this](Entity entity, const LevelCompletedUIComp& screen) {
    // If both buttons were clicked in one frame, Continue counts. The callback keeps the entity
    // and not the component, which may be gone when the ad ends.
    if (screen.continueButton->clicked)
      SDK::AdUtils::ShowInter(SDK::InterstitialAdSource::LevelComplete, [entity] { leave(entity); });
    else if (screen.continueWithAdButton->clicked)
      watchAdForBonus(entity);
  });
}

// An ad may end when its level has long been left.
void LevelCompletedUISystem::leave(Entity screen) {
  // The second condition keeps a late callback from loading another scene on top of one that is
  // already on its way.
  if (screen.IsAlive() && !CustomSceneManager::IsSceneLoading()) LoadNextScene();
}

void LevelCompletedUISystem::watchAdForBonus(Entity screen) {
  const int levelNo = CustomSceneManager::CurrentLevelNo();
  // The plain reward was paid at the win, so only the difference is owed: 50 promised and 20
  // earned leave 30. It is worked out before the ad, as is the level number, because the level may
  // have changed when the ad ends.
  const int rest = promisedWithAd - GetInjection<LevelState>()->earningCoinCount;
  const auto reward = [=](bool watched) {
    if (!watched) return;
    // Paid before leave() looks whether the screen is still there, so the coins come even if it is
    // gone.
    EarnGold(levelNo, rest, "level_complete_rewarded_remaining");
    leave(screen);
  };
  SDK::AdUtils::ShowRewarded(world(), levelNo, SDK::RewardedAdCategory::Level, SDK::RewardedAdSource::NormalLevel,
                             "level_complete_popup_rewarded_button", reward);
}

void LevelCompletedUISystem::LoadNextScene() {
  if (!LevelData::Get().ShouldPlayLevel()) return CustomSceneManager::LoadMainMenu();
  // The next level shows them in the counter at once: only the main menu lets coins fly in later.
  GoldCoin::Instance().ForgetFlights();
  CustomSceneManager::LoadLastUnlockedLevel();
}

}  // namespace Game
