/*
 * Fills in what surrounds the board when a level starts, its number and the badge of its
 * difficulty, and then keeps the restart button in step with the level's state. The button is
 * polled each frame rather than called back, and opens a popup instead of restarting at once.
 */
#include "Game/Scripts/GameUI/GameUISystem.h"

#include <fmt/format.h>

#include "Game-Meta/Economy/Heart.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/LevelEnd/LevelEndUISystem.h"
#include "app/CustomSceneManager.h"
#include "engine/Animator.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(GameUIComp, RestartButtonComp)
SYSTEM_PHASES(GameUISystem, Awake, Update)

void GameUISystem::Awake() {
  const LevelDifficulty difficulty = GetInjection<LevelSettings>()->levelDifficulty;
  Q().For([&](const GameUIComp& ui) {
    ui.levelNoText->text = fmt::format("Level {0}", CustomSceneManager::ShownLevelNo());
    // Any other difficulty switches no badge on.
    if (difficulty == LevelDifficulty::Medium) {
      ui.mediumIndicatorGo->SetActive(true);
      ui.mediumIndicatorGo->Get<Animator>()->Play("Base Layer.MediumLevelEffect", 0, 0);
    }
    if (difficulty == LevelDifficulty::Hard) ui.hardIndicatorGo->SetActive(true);
    if (difficulty == LevelDifficulty::VeryHard) ui.veryHardIndicatorGo->SetActive(true);
  });
}

void GameUISystem::Update() {
  const LevelState& level = *GetInjection<LevelState>();
  const bool started = level.levelStarted;
  Q().For([&](const RestartButtonComp& restart) {
    for (const Ref<Button>& button : restart.buttonMono->buttons) button->interactable = started;
    restart.buttonCanvasGroup->alpha = started ? 1 : 0.5f;
    restart.buttonMono->Owner().SetActive(level.state != LevelState::GameState::LevelFailed);  // a purse comes there
    // Once the level is decided a click is dropped, so the exit popup does not come up on top of
    // the outcome.
    if (!started || !restart.buttonMono->clicked || LevelEndDetectionSystem::IsDecided(world())) return;

    // Who would have no life left for another try can only leave.
    const int needed = GlobalSettings<HeartSettings>::Instance().heartRequiredToPlay + 1;
    using Action = LevelExitPopupComp::LevelExitAction;
    // If playing takes 1 heart, 2 are asked for: a player with just 1 is offered the main menu,
    // not a retry.
    LevelEndUISystem::InstantiateLevelExitPopup(
        world(), Heart::Instance().CanPlay(needed) ? Action::Retry : Action::LoadMainMenu);
  });
}

}  // namespace Game
