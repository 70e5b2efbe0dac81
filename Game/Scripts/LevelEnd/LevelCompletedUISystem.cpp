#include "Game/Scripts/LevelEnd/LevelCompletedUISystem.h"

#include <fmt/format.h>

#include "Game-Meta/Economy/Currency.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "services/Settings.h"

namespace Game {

void LevelCompletedUISystem::PreAwake() {
  C().For([](const LevelCompletedUIComp& screen) {
    screen.rewardText->text = fmt::format("{}", GlobalSettings<EconomySettings>::Instance().completeReward);
  });
}

void LevelCompletedUISystem::Update() {
  Q().For([](const LevelCompletedUIComp& screen) {
    if (screen.continueButton->clicked && !CustomSceneManager::IsSceneLoading()) LoadNextScene();
  });
}

void LevelCompletedUISystem::LoadNextScene() {
  if (!LevelData::Get().ShouldPlayLevel()) return CustomSceneManager::LoadMainMenu();
  // The next level shows them in the counter at once: only the main menu lets coins fly in later.
  GoldCoin::Instance().notAnimatedPart = GoldCoin::Instance().currentlyAnimatedPart = 0;
  CustomSceneManager::LoadLastUnlockedLevel();
}

}  // namespace Game
