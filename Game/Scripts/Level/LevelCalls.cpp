/*
 * Lists which method of which system runs at each stage of a level, and the order of the rows is
 * the order of the calls. The controller runs the first three lists once, around the binding of
 * objects to entities, and the others in each frame. In the gameplay list input and movement come
 * first, then the search for snakes entering holes and those that react to it, then rendering, and
 * last the check for the level's end. A system may stand in several lists, or several times in
 * one.
 */
#include "Game/Scripts/Level/LevelCalls.h"

// clang-format off: each row has a line of its own, so that many hands can add theirs
namespace Game {

// Before the scene's objects become entities: what builds them, and what wants to know of each new entity.
const std::vector<Call> LevelCalls::kBeforeBinding = {
    CALL(LevelMirrorAndShuffleSystem, MirrorLogic),
    CALL(SettingsSystem, PreAwake),
    CALL(CurrencySystem, PreAwake),
    CALL(HeartSystem, PreAwake),
    CALL(LevelEndUISystem, PreAwake),
    CALL(LevelTimerSystem, PreAwake),
};

// Runs when the entities are bound, the shared state, events and settings are injected and the
// game UI, if there is one, has been made. Order matters around the snakes: a kind that reads
// their editor parts has to stand before DestroyEditorSnakeParts, while the calls below that row
// no longer find those parts.
const std::vector<Call> LevelCalls::kSetUp = {
    CALL(SettingsSystem, Awake),
    CALL(GameUISystem, Awake),
    CALL(LevelTimerSystem, Awake),
    CALL(PauseSystem, Awake),
    CALL(ToolUISystem, Awake),
    CALL(RestrictedCellSystem, Awake),
    CALL(GridCellModelSystem, Awake),
    CALL(SnakeWalkerMovementSystem, Awake),
    CALL(HammerToolSystem, AfterGameGridAwake),
    CALL(SnakeSystem, Awake),
    // the kinds of snakes, which read their parts
    CALL(AppleSystem, Awake),
    CALL(SnakeAnimationSystem, Awake),
    CALL(TutorialSnakeSystem, Awake),
    CALL(SnakeSystem, DestroyEditorSnakeParts),
    CALL(HoleSpawnerSystem, Awake),
    CALL(HoleSystem, Awake),
    CALL(FrozenHoleSystem, Awake),
    CALL(TwoSidedHoleSystem, Awake),
    CALL(MovableBoxSystem, Awake),
    CALL(StoneWallSystem, Awake),
    CALL(RibbonHolderSystem, Awake),
    CALL(SlidingGateSystem, Awake),
    CALL(ColorWallSystem, Awake),
    CALL(ColorFloorSystem, Awake),
    CALL(VacuumCleanerMovementSystem, Awake),
    CALL(VacuumCleanerRotationSystem, Awake),
    CALL(SmokeSystem, Awake),
    CALL(CrateSystem, Awake),
    CALL(SteeringMovementSystem, AfterAwake),
    CALL(TerrariumSnakeSpawnerSystem, SaveInGameSnakeTypes),
};

// Runs right after the set-up. StartIntro stands below both AddIntro calls, so another intro has
// to be added above it. The controller signals onLevelStarted with false after this list, so
// whoever joins that signal here still hears it.
const std::vector<Call> LevelCalls::kIntros = {
    CALL(HardLevelIntroSystem, AddIntro),
    CALL(BoosterLevelIntroSystem, AddIntro),
    CALL(LevelIntroSystem, StartIntro),
};

// Runs before the gameplay list, and also during a pause, so what must answer while a popup is
// open belongs here. The controller reads the paused flag after this list.
const std::vector<Call> LevelCalls::kAlways = {
    CALL(LevelTimerSystem, Update),
    CALL(UISystem, Update),
    CALL(SettingsSystem, Update),
    CALL(GameUISystem, Update),
    CALL(ToolUISystem, Update),
    CALL(ToolShopSystem, Update),
    CALL(HeartSystem, Update),
    CALL(LevelEndUISystem, Update),
    CALL(CurrencySystem, Update),
    CALL(BoosterButtonSystem, Update),
    CALL(BoosterShopSystem, Update),
    CALL(TailCutterBoosterSystem, Update),
    CALL(TimeBoosterSystem, Update),
    // last: a popup of this frame pauses the next one
    CALL(PauseSystem, Update),
};

// Not while the level is paused.
const std::vector<Call> LevelCalls::kGameplay = {
    CALL(TutorialSnakeSystem, Update),
    CALL(GameInputSystem, Update),
    CALL(HammerToolSystem, Update),
    CALL(FreezeTimeToolSystem, Update),
    CALL(PickerToolSystem, Update),
    CALL(SnakeWalkerMovementSystem, Update),
    CALL(SnakeSystem, AfterSnakeMovementUpdate),
    CALL(VacuumCleanerMovementSystem, InputMovementUpdate),
    CALL(VacuumCleanerMovementSystem, PullVacuumMovement),
    CALL(VacuumCleanerRotationSystem, Update),
    CALL(VacuumCleanerPipeSystem, Update),
    CALL(VacuumCleanerParticleAndAnimationSystem, Update),
    CALL(VacuumCleanerLeafMovementSystem, Update),
    CALL(MovableBoxMovementSystem, Update),
    CALL(SteeringMovementSystem, Update),
    CALL(SingleEntryHoleSystem, Update),
    CALL(HoleSpawnerSystem, Update),
    CALL(SnakeEnterHoleDetectionSystem, Update),
    CALL(PickerToolSystem, BeforeOnEnteringHole),
    // who reacts to the snakes that it found entering
    CALL(SnakeSystem, OnEnteringHoleEvent),
    CALL(TwoSidedHoleSystem, OnEnteringHoleEvent),
    CALL(SnakeHoleMovementSystem, Update),
    CALL(TwoSidedHoleSystem, OnEnteringHoleFinishedEvent),
    CALL(SnakeMovementBasicEffectSystem, Update),
    CALL(StoneWallSystem, Update),
    CALL(FrozenHoleSystem, Update),
    CALL(CrateSystem, Update),
    CALL(ColorWallSystem, Update),
    CALL(SlidingGateSystem, Update),
    CALL(AppleSystem, Update),
    CALL(GridCellModelSystem, Update),
    CALL(SnakeScaleTweenSystem, Update),
    CALL(MovableBoxSystem, Update),
    CALL(HoleSystem, Update),
    CALL(VacuumCleanerSmokeDetectionSystem, CheckSmokes),
    CALL(TwoSidedHoleSystem, Update),
    CALL(SnakeSystem, BeforeSnakeRender),
    // kinds that change the line of points
    CALL(AppleSystem, BeforeSnakeRender),
    CALL(SnakeModelSystem, Render),
    CALL(SnakeAnimationSystem, SetHeadDefaultTargetPositions),
    CALL(SnakeAnimationSystem, Update),
    // what kinds wear lies on the placed models
    CALL(RibbonSystem, Render),
    CALL(VacuumCleanerRenderSystem, Render),
    CALL(LevelEndDetectionSystem, Update),
};

// Runs in LateUpdate, paused or not, after objects switched on in this frame have been bound. The
// components that mark events of one frame are removed just after it, so these calls are the last
// that can still see them.
const std::vector<Call> LevelCalls::kAfterFrame = {
    CALL(LevelTimerSystem, LateUpdate),
    CALL(SoundSystem, LateUpdate),
    CALL(UISystem, LateUpdate),
    CALL(DestroySystem, LateUpdate),
    CALL(AppleSystem, LateUpdate),
};

}  // namespace Game
