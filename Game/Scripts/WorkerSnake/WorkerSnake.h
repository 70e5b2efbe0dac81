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
  Ref<GameObject> trafficConePlacerEntityPrefab, workerHelmetModelPrefab, collectSoundPrefab, placeSoundPrefab;
  std::vector<int> hasMechanismIndexArray;  // the cells of its body that have a placer
  std::vector<Entity> placerEntityList;     // in the same order
};
VES_FIELDS(WorkerSnakeComp, trafficConePlacerEntityPrefab, workerHelmetModelPrefab, collectSoundPrefab,
           placeSoundPrefab, hasMechanismIndexArray)

struct TrafficConePlacerComp {
  Ref<GameObject> trafficConePrefab;
  std::vector<Entity> trafficConeEntities;
  Entity ownerSnakeEntity;
};
VES_FIELDS(TrafficConePlacerComp, trafficConePrefab)

struct TrafficConeComp {
  Ref<GameObject> coneConnectorModelPrefab;  // the seam from the placer
  float onSnakeScale = 1, onPlacedScale = 1;
  float yHeight = 0, zOffset = 0;  // of the middle of its arc: above the ground, and from the placer
  float animationSpeed = 1;        // units a second
  float aniamtionDelayTime = 0;    // seconds between two cones of a placer

  Entity placerEntity;
  std::vector<Entity> connectorLineEntities;
  bool placed = false;  // it holds this cell
  Vec2i placedPosGrid{0};
  Ref<GameObject> placeSoundPrefab, collectSoundPrefab;
};
VES_FIELDS(TrafficConeComp, coneConnectorModelPrefab, onSnakeScale, onPlacedScale, yHeight, zOffset, animationSpeed,
           aniamtionDelayTime)

// A cone flies out, or back. It has one of the two at most.
struct PlaceTrafficConeAnimComp {
  Timer timer, delayTimer;
  float volumeMultiplier = 1;
};
struct CollectTrafficConeAnimComp {
  Vec3 initialPosition{0};
  Timer timer, delayTimer;
  float volumeMultiplier = 1;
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
};

}  // namespace Game
