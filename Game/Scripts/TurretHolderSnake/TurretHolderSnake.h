#pragma once
#include <vector>

#include "core/Timer.h"
#include "core/grid/Grid.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/graphics/TrailRenderer.h"

namespace Game {

using namespace Vesko;

// Its crossbow shoots at the targets that it points to. No hole takes it while one is left.
struct TurretHolderComp {
  Ref<GameObject> turretEntityPrefab;
  int snakePartIndex = 1;  // the cell that carries it, counted from the head
  Entity turretEntity;
};
VES_FIELDS(TurretHolderComp, turretEntityPrefab, snakePartIndex)

struct TurretComp {
  struct HitRequest {
    Vec2i ahead{0}, turret{0};
    bool operator==(const HitRequest&) const = default;
  };
  Ref<GameObject> shootSoundEntityPrefab, turretBulletEntityPrefab, bulletExitTransform;
  Ref<Animator> animator;
  Entity snakeEntity;
  int snakePartIndex = 1;
  std::vector<HitRequest> hitRequestForwardQueue;  // where its cell and the one before it have lately been
};
VES_FIELDS(TurretComp, shootSoundEntityPrefab, turretBulletEntityPrefab, bulletExitTransform, animator)

struct TurretBlockerComp {
  Ref<Animator> animator;
  Ref<GameObject> animatedParent;  // what hits it sticks to this
  int nearness = 0;                // of a dragged snake's end: 1 when it is near, 2 when it is very near
};
VES_FIELDS(TurretBlockerComp, animator, animatedParent)

struct ShotTurretBlockerComp {};  // a pin is on its way, or sticks in it

struct TurretBulletComp {
  Ref<GameObject> hitSoundEntityPrefab, hitParticleEntityPrefab;
  Ref<TrailRenderer> trailRenderer;
  Vec3 startPos{0}, endPos{0};
  Timer moveTimer;
  Entity targetTurretBlockerEntity;
};
VES_FIELDS(TurretBulletComp, hitSoundEntityPrefab, hitParticleEntityPrefab, trailRenderer)

class TurretBlockerSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

class TurretHolderSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void Render();
};

class TurretSystem : public Ecs::SystemBase {
 public:
  void AfterRender();

 private:
  void shoot(Entity turret, const TurretComp&, Entity blocker);
};

class TurretBulletSystem : public Ecs::SystemBase {
 public:
  void AfterTurretSystem();
};

}  // namespace Game
