#pragma once
#include <vector>

#include "Game/Scripts/SnakeKind/SnakeLook.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/ParticleSystem.h"

namespace Game {

using namespace Vesko;

// No hole takes it before it has been washed: a sponge waits in the buckets on the board.
struct DirtySnakeComp {
  SnakeLook mud;
  Ref<GameObject> mudParticlePrefab, dirtySnakeRevealSoundEntityPrefab;

  SnakeLook ownLook;
  std::vector<Ref<GameObject>> dirtySnakeParticleTransforms;  // one a cell
  Entity foundBucketEntity;                                   // beside the end that led
  bool movementFromHead = false;                              // when it was found
};
VES_FIELDS(DirtySnakeComp, mud, mudParticlePrefab, dirtySnakeRevealSoundEntityPrefab)

// While it is washed.
struct DirtySnakeEffectComp {
  bool isFromHead = false;
  float distanceWalked = 0;  // by the sponge, along its path
  float spongeWalkerSpeed = 10, acceleration = 1;
  float swingRotationTime = 0;  // seconds
  Entity spongeEntity, cleanSoundEntity;
  SnakeLook ownLook;
};

struct BucketComp {
  Entity spongeEntity;
};
VES_FIELDS(BucketComp, spongeEntity)

struct SpongeComp {
  Ref<ParticleSystem> spongeTrailParticleSystem;
  Ref<GameObject> spongeModelTransform;  // swings
};
VES_FIELDS(SpongeComp, spongeTrailParticleSystem, spongeModelTransform)

class DirtySnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void LateUpdate();
};

class BucketSystem : public Ecs::SystemBase {
 public:
  void Awake();
};

}  // namespace Game
