/*
 * Dresses the play button and the level number for the next level, then turns a click into a popup
 * or a start of that level. Awake reads the progress once and sets texts, looks and animations
 * from it. Update looks again in each frame, as the rare pack look and the click can change while
 * the menu is open. Both go through whatever entities carry the two components, so without such
 * entities they change nothing.
 */
#include "app/menu/MainMenuUISystem.h"

#include "Game-Meta/Collection/CollectionData.h"
#include "Game-Meta/Economy/HeartSystem.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "app/constants/AnimC.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(PlayButtonComp, MainMenuHoleComp)
SYSTEM_PHASES(MainMenuUISystem, Awake, Update)

void MainMenuUISystem::Awake() {
  ProgressData& progress = ProgressData::Get();
  const int realLevelNo = progress.GetRealLastUnlockedLevel();
  const int levelNo = progress.lastUnlockedLevel;
  const LevelDifficulty difficulty =
      LevelListSettings::Instance().GetLevelSample(levelNo, realLevelNo, progress.loopLevel).GetDifficulty();
  Q().For([&](const PlayButtonComp& button) {
    for (const Ref<Text>& text : button.levelNoTexts) text->text = fmt::format("Level {}", levelNo);
    // Of these four difficulties just one matches: Hard leaves playButtonHard active and switches
    // the other three off.
    button.playButtonNormal->SetActive(difficulty == LevelDifficulty::Easy);
    button.playButtonMedium->SetActive(difficulty == LevelDifficulty::Medium);
    button.playButtonHard->SetActive(difficulty == LevelDifficulty::Hard);
    button.playButtonVeryHard->SetActive(difficulty == LevelDifficulty::VeryHard);
    button.animator->Play(AnimC::StateHash::Base_Layer_PlayButtonTransition);
  });
  Q().For([&](const MainMenuHoleComp& hole) {
    hole.levelNoText->text = fmt::format("{}", levelNo);
    hole.animator->Play(AnimC::StateHash::Base_Layer_LevelNumHole);
  });
}

void MainMenuUISystem::Update() {
  // Who wins the hardest ones at the first try gets a pack. A season may begin or end while the menu is shown.
  const bool bringsRarePack = CollectionData::IsRunning() && ProgressData::Get().lastEnteredLevelTryCount == 0;
  Q().For([&](const PlayButtonComp& button) {
    button.playButtonVeryHardWithRarePack->SetActive(bringsRarePack);
    button.playButtonVeryHardDefault->SetActive(!bringsRarePack);
    // This leaves the lambda for this button only; another button would still get its turn.
    if (!button.buttonMono->clicked) return;
    // Hearts are checked before boosters, so that a player who can't afford a try sees the heart
    // shop and isn't asked to choose boosters for it.
    if (!Heart::Instance().CanPlay(GlobalSettings<HeartSettings>::Instance().heartRequiredToPlay)) {
      HeartSystem::InstantiateHeartShopPopup(world());
      return;
    }
    if (BoosterSettings::Get().IsBoosterUnlocked()) {
      Instantiate(world(), *button.playWithBoosterPopupPrefab);
      return;
    }
    // Reached only with enough hearts and with boosters still locked. The two popup branches above
    // return earlier and leave the pause as it is.
    GoldCoin::Instance().SetCurrencySpawnerPause(MainMenuScheduleSystem::MainMenuSchedulerPauseKey, false);
    CustomSceneManager::LoadLastUnlockedLevel();
  });
}

}  // namespace Game
