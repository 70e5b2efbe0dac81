#include "Game/Scripts/Level/LevelController.h"

#include "Game-Meta/Economy/CurrencySystem.h"
#include "Game-Meta/Economy/HeartSystem.h"
#include "Game/Scripts/FrozenHole/FrozenHole.h"
#include "Game/Scripts/GameCamera/GameCameraSystem.h"
#include "Game/Scripts/GameInput/GameInputSystem.h"
#include "Game/Scripts/GameUI/GameUISystem.h"
#include "Game/Scripts/GridCellModel/GridCellModel.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/HoleSpawner/HoleSpawner.h"
#include "Game/Scripts/Level/PauseSystem.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/LevelEnd/LevelEndUISystem.h"
#include "Game/Scripts/LevelIntro/LevelIntroSystem.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "Game/Scripts/LoopLevel/LevelMirrorAndShuffleSystem.h"
#include "Game/Scripts/RestrictedCell/RestrictedCell.h"
#include "Game/Scripts/Settings/SettingsSystem.h"
#include "Game/Scripts/Snake/SnakeSystem.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "Game/Scripts/SnakeMovement/SnakeMovementBasicEffectSystem.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/SteeringMovement/SteeringMovement.h"
#include "Game/Scripts/TutorialSnake/TutorialSnakeSystem.h"
#include "app/CrashReport.h"
#include "app/CustomSceneManager.h"
#include "app/PlayerData.h"
#include "app/menu/Terrarium.h"
#include "core/Coroutines.h"
#include "core/Destroy.h"
#include "core/ExecuteInPause.h"
#include "core/Sound.h"
#include "core/input/FingerInput.h"
#include "core/tween/EntityTween.h"
#include "core/ui/UISystem.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "services/Ads.h"

namespace Game {

using UI::UISystem;

namespace {

// Before the scene's objects become entities: what builds them, and what wants to know of each new entity.
constexpr Call kBeforeBinding[] = {
    CALL(LevelMirrorAndShuffleSystem, MirrorLogic),
    CALL(SettingsSystem, PreAwake),
    CALL(CurrencySystem, PreAwake),
    CALL(HeartSystem, PreAwake),
    CALL(LevelEndUISystem, PreAwake),
    CALL(LevelTimerSystem, PreAwake),
};

constexpr Call kSetUp[] = {
    CALL(SettingsSystem, Awake),
    CALL(GameUISystem, Awake),
    CALL(LevelTimerSystem, Awake),
    CALL(PauseSystem, Awake),
    CALL(RestrictedCellSystem, Awake),
    CALL(GridCellModelSystem, Awake),
    CALL(SnakeWalkerMovementSystem, Awake),
    CALL(SnakeSystem, Awake),
    // the kinds of snakes, which read their parts
    CALL(SnakeAnimationSystem, Awake),
    CALL(TutorialSnakeSystem, Awake),
    CALL(SnakeSystem, DestroyEditorSnakeParts),
    CALL(HoleSpawnerSystem, Awake),
    CALL(HoleSystem, Awake),
    CALL(FrozenHoleSystem, Awake),
    CALL(SteeringMovementSystem, AfterAwake),
    CALL(TerrariumSnakeSpawnerSystem, SaveInGameSnakeTypes),
};

constexpr Call kIntros[] = {
    CALL(HardLevelIntroSystem, AddIntro),
    CALL(LevelIntroSystem, StartIntro),
};

constexpr Call kAlways[] = {
    CALL(LevelTimerSystem, Update),
    CALL(UISystem, Update),
    CALL(SettingsSystem, Update),
    CALL(GameUISystem, Update),
    CALL(HeartSystem, Update),
    CALL(LevelEndUISystem, Update),
    CALL(CurrencySystem, Update),
    // last: a popup of this frame pauses the next one
    CALL(PauseSystem, Update),
};

// Not while the level is paused.
constexpr Call kGameplay[] = {
    CALL(TutorialSnakeSystem, Update),
    CALL(GameInputSystem, Update),
    CALL(SnakeWalkerMovementSystem, Update),
    CALL(SnakeSystem, AfterSnakeMovementUpdate),
    CALL(SteeringMovementSystem, Update),
    CALL(SingleEntryHoleSystem, Update),
    CALL(HoleSpawnerSystem, Update),
    CALL(SnakeEnterHoleDetectionSystem, Update),
    // who reacts to the snakes that it found entering
    CALL(SnakeSystem, OnEnteringHoleEvent),
    CALL(SnakeHoleMovementSystem, Update),
    CALL(SnakeMovementBasicEffectSystem, Update),
    CALL(FrozenHoleSystem, Update),
    CALL(GridCellModelSystem, Update),
    CALL(SnakeScaleTweenSystem, Update),
    CALL(HoleSystem, Update),
    CALL(SnakeSystem, BeforeSnakeRender),
    // kinds that change the line of points
    CALL(SnakeModelSystem, Render),
    CALL(SnakeAnimationSystem, SetHeadDefaultTargetPositions),
    CALL(SnakeAnimationSystem, Update),
    // what kinds wear lies on the placed models
    CALL(LevelEndDetectionSystem, Update),
};

constexpr Call kAfterFrame[] = {
    CALL(LevelTimerSystem, LateUpdate),
    CALL(SoundSystem, LateUpdate),
    CALL(UISystem, LateUpdate),
    CALL(DestroySystem, LateUpdate),
};

template <class... Ts>
void RemoveFromAll(World& world) {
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
  Run(kBeforeBinding);

  Log::Info("[LevelController] Number Of Entities: {0}", CountNewGameObjects());
  Log::Info("[LevelController] Level Started: Level No: {0}, Scene: {1}", CustomSceneManager::CurrentLevelNo(),
            Scenes::ActiveName());
  Log::Info("{}", SDK::CrashReportUtils::PlayerWithoutPurchases());
  BindNewGameObjectsToEntities(world);

  settings = Extract(level).levelSettings;
  CustomSceneManager::CurrentLevelSample().OverrideLevelSettings(settings);
  world.Inject(state);
  world.Inject(*prefabReferences);
  world.Inject(events);
  world.Inject(settings);
  if (prefabReferences->gameUI) Instantiate(world, *prefabReferences->gameUI);
  Run(kSetUp);
  Run(kIntros);
  events.onLevelStarted(false);
}

void LevelController::Start() {
  sm.Get<GameCameraSystem>().Start();
}

void LevelController::Update() {
  state.nFixedUpdateCall = fixedUpdateCount;
  Run(kAlways);
  const bool paused = state.paused;
  if (!paused) Run(kGameplay);

  const auto goesOn = paused ? std::optional(pauseMask) : std::nullopt;
  TweenSystem& tweens = sm.Get<TweenSystem>();
  CoroutineSystem& routines = sm.Get<CoroutineSystem>();
  tweens.componentMaskThatEffectsAllQueries = routines.componentMaskThatEffectsAllQueries = goesOn;
  tweens.Update();
  routines.Update();
}

void LevelController::LateUpdate() {
  fixedUpdateCount = 0;
  Run(kAfterFrame);
  if (state.levelStarted)
    QuestLevelSummary::Get().GetCurrentLevelData().passedLevelTimeInSec = state.levelTimer.TimePassed();
  RemoveFromAll<SnakeCantTakeInputEventComp, SnakeCouldNotEnterHoleEventComp, SnakeMovementStartedThisFrameComp,
                SnakeMovedOnGridThisFrameComp>(world);
}

}  // namespace Game
