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

const std::vector<Call> LevelCalls::kSetUp = {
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

const std::vector<Call> LevelCalls::kIntros = {
    CALL(HardLevelIntroSystem, AddIntro),
    CALL(LevelIntroSystem, StartIntro),
};

const std::vector<Call> LevelCalls::kAlways = {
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
const std::vector<Call> LevelCalls::kGameplay = {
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

const std::vector<Call> LevelCalls::kAfterFrame = {
    CALL(LevelTimerSystem, LateUpdate),
    CALL(SoundSystem, LateUpdate),
    CALL(UISystem, LateUpdate),
    CALL(DestroySystem, LateUpdate),
};

}  // namespace Game
