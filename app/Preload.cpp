/*
 * Runs the start of the game over several frames. Awake sets up the frame rate and input and may
 * put up the notice of an incomplete build; Start launches a routine that waits for that notice to
 * go, loads services and remote settings, brings the saved progress in line with the level lists,
 * and opens a level or the main menu. RealignProgress works by leaving marks in shared records: a
 * lock in ProgressData and an override in LevelListSettings.
 */
#include "app/Preload.h"

#include <algorithm>

#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "app/RemoteConfigLoader.h"
#include "devtools/Panel/DevPanel.h"
#include "devtools/Replay/FrameRecorder.h"
#include "engine/GameObject.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "engine/System.h"
#include "engine/Templates.h"
#include "engine/Time.h"
#include "engine/graphics/MeshRenderer.h"
#include "services/Ads.h"
#include "services/BuildSettings.h"

using namespace Vesko;

namespace Game {

VES_BEHAVIOURS(PreloadMono, FastBuildPopupMono)

namespace {

// Nobody reads the player's document before the remote settings are in place: a new player gets coins and lives by
// them.
Routine start() {
  while (FindBehaviour<FastBuildPopupMono>()) co_await Frame();
  ServiceProvider::LoadServices();
  RemoteConfigLoader::Load();
  // Needs the lists that Load has just rebuilt, and has to run before a scene is chosen, as it may
  // change which level comes next.
  RealignProgress();
  const bool isDeveloper = DevUIMono::LogInDevelopers();
  if (isDeveloper) CopyInitialPlayerData();
  co_await WaitSeconds(1);
  if (AdService* ads = AdService::Instance()) ads->ShowBanner();
  Replay::FrameRecorder::EnableRuntimeRecording(isDeveloper);
  if (LevelData::Get().ShouldPlayLevel())
    CustomSceneManager::LoadLastUnlockedLevel(true);
  else
    CustomSceneManager::LoadMainMenu(true);
}

// These chips are too slow for smoothed edges.
bool hasPowerVR() {
  std::string graphics = System::DeviceInfo().graphics;
  // The letter is taken as unsigned char because std::tolower is undefined for negative values,
  // which a plain char may hold.
  std::ranges::transform(graphics, graphics.begin(), [](unsigned char letter) { return std::tolower(letter); });
  return graphics.find("powervr") != graphics.npos;
}

}  // namespace

void PreloadMono::Awake() {
  Time::SetTargetFrameRate(60);
  Input::SetMultiTouch(false);
  if (hasPowerVR()) RenderSettings::Current().multisampling = 1;
  if (static_cast<int>(Scenes::Names().size()) < SDK::BuildSettings::Get().sceneCountOfCompleteBuild) {
    Clone(GetTemplate("FastBuildPopup"));
    Clone(GetTemplate("FastBuildNotifyCanvas")).KeepAcrossScenes();
  }
}

void PreloadMono::Start() {
  StartRoutine(start());
}

void FastBuildPopupMono::Update() {
  constexpr int kHits = 10;
  if (std::ranges::count(Input::Touches(), TouchPhase::Began, &Touch::phase) > 0) {
    // The pause is measured from the latest tap. When it runs out, the count falls back to 0, so
    // slow taps never add up to ten.
    timer.Restart();
    if (++hitCount == kHits) Owner().Destroy();
  }
  if (timer.Update(Time::Delta())) hitCount = 0;
}

void RealignProgress() {
  ProgressData& progress = ProgressData::Get();
  LevelListSettings& lists = LevelListSettings::Instance();
  // Comes first, as it may raise realLastUnlockedLevel, which is read next.
  progress.UpdateLastPlayedUniqLevelIfOutdated(lists.GetLevels());

  // The call also lifts loopLevel to at least 1, so it must stay ahead of the line that passes
  // loopLevel on.
  const int realLevelNo = progress.GetRealLastUnlockedLevel();
  const LevelSample next = lists.GetLevelSample(progress.lastUnlockedLevel, realLevelNo, progress.loopLevel);
  const std::string& lastPlayed = progress.lastPlayedSceneName;
  // Empty means that no level was left unfinished; an equal name means that the lists still lead
  // to the same scene.
  if (lastPlayed.empty() || lastPlayed == next.sceneName) return;

  const bool isLoopLevel = progress.isLastPlayedLoopLevel;
  const auto& list = isLoopLevel ? lists.GetLoopLevels() : lists.GetLevels();
  const auto entry = std::ranges::find(list, lastPlayed, &LevelEntryRemote::sceneName);
  // The scene has left its list, so nothing is forced and the player gets what the lists now say.
  if (entry == list.end()) return;
  Log::Info("[PreloadMono] Last played level has changed, forced to play last saved scene {} is {}", lastPlayed,
            isLoopLevel ? "loop level, found in loop level list" : "uniq level");
  progress.lockProgressionOnce = true;
  // The override is tied to the shown number, so it no longer applies once a win has moved that
  // number on.
  lists.levelEntryOverride = LevelEntryOverride{progress.lastUnlockedLevel, *entry, isLoopLevel};
}

}  // namespace Game
