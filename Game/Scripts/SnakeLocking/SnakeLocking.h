#pragma once
#include <string>
#include <vector>

#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "core/Timer.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/graphics/TrailRenderer.h"

namespace Game {

using namespace Vesko;

// Its key opens a lock when it gets home.
struct KeyHolderSnakeComp {
  Ref<GameObject> lockKeyPrefabEntity;
  Entity keyEntity;
};
VES_FIELDS(KeyHolderSnakeComp, lockKeyPrefabEntity)

struct SnakeKeyComp {
  std::string type;             // that of its locks
  Ref<GameObject> ropeModelGo;  // the strap, which stays behind
  Ref<GameObject> keyModelGo, keyModelParentGo, keyInteractionSoundEntityPrefab;
  Ref<TrailRenderer> trailRenderer;
};
VES_FIELDS(SnakeKeyComp, type, ropeModelGo, keyModelGo, keyModelParentGo, keyInteractionSoundEntityPrefab,
           trailRenderer)

// On a key that has come loose.
struct KeyMoveToLockComp {
  enum class State { MoveToLock, RotateKey };
  State state = State::MoveToLock;
  Vec3 initialPos{0}, targetPos{0};
  Quat initialRot = kNoRotation, targetRot = kNoRotation;
  Timer timer;
};

// Can't be taken until all keys of its lock are home.
struct LockedSnakeComp {
  Ref<GameObject> snakeLockerPrefabEntity;
  Entity snakeLockEntity;
};
VES_FIELDS(LockedSnakeComp, snakeLockerPrefabEntity)

struct SnakeLockComp {
  std::string type;
  Ref<GameObject> chainModelEntityPrefab, chainExplosiveParticlePrefab;
  Ref<GameObject> lockBreakSoundEntityPrefab, chainBreakSoundEntityPrefab;
  Ref<GameObject> keyTargetPosRot;  // where a key ends its flight
  Ref<Animator> lockAnimator;

  Entity lockedSnakeEntity;
  std::vector<Entity> chainEntities;  // the head's end first
  int oldExistKeyCount = 0;
};
VES_FIELDS(SnakeLockComp, type, chainModelEntityPrefab, chainExplosiveParticlePrefab, lockBreakSoundEntityPrefab,
           chainBreakSoundEntityPrefab, keyTargetPosRot, lockAnimator)

// On a lock or a chain that is about to burst.
struct DestroyChainComp {
  Timer delayTimer;
  Ref<GameObject> particlePrefab, soundPrefab;
};

// While the lock is red: a finger tried to take its snake.
struct LockWarningAnimComp {
  RedFlash flash;
};

class SnakeLockingSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

class SnakeKeySystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnEnteringHoleEvent();
  void Update();
  void Render();

 private:
  void comeLoose(Entity key);
};

class SnakeLockSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void SnakeCantTakeInputFeedbackUpdate();

  static int CountKeys(World&, std::string_view type);  // those that have not turned in their lock yet

 private:
  void putOnChains(SnakeLockComp&, const std::vector<Vec2i>& cells);
  void open(Entity lock, const SnakeLockComp&);
};

}  // namespace Game
