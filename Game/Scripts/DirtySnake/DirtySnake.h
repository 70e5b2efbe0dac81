#pragma once
#include <vector>

#include "Game/Scripts/SnakeKind/SnakeLook.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/ParticleSystem.h"

namespace Game {

using namespace Vesko;

struct SnakeComp;
struct SnakeModelComp;

// No hole takes it before it has been washed: a sponge waits in the buckets on the board.
struct DirtySnakeComp {
  SnakeLook mud, ownLook;
  Color mudColor;  // on its head and its body, through which its own colour is seen
  Ref<GameObject> mudParticlePrefab, dirtySnakeRevealSoundEntityPrefab;
  std::vector<Ref<GameObject>> dirtySnakeParticles;  // one a cell
};
VES_FIELDS(DirtySnakeComp, mud, mudColor, mudParticlePrefab, dirtySnakeRevealSoundEntityPrefab)

// While it is washed.
struct DirtySnakeEffectComp {
  bool isFromHead = true;
  float distanceWalked = 0;  // by the sponge, along its path
  float acceleration = 1;
  float swingRotationTime = 0;  // seconds
  Entity spongeEntity, cleanSoundEntity;
  SnakeLook mud, ownLook;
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

 private:
  void startWashing(Entity snake, const DirtySnakeComp&, Entity bucket, bool fromHead);
  bool wash(Entity snake, DirtySnakeEffectComp&);  // true when it is clean
  void collectPath(const SnakeComp&, const SnakeModelComp&, bool fromHead);

  std::vector<Vec3> spongePath;
};

class BucketSystem : public Ecs::SystemBase {
 public:
  void Awake();
};

}  // namespace Game
