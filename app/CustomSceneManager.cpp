/*
 * Starts scene changes and remembers which level is being played. Loading a level or the menu
 * follows one order: refuse while another load runs, record the choice in the shared state, then
 * hand the scene name to SceneLoader. A level is also entered into the player's progress and saved
 * before its scene loads. The queries answer from that state and from the name of the active
 * scene.
 */
#include "app/CustomSceneManager.h"

#include <algorithm>

#include "Game/Scripts/LevelEnd/LevelRestartWithEffect.h"
#include "app/ProgressData.h"
#include "app/SceneLoader.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/Scenes.h"

using namespace Vesko;

namespace Game {

namespace {

struct State {
  int currentLevelNo = 0;
  std::optional<LevelSample> currentLevelSample;
  std::vector<CustomSceneManager::HistoryEntry> history;  // oldest first
};
ProcessState<State> state;

bool mayLoad(std::string_view what) {
  if (!CustomSceneManager::IsSceneLoading()) return true;
  Log::Warning("[CustomSceneManager] {} was asked for while a scene is loading", what);
  return false;
}

}  // namespace

int CustomSceneManager::CurrentLevelNo() {
  return state->currentLevelNo;
}

// The list is searched by scene name and counted from 1: the third scene gives 2 + 1 = 3. One that
// is not in the list is shown as 1.
int CustomSceneManager::ShownLevelNo() {
  if (state->currentLevelNo > 0) return state->currentLevelNo;
  const auto& levels = LevelListSettings::Instance().GetLevels();
  const auto place = std::ranges::find(levels, CurrentLevelSample().sceneName, &LevelEntryRemote::sceneName);
  return place == levels.end() ? 1 : static_cast<int>(place - levels.begin()) + 1;
}

LevelSample& CustomSceneManager::CurrentLevelSample() {
  // Filled once and then kept, as callers get a reference to it. A scene without an entry in the
  // map gets default level data.
  if (!state->currentLevelSample) {  // a level scene opened by hand
    const auto& levels = LevelListSettings::Instance().GetSceneNameToLevelDataMap();
    const auto data = levels.find(Scenes::ActiveName());
    state->currentLevelSample = LevelSample{.levelNo = 1,
                                            .levelNoUsedForSampling = 1,
                                            .extractedData = data == levels.end() ? LevelDataExtracted() : data->second,
                                            .sceneName = std::string(Scenes::ActiveName())};
  }
  return *state->currentLevelSample;
}

SceneType CustomSceneManager::GetCurrentSceneType() {
  return SceneTypeFromSceneName(Scenes::ActiveName());
}

SceneType CustomSceneManager::SceneTypeFromSceneName(std::string_view name) {
  if (name == "pellarin_scene") return SceneType::Pellarin;
  if (name == "Preload") return SceneType::Preload;
  return name == "MainMenu" ? SceneType::MainMenu : SceneType::Level;
}

bool CustomSceneManager::IsSceneLoading() {
  return SceneLoader::IsRunning() || LevelRestartWithEffect::IsRunning();
}

const CustomSceneManager::HistoryEntry* CustomSceneManager::GetPreviousScene() {
  // The newest entry is the scene last asked for, so the one before it is wanted. The pointer aims
  // into the vector and holds until the next load adds an entry.
  return state->history.size() < 2 ? nullptr : &state->history[state->history.size() - 2];
}

void CustomSceneManager::LoadLastUnlockedLevel(bool fromPreload) {
  ProgressData& progress = ProgressData::Get();
  const int realLevelNo = progress.GetRealLastUnlockedLevel();
  LoadLevel(progress.lastUnlockedLevel, realLevelNo, progress.loopLevel, fromPreload);
}

void CustomSceneManager::LoadLevel(int levelNo, int realLevelNo, int loopLevelNo, bool fromPreload) {
  if (!mayLoad("a level")) return;
  const LevelSample sample = LevelListSettings::Instance().GetLevelSample(levelNo, realLevelNo, loopLevelNo);
  if (sample.sceneName.empty()) {
    Log::Error("[CustomSceneManager] This build has no levels.");
    // In the menu the player just stays; from elsewhere, such as Preload, he needs a scene to go
    // to.
    if (GetCurrentSceneType() != SceneType::MainMenu) LoadMainMenu(fromPreload);
    return;
  }
  // Set before the load begins, so that the new scene finds its own level here.
  state->currentLevelNo = levelNo;
  state->currentLevelSample = sample;
  ProgressData::Get().LoadScene(sample.sceneName);
  ProgressData::Save();
  state->history.push_back({SceneType::Level, sample});
  SceneLoader::Load(sample.sceneName, fromPreload);
}

void CustomSceneManager::LoadMainMenu(bool fromPreload) {
  if (!mayLoad("the main menu")) return;
  state->history.push_back({SceneType::MainMenu, std::nullopt});
  SceneLoader::Load("MainMenu", fromPreload);
}

void CustomSceneManager::ReloadScene() {
  // Adds nothing to the history and does not ask mayLoad; level number and sample stay as they
  // are.
  Scenes::Load(Scenes::ActiveName());
}

}  // namespace Game
