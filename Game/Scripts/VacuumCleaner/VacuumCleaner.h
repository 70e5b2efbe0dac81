#pragma once
#include <vector>

#include "Game/Scripts/LineRenderer3D/LineRenderer3D.h"
#include "Game/Scripts/SnakeMovement/DragBody.h"
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/ParticleSystem.h"

namespace Game {

using namespace Vesko;

// Stands on a cell. Its hose is dragged by the nozzle, blocks the cells that it lies on, and draws back by itself.
struct VacuumCleanerComp {
  Ref<GameObject> vacuumCleanerPipeEntityPrefab;  // a rib of the hose
  Ref<LineRenderer3D> ropeRenderer;
  Ref<GameObject> modelTransform, vacuumTipModelTransform;
  Ref<ParticleSystem> vacuumParticle;
  Ref<Animator> animator;
  Ref<GameObject> runSoundPrefab;

  Entity runSound;                // while it is held
  std::vector<Vec3> pointsWorld;  // the hose, from its base to the nozzle
  std::vector<Vec2i> pointsGrid;  // its cells, that of the vacuum cleaner first; one alone: it is drawn in
  std::vector<Entity> pipeEntityList;
  Vec3 oldTipPos{0}, newTipPos{0};  // of the nozzle, before and after the frame's drag

  bool IsDrawnIn() const { return pointsGrid.size() == 1; }
};
VES_FIELDS(VacuumCleanerComp, vacuumCleanerPipeEntityPrefab, ropeRenderer, modelTransform, vacuumTipModelTransform,
           vacuumParticle, animator, runSoundPrefab)

// While the hose is held, and until its nozzle has come to rest on a cell.
struct VacuumCleanerInputMovementComp {
  DragBody body;
};

// Dust on its way into the nozzle.
struct LeafMovementComp {
  Entity targetVacuumEntity;
  Timer delayTimer, vacuumToFrontTimer{0.25f}, vacuumTimer{0.1f};
  Vec3 startScale{1};
};

// Its hose follows the finger, and comes back by itself.
class VacuumCleanerMovementSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void InputMovementUpdate();
  void PullVacuumMovement();

 private:
  void drag(Entity, VacuumCleanerComp&, DragBody&);
  void drawIn(Entity, VacuumCleanerComp&);

  BlockedGrid blocked;
  DragPlan plan;
};

// The body looks along its hose; at rest towards a side.
class VacuumCleanerRotationSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

// Puts the nozzle and the ribs where the hose is.
class VacuumCleanerPipeSystem : public Ecs::SystemBase {
 public:
  void Update();

  static constexpr float YOffset = 0.35f;  // of the hose above its points
};

class VacuumCleanerParticleAndAnimationSystem : public Ecs::SystemBase {
 public:
  void Update();
};

class VacuumCleanerLeafMovementSystem : public Ecs::SystemBase {
 public:
  void Update();

  static Vec3 GetFrontPos(Entity vacuumCleaner);  // before the nozzle
};

// While the hose is held it takes in all dust beside it.
class VacuumCleanerSmokeDetectionSystem : public Ecs::SystemBase {
 public:
  void CheckSmokes();
};

class VacuumCleanerRenderSystem : public Ecs::SystemBase {
 public:
  void Render();
};

}  // namespace Game
