/*
 * Runs the life of a game in the process as fixed lists of steps. Start comes once, then Enter for
 * a game, and Reset before the next Enter. A step's place in its list is the time at which it
 * runs, so a new one has to be put after whatever it needs.
 */
#include "app/App.h"

#include <array>
#include <span>

#include "Game/Scripts/Level/LevelScenes.h"
#include "app/CrashReport.h"
#include "app/PlayerStorage.h"
#include "app/Preload.h"
#include "app/Support.h"
#include "app/TimeManager.h"
#include "app/menu/SocialMedia.h"
#include "core/input/FingerInput.h"
#include "devtools/Log/Logger.h"
#include "devtools/Panel/DevPanel.h"
#include "devtools/Replay/FrameRecorder.h"
#include "devtools/Replay/ReplayPlayer.h"
#include "ecs/Component.h"
#include "engine/Engine.h"
#include "engine/FrameLoop.h"
#include "engine/Lifecycle.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "engine/Scenes.h"

using namespace Vesko;

namespace Game::App {

namespace {

void countComponents() {
  // The ids are given out before the count is read and before StartEngine, the next step, runs.
  Ecs::AssignComponentIds();
  Log::Info("Number of Components:{}", Ecs::ComponentCount());
}

// Nothing starts by itself: all that is done once stands here, in its order.
using Step = void (*)();
constexpr std::array kAtStart{Logger::StartInit,
                              countComponents,
                              StartEngine,
                              FingerInput::Start,
                              LevelScenes::Start,
                              Replay::FrameRecorder::Start,
                              Replay::ReplayPlayer::Start,
                              SDK::CrashReportUtils::RegisterLog,
                              SDK::Support::Register,
                              AdData::Register};
constexpr std::array kBeforeFirstScene{TimeManager::Freeze};
// The size is written out: raise it with each new step. One that is too large would leave null
// pointers at the end, which `run` would call.
constexpr std::array<Step, 4> kAfterFirstScene{TimeManager::Initialize, SDK::CrashReportUtils::Init,
                                               SocialMedia::Register, DevUIMono::Register};

void run(std::span<const Step> steps) {
  for (const Step step : steps) step();
}

}  // namespace

void Start() {
  run(kAtStart);
}

bool Enter(std::string_view scene) {
  Replay::ReplayPlayer::OnLoad();
  Replay::FrameRecorder::OnLoad(scene);  // before anything is stored
  run(kBeforeFirstScene);
  if (scene != kFirstScene) DevUIMono::LogInDevelopers();  // else that one asks who plays
  // With a faulty scene the steps of kAfterFirstScene do not run.
  if (!Scenes::Load(scene)) return false;
  Scenes::EnterLoaded();
  run(kAfterFirstScene);
  return true;
}

// A scene still loading is entered first, so that its objects are destroyed with the others. The
// state of the process is renewed last, when no object is left that could still use it.
void Reset() {
  Scenes::EnterLoaded();  // one that is still on its way
  FrameLoop::Reset();
  Lifecycle::DestroyAll();
  PlayerStorage::Finish();  // the folder of a replay goes now
  Renewable::RenewAll();
}

}  // namespace Game::App
