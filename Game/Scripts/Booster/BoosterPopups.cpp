/*
 * Drives the popup shown before a level and the one shown after a level was lost or left. Both
 * write the level number in PreAwake, then look at their buttons in Update and have
 * BoosterButtonSystem::TakeChosen take the chosen boosters before the level is loaded or
 * restarted. The first one also starts a coroutine that teaches newly unlocked boosters one after
 * the other, each with its free amount.
 */
#include "Game/Scripts/Booster/BoosterPopups.h"

#include <fmt/format.h>

#include "Game-Meta/AdventurersGift/AdventurersGiftBanner.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/HeartSystem.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/LevelEnd/LevelRestartWithEffect.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "core/Sound.h"
#include "core/tutorial/Lesson.h"
#include "core/ui/Popups.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(PlayWithBoosterPopupComp, BoosterTutorialComp, RestartWithBoosterPopupComp)
SYSTEM_PHASES(PlayWithBoosterPopupSystem, PreAwake, Update)

namespace {

// Comes with some of them for free.
Routine BoosterTutorialR(Entity popup, Entity button, BoosterType type) {
  BoosterData& owned = BoosterData::Get();
  const BoosterSettings& settings = BoosterSettings::Get();
  const int levelNo = LastUnlockedLevel(), amount = settings.GetBoosterSettingsData(type).freeAmount;
  // The gift and the mark that the lesson was shown are saved together, before the wait for a tap.
  // Leaving in the middle of the lesson therefore neither loses the gift nor grants it a second
  // time.
  owned.IncreaseBoosterCount(type, amount);
  owned.SetTutorialShown(type);
  BoosterData::Save();
  SDK::AnalyticsUtils::PreBoosterTransaction(levelNo, NameOf(type), amount, owned.GetBoosterCount(type), "tutorial");

  World& world = popup.world();
  const auto& comp = popup.GetComponent<PlayWithBoosterPopupComp>();
  const Entity words =
      Instantiate(world, type == BoosterType::TimeBooster ? *comp.timeBoosterTutorialPrefab
                                                          : *comp.snakeTailCutterBoosterTutorialPrefab);
  Text& text = *words.GetComponent<BoosterTutorialComp>().tutorialText;
  text.text = settings.WithEffectSize(text.text, type);
  PlaySound(world, "unlock");
  Lesson lesson(world);
  // Waits for a click on the real button, so the tap that ends the lesson also chooses the
  // booster.
  co_await lesson.Point(GetGameObject(button), [button] { return button.HasComponent<UI::ClickedComp>(); });
  words.Destroy();
}

// One after the other, for all that are new.
Routine Tutorials(Entity popup) {
  for (const BoosterType type : {BoosterType::TimeBooster, BoosterType::TailCutterBooster}) {
    Entity button;
    // For a locked booster the button stays empty and the check below skips it, without marking
    // its lesson as shown. It is still due when the popup opens after the unlock.
    popup.world().Q().For([&](Entity entity, const BoosterButtonComp& one) {
      if (one.boosterType == type && one.IsUnlocked()) button = entity;
    });
    if (button.IsAlive() && !BoosterData::Get().IsTutorialShown(type)) co_await BoosterTutorialR(popup, button, type);
  }
  if (AdventurersGiftBannerSystem::IsLessonDue()) co_await AdventurersGiftBannerSystem::ShowLesson(popup.world());
}

}  // namespace

void PlayWithBoosterPopupSystem::PreAwake() {
  C().For([](Entity entity, const PlayWithBoosterPopupComp& popup) {
    popup.levelText->text = fmt::format("Level {0}", LastUnlockedLevel());
    StartCoroutine(entity, Tutorials(entity));
  });
}

void PlayWithBoosterPopupSystem::Update() {
  const Entity top = UI::PopupStack::Topmost(world());
  Q().Include<BoosterTutorialComp>().For([&](Entity words) {  // they stand above all popups
    // The words hide while another popup lies on top, such as the heart shop, and return when this
    // popup is topmost again.
    GetGameObject(words).SetActive(top.HasComponent<PlayWithBoosterPopupComp>());
  });
  Q().For([this](const PlayWithBoosterPopupComp& popup) {
    // Once loading has begun further clicks are ignored, otherwise a second one would take the
    // boosters again.
    if (!popup.playButton->clicked || CustomSceneManager::IsSceneLoading()) return;
    constexpr auto kSource = "player_choose";
    // TakeChosen is done before the first report, so the count is the one after taking: with 2
    // owned, the report says -1 and 1.
    for (const BoosterType type : BoosterButtonSystem::TakeChosen(world(), kSource))
      SDK::AnalyticsUtils::PreBoosterTransaction(LastUnlockedLevel(), NameOf(type), -1,
                                                 BoosterData::Get().GetBoosterCount(type), kSource);
    GoldCoin::Instance().SetCurrencySpawnerPause(MainMenuScheduleSystem::MainMenuSchedulerPauseKey, false);
    CustomSceneManager::LoadLastUnlockedLevel();
  });
}

void RestartWithBoosterPopupSystem::PreAwake() {
  C().For([](const RestartWithBoosterPopupComp& popup) {
    // This is the level that was played, which may lie below the last unlocked one: with 20 levels
    // open it can still say "Level 1".
    popup.levelText->text = fmt::format("Level {0}", CustomSceneManager::ShownLevelNo());
  });
}

void RestartWithBoosterPopupSystem::Update() {
  Q().For([this](const RestartWithBoosterPopupComp& popup) {
    if (CustomSceneManager::IsSceneLoading()) return;
    if (popup.restartButton->clicked) {
      SDK::AnalyticsUtils::GiveUpClicked(CustomSceneManager::CurrentLevelNo(), Heart::Instance().RealValue());
      // Hearts are checked before TakeChosen, so a player without enough of them keeps the
      // boosters and can press restart again later.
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
