#pragma once
#include "Game/Scripts/Level/LevelData.h"
#include "core/Timer.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Signal.h"

// What all systems of a level share: World::GetInjection<LevelState>() and so on.
namespace Game {

using namespace Vesko;

enum class FailReason { NoFail, OutOfTime, BombExplode };
VES_ENUM(FailReason, NoFail, OutOfTime, BombExplode)

// One attempt at a level, as it stands.
struct LevelState {
  enum class GameState {
    Game,
    LevelComplete,
    LevelFailed,
    Tool  // one is in use: the clock runs, snakes cannot be dragged
  };

  bool paused = false;  // while a popup is open
  GameState state = GameState::Game;
  GameState lastStateBeforeLevelEnd = GameState::Game;
  FailReason failReason = FailReason::NoFail;
  int nFixedUpdateCall = 0;  // physics steps of this frame
  Timer levelTimer;
  Timer freezeTimer;                   // runs in the level timer's place while time is frozen
  bool levelStarted = false;           // by the first touch of something on the board, or the first tool
  int completedSnakeCount = 0;         // those that have wholly gone into a hole
  int instantCompletedSnakeCount = 0;  // those that a hole has taken in
  int initialSnakeCount = 0;
  int earningCoinCount = 0;
  int failCounter = 0;  // each one that was bought off allows another
  int magicTimerUsedCount = 0;
  bool fortuneWheelToolUseActive = false;
  int collectingTimeCount = 0;  // bonuses still on their way to the clock: the level does not end meanwhile

  void IncreaseCollectingTime() { ++collectingTimeCount; }
  void DecreaseCollectingTime();
};
VES_ENUM(LevelState::GameState, Game, LevelComplete, LevelFailed, Tool)

struct LevelEvents {
  Signal<bool> onPause;         // paused, or no longer
  Signal<bool> onFreeze;        // the clock stands still, or no longer
  Signal<bool> onLevelStarted;  // false when the level is set up, true when its player begins
};

// Templates of what appears during a level.
class PrefabReferences : public BehaviourOf<PrefabReferences> {
 public:
  Ref<GameObject> gameUI, levelComplete, levelFailedPlayOn, levelFailed, levelExitPopup, hardLevelIntroEntityPrefab;
  Ref<GameObject> levelCompleteSoundEntityPrefab, levelFailedSoundEntityPrefab;
  Ref<GameObject> snakeMovementSoundEntityPrefab, snakeEnterHoleSoundEntityPrefab;
  Ref<GameObject> snakeGrabSoundEntityPrefab, snakeReleaseSoundEntityPrefab, snakeBlockedSoundEntityPrefab;
  Ref<GameObject> restrictedCellDestroyParticleEntityPrefab;
  Ref<GameObject> boosterSpawnAnimationEntityPrefab, timeBoosterEntityPrefab, snakeTailCutterBoosterEntityPrefab;
  Ref<GameObject> restartWithBoosterPopup;
};
VES_FIELDS(PrefabReferences, gameUI, levelComplete, levelFailedPlayOn, levelFailed, levelExitPopup,
           hardLevelIntroEntityPrefab, levelCompleteSoundEntityPrefab, levelFailedSoundEntityPrefab,
           snakeMovementSoundEntityPrefab, snakeEnterHoleSoundEntityPrefab, snakeGrabSoundEntityPrefab,
           snakeReleaseSoundEntityPrefab, snakeBlockedSoundEntityPrefab, restrictedCellDestroyParticleEntityPrefab,
           boosterSpawnAnimationEntityPrefab, timeBoosterEntityPrefab, snakeTailCutterBoosterEntityPrefab,
           restartWithBoosterPopup)

}  // namespace Game
