#include "app/App.h"

#include <array>
#include <span>

#include "Game-Meta/Economy/Heart.h"
#include "Game/Scripts/Level/LevelScenes.h"
#include "app/CrashReport.h"
#include "app/CustomSceneManager.h"
#include "app/PlayerData.h"
#include "app/Support.h"
#include "app/TimeManager.h"
#include "app/menu/SocialMedia.h"
#include "app/menu/Terrarium.h"
#include "core/input/FingerInput.h"
#include "engine/Engine.h"
#include "engine/FrameLoop.h"
#include "engine/Lifecycle.h"
#include "engine/Preferences.h"
#include "engine/Scenes.h"
#include "services/Clock.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game::App {

namespace {

// Nothing starts by itself: all that is done once stands here, in its order.
using Step = void (*)();
constexpr std::array kAtStart{
    StartEngine,     FingerInput::Start, LevelScenes::Start, SDK::CrashReportUtils::RegisterLog, SDK::Support::Register,
    AdData::Register};
constexpr std::array kBeforeFirstScene{TimeManager::Freeze};
constexpr std::array<Step, 3> kAfterFirstScene{TimeManager::Initialize, SDK::CrashReportUtils::Init,
                                               SocialMedia::Register};

// And all that the game keeps outside its scenes.
constexpr std::array kForget{
    Scenes::EnterLoaded,  // one that is still on its way
    FrameLoop::Reset,
    Lifecycle::DestroyAll,
    SDK::CrashReportUtils::Reset,
    PlayerData::Reset,
    CustomSceneManager::Reset,
    TerrariumSnakeSpawnerSystem::Reset,
    LevelListSettings::Reset,
    TimeProvider::ResetTimeProvider,
    Preferences::Forget,
    ForgetSettings,
    +[] { GoldCoin::Instance() = {}; },
    +[] { Heart::Instance() = {}; },
};

void run(std::span<const Step> steps) {
  for (const Step step : steps) step();
}

}  // namespace

void Start() {
  run(kAtStart);
}

bool Enter(std::string_view scene) {
  run(kBeforeFirstScene);
  if (!Scenes::Load(scene)) return false;
  Scenes::EnterLoaded();
  run(kAfterFirstScene);
  return true;
}

void Reset() {
  run(kForget);
}

}  // namespace Game::App
