/*
 * Plays the intros of a level in turn behind an input blocker, among them the banner of a hard
 * level. HardLevelIntroSystem hands over its routine in the AddIntro phase, which has to come
 * before playIntros looks at the list.
 */
#include "Game/Scripts/LevelIntro/LevelIntroSystem.h"

#include "Game/Scripts/LevelEnd/InputBlocker.h"
#include "Game/Scripts/Tool/ToolTutorial.h"
#include "app/CustomSceneManager.h"
#include "core/Coroutines.h"
#include "core/ExecuteInPause.h"

namespace Game {

VES_COMPONENTS(HardLevelIntroComp)
SYSTEM_PHASES(HardLevelIntroSystem, AddIntro)
SYSTEM_PHASES(LevelIntroSystem, StartIntro)

void LevelIntroSystem::StartIntro() {
  Get<CoroutineSystem>().StartCoroutine(playIntros()).AddComponent<ExecuteInPauseComp>();
}

Routine LevelIntroSystem::playIntros() {
  while (CustomSceneManager::IsSceneLoading() || !Q().Include<GifTutorialCanvasComp>().IsEmpty()) co_await Frame();
  if (introCoroutineList.empty()) co_return;
  const Entity blocker = InputBlockerUIUtils::CreateInputBlocker(world());
  // The emptied routines stay in the list until the last one has ended, so IsIntroRunning holds
  // for the whole time.
  for (std::size_t i = 0; i < introCoroutineList.size(); ++i) co_await std::move(introCoroutineList[i]);
  introCoroutineList.clear();
  blocker.Destroy();
}

void HardLevelIntroSystem::AddIntro() {
  if (GetInjection<LevelSettings>()->levelDifficulty > LevelDifficulty::Medium)
    Get<LevelIntroSystem>().AddIntro(showBanner());
}

Routine HardLevelIntroSystem::showBanner() {
  const Entity banner = Instantiate(world(), *GetInjection<PrefabReferences>()->hardLevelIntroEntityPrefab);
  const auto& comp = banner.GetComponent<HardLevelIntroComp>();
  const bool isVeryHard = GetInjection<LevelSettings>()->levelDifficulty == LevelDifficulty::VeryHard;
  comp.difficultyText->text = isVeryHard ? "VERY HARD" : "HARD";
  // Tested in each round, so the loop also ends if the animator is gone before its state is over.
  const Ref<Animator> animator = comp.animator;
  while (animator && animator->NormalizedTime() < 0.99f) co_await Frame();
  banner.Destroy();
}

}  // namespace Game
