#pragma once
#include <string>
#include <vector>

#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/graphics/MeshRenderer.h"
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

struct KeyMoveToLockComp {
  enum class State { MoveToLock, RotateKey, DestroyKey };
  State state = State::MoveToLock;
  bool init = false;  // the flight has begun
  Vec3 initialPos{0}, midPos{0}, targetPos{0};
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
  Ref<GameObject> chainModelEntityPrefab, chainExplosiveParticlePrefab, lockBreakSoundEntityPrefab;
  Ref<GameObject> keyTargetPosRot;  // where a key ends its flight
  Ref<Animator> lockAnimator;

  Entity lockedSnakeEntity;
  std::vector<Entity> chainEntities;  // the head's end first
  int oldExistKeyCount = 0;
};
VES_FIELDS(SnakeLockComp, type, chainModelEntityPrefab, chainExplosiveParticlePrefab, lockBreakSoundEntityPrefab,
           keyTargetPosRot, lockAnimator)

// On a lock or a chain that is about to burst.
struct DestroyChainComp {
  Timer delayTimer;
  Ref<GameObject> particlePrefab;
};

// While the lock is red: a finger tried to take its snake.
struct LockWarningAnimComp {
  Timer indicationTime;
  bool init = false;
};

class SnakeLockingSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

class SnakeKeySystem : public Ecs::SystemBase {
 public:
  void OnEnteringHoleEvent();
  void Render();
};

class SnakeLockSystem : public Ecs::SystemBase {
 public:
  void SnakeCantTakeInputFeedbackUpdate();
};

}  // namespace Game
