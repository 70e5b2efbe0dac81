#pragma once
#include <vector>

#include "core/Timer.h"
#include "core/grid/Grid.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Puts up cones beside its body wherever it rests; nobody else may go there.
struct WorkerSnakeComp {
  Ref<GameObject> trafficConePlacerEntityPrefab, workerHelmetModelPrefab;
  std::vector<int> hasMechanismIndexArray;  // the cells of its body that have a placer
  std::vector<Entity> placerEntityList;     // in the same order
};
VES_FIELDS(WorkerSnakeComp, trafficConePlacerEntityPrefab, workerHelmetModelPrefab)

struct TrafficConePlacerComp {
  Ref<GameObject> trafficConePrefab;
  std::vector<Entity> trafficConeEntities;
  Entity ownerSnakeEntity;
};
VES_FIELDS(TrafficConePlacerComp, trafficConePrefab)

struct TrafficConeComp {
  Ref<GameObject> coneConnectorModelPrefab;  // the seam from the placer
  Ref<GameObject> placeSoundPrefab, collectSoundPrefab;
  float onSnakeScale = 1, onPlacedScale = 1;
  float yHeight = 0, zOffset = 0;  // of the middle of its arc: above the ground, and from the placer
  float animationSpeed = 1;        // units a second
  float aniamtionDelayTime = 0;    // seconds between two cones of a placer

  Entity placerEntity, connectorLineEntity;
  bool placed = false;  // it holds this cell
  Vec2i placedPosGrid{0};
};
VES_FIELDS(TrafficConeComp, coneConnectorModelPrefab, placeSoundPrefab, collectSoundPrefab, onSnakeScale, onPlacedScale,
           yHeight, zOffset, animationSpeed, aniamtionDelayTime)

// A cone is off the snake's back: it flies to its cell, stands there, or flies back.
struct TrafficConeAnimComp {
  bool comesBack = false;
  Timer timer, delayTimer;
  float volumeMultiplier = 1;
  Vec3 from{0};
  float fromScale = 1;
};

struct ConeConnectorLineComp {
  Ref<GameObject> modelTransform;
  Timer lineOpeningTimer;
};
VES_FIELDS(ConeConnectorLineComp, modelTransform, lineOpeningTimer)

class WorkerSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnPickerUsedEvent();
  void SnakeMovementStartedThisFrameUpdate();
  void OnEnteringHoleEvent();
  void Update();
  void Render();

  // Frees the cells of its cones, and takes those beside where it lies now. What a player sees follows.
  static void CollectTrafficCones(Entity worker, const GridComp&);
  static void PlaceTrafficCones(Entity worker, const GridComp&);
  static bool IsConeOf(Entity thing, Entity snake);

 private:
  void send(const WorkerSnakeComp&, bool comesBack);
  void fly(Entity cone, TrafficConeComp&, TrafficConeAnimComp&);
  void layConnector(TrafficConeComp&, Vec3 placer, Vec3 cone);
};

}  // namespace Game
