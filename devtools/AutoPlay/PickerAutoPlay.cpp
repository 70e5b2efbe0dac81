/*
 * Plays level after level without a script: it picks snakes until none can be picked, triggers the
 * completion, returns to the main menu and loads the last unlocked level. The endless routine play
 * runs on an object that is kept across scenes, and bringAllHome is its part for one level. A
 * level may vanish during a co_await, so both ask for the scene and its driver again afterwards.
 */
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/LevelEnd/LevelCompletedUISystem.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/PickerTool/PickerTool.h"
#include "Game/Scripts/Tool/ToolData.h"
#include "app/CustomSceneManager.h"
#include "app/SceneDriver.h"
#include "devtools/AutoPlay/AutoPlay.h"
#include "engine/GameObject.h"

namespace Game {

VES_BEHAVIOURS(PickerAutoPlayMono)

namespace {

// False during loading, so that nothing touches a level that is about to go or is not ready yet.
bool isIn(SceneType scene) {
  return !CustomSceneManager::IsSceneLoading() && CustomSceneManager::GetCurrentSceneType() == scene;
}

// The driver of a level may be gone in the next frame.
template <class Component>
bool isThere() {
  SceneDriver* const driver = SceneDriver::Running();
  return driver && !driver->GetWorld().Q().Include<Component>().IsEmpty();
}

Routine bringAllHome() {
  constexpr int kPickers = 100;
  ToolData& tools = ToolData::Get();
  // Emptying the stock first makes it exactly 100 pickers, whatever the player had: 7 - 7 + 100.
  tools.DecreaseToolCount(ToolType::Picker, tools.pickerToolCount);
  tools.IncreaseToolCount(ToolType::Picker, kPickers);
  while (isIn(SceneType::Level)) {
    PickerToolSystem& picker = SceneDriver::Running()->Systems().Get<PickerToolSystem>();
    const auto pickables = picker.FindPickables();
    if (!pickables.empty()) {
      // Without a picker tool in the level nothing can be picked; play then completes the level
      // all the same.
      if (!isThere<PickerToolComp>()) co_return;
      picker.UsePickerOnSnake(pickables.front());
      co_await Frame();
    } else {
      if (!isThere<SnakeMoveToHoleComp>()) co_return;  // nobody can be picked, and nobody will make room
      while (isThere<SnakeMoveToHoleComp>()) co_await Frame();
      co_await WaitSeconds(2);
    }
  }
}

Routine play() {
  // The wait stands in the loop's step, so each continue passes through it as well. Without it,
  // waiting for a scene would spin and freeze the game.
  for (;; co_await Frame()) {
    if (isIn(SceneType::MainMenu)) CustomSceneManager::LoadLastUnlockedLevel();
    if (!isIn(SceneType::Level)) continue;
    co_await bringAllHome();
    while (isThere<SnakeMoveToHoleComp>()) co_await Frame();
    if (!isIn(SceneType::Level)) continue;
    SceneDriver::Running()->Systems().Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
    while (isIn(SceneType::Level) && !isThere<LevelCompletedUIComp>()) co_await Frame();
    if (isIn(SceneType::Level)) CustomSceneManager::LoadMainMenu();
  }
}

}  // namespace

void PickerAutoPlayMono::StartAutoPlay() {
  if (FindBehaviour<PickerAutoPlayMono>()) return;
  GameObject& player = GameObject::Create("PickerAutoPlayMono");
  player.KeepAcrossScenes();
  player.Add<PickerAutoPlayMono>();
}

void PickerAutoPlayMono::EndAutoPlay() {
  if (auto* const player = FindBehaviour<PickerAutoPlayMono>()) player->Owner().Destroy();
}

void PickerAutoPlayMono::Start() {
  StartRoutine(play());
}

}  // namespace Game
