/*
 * Keeps the last screen of a lost level current and answers its two buttons. Restarting needs
 * enough lives and otherwise leads to the heart shop, while the home button loads the main menu.
 */
#include "Game/Scripts/LevelEnd/LevelFailedUISystem.h"

#include <fmt/format.h>

#include "Game-Meta/Economy/HeartSystem.h"
#include "Game/Scripts/LevelEnd/LevelRestartWithEffect.h"
#include "app/CustomSceneManager.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(LevelFailedUIComp)

void LevelFailedUISystem::Update() {
  Q().For([this](const LevelFailedUIComp& screen) {
    HeartData& hearts = HeartData::Get();
    screen.levelNoText->text = fmt::format("Level {}", CustomSceneManager::ShownLevelNo());
    // Asked anew on each update, so the panels change over when unlimited lives run out while the
    // screen is open.
    const bool isUnlimited = hearts.State() == HeartState::Unlimited;
    screen.unlimitedHeartPanel->SetActive(isUnlimited);
    screen.loseHeartPanel->SetActive(!isUnlimited);
    screen.unlimitedHeartTimeText->text = TimeFormatter::FormatTimeLeft(hearts.UnlimitedTimeLeft());

    // The texts above stay current, but a second click during loading can start nothing more.
    if (CustomSceneManager::IsSceneLoading()) return;
    if (screen.restartButton->clicked) {
      SDK::AnalyticsUtils::GiveUpClicked(CustomSceneManager::CurrentLevelNo(), hearts.currentAmount);
      // The shop opens without leaving this screen, so restarting can be tried again afterwards.
      if (hearts.CanPlay(GlobalSettings<HeartSettings>::Instance().heartRequiredToPlay))
        LevelRestartWithEffect::RestartLevel();
      else
        HeartSystem::InstantiateHeartShopPopup(world());
    } else if (screen.homeButton->clicked) {
      CustomSceneManager::LoadMainMenu();
    }
  });
}

}  // namespace Game
