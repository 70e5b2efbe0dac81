/*
 * Drives a level through the engine's callbacks. Awake injects the shared objects and runs the
 * set-up lists, Update runs the calls of each frame and then tweens and coroutines, and LateUpdate
 * binds new objects, runs the closing calls and clears the events of the frame. A pause leaves out
 * the gameplay list and narrows tweens and coroutines to the entities marked for it.
 */
#include "Game/Scripts/Level/LevelController.h"

#include "Game-Meta/Quests/LevelHistory.h"
#include "Game/Scripts/GameCamera/GameCameraSystem.h"
#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/LevelCalls.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/RopeCarrierSnake/RopeCarrierSnake.h"
#include "app/CrashReport.h"
#include "app/CustomSceneManager.h"
#include "core/Coroutines.h"
#include "core/ExecuteInPause.h"
#include "core/input/FingerInput.h"
#include "core/tween/EntityTween.h"
#include "devtools/Cheats/CheatManager.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "services/Ads.h"

namespace Game {

const std::vector<Call> kBinding = {STEP(BindNewObjects)};
const std::vector<Call> kWhatWasBegun = {CALL(TweenSystem, Update), CALL(CoroutineSystem, Update)};

VES_BEHAVIOURS(LevelController)

namespace {

// Makes one query for each type in the list, so an entity needs just one of them to be found.
template <class... Ts>
void removeFromAll(World& world) {
  (world.Q().Include<Ts>().template RemoveComponentAll<Ts>(), ...);
}

}  // namespace

void LevelController::Awake() {
  if (AdService* ads = AdService::Instance()) ads->ShowBanner();
  SDK::CrashReportUtils::UpdateCrashReportKeys();
  SDK::CrashReportUtils::LevelStarted();
  FingerInput::ClearFakeData();
  QuestLevelSummary::Get().StartNewLevelData();
  pauseMask.Include<ExecuteInPauseComp>();
  world.Inject(level);
  Run(LevelCalls::kBeforeBinding);

  Log::Info("[LevelController] Number Of Entities: {0}", CountNewGameObjects());
  Log::Info("[LevelController] Level Started: Level No: {0}, Scene: {1}", CustomSceneManager::CurrentLevelNo(),
            Scenes::ActiveName());
  Log::Info("{}", SDK::CrashReportUtils::PlayerWithoutPurchases());
  Run(kBinding);
  CheatManager::Add(*this, false);

  // The level's own settings come first and the overrides on top, before set-up runs with them.
  settings = Extract(level).levelSettings;
  CustomSceneManager::CurrentLevelSample().OverrideLevelSettings(settings);
  world.Inject(state);
  world.Inject(*prefabReferences);
  world.Inject(events);
  world.Inject(settings);
  if (prefabReferences->gameUI) Instantiate(world, *prefabReferences->gameUI);
  Run(LevelCalls::kSetUp);
  Run(LevelCalls::kIntros);
  // Comes after set-up and intros, so those who joined the signal there hear it.
  events.onLevelStarted(false);
}

void LevelController::Start() {
  sm.Get<GameCameraSystem>().Start();
}

void LevelController::Update() {
  // The physics steps counted since the last LateUpdate, which sets the count back to zero.
  state.nFixedUpdateCall = fixedUpdateCount;
  Run(LevelCalls::kAlways);
  // Read once, after kAlways, so that the gameplay list and the mask below agree even if a
  // gameplay call pauses the level.
  const bool paused = state.paused;
  if (paused)
    SpreadExecuteInPause(world);
  else
    Run(LevelCalls::kGameplay);

  // Without a pause the mask is empty and has to be set so again, or tweens and coroutines would
  // stay narrowed after it.
  const auto goesOn = paused ? std::optional(pauseMask) : std::nullopt;
  sm.Get<TweenSystem>().componentMaskThatEffectsAllQueries = goesOn;
  sm.Get<CoroutineSystem>().componentMaskThatEffectsAllQueries = goesOn;
  Run(kWhatWasBegun);
}

// The system may end a game that nobody looks at.
void LevelController::OnFocus(bool gained) {
  if (!gained) sm.Get<LevelEndDetectionSystem>().WinIfNothingIsLeftToDo();
}

void LevelController::LateUpdate() {
  Run(kBinding);  // what was switched on in this frame
  fixedUpdateCount = 0;
  Run(LevelCalls::kAfterFrame);
  // Written in each frame once play has begun, so the summary is up to date whenever the level
  // ends.
  if (state.levelStarted)
    QuestLevelSummary::Get().GetCurrentLevelData().passedLevelTimeInSec = state.levelTimer.TimePassed();
  // These live for one frame. Removed any earlier, they would be missed by calls that come later
  // in the frame.
  removeFromAll<SnakeCantTakeInputEventComp, SnakeCouldNotEnterHoleEventComp, SnakeMovementStartedThisFrameComp,
                SnakeMovedOnGridThisFrameComp, RopeMovedOnGridThisFrameComp>(world);
}

}  // namespace Game
