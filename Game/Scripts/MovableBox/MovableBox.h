#pragma once
#include <array>
#include <vector>

#include "core/grid/AStar.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// A block that the finger pushes, and what skates stand on. SteeringMovementComp lets its model glide after it.
struct MovableBoxComp {
  Ref<GameObject> pivotTransform;
  std::array<Ref<GameObject>, 3> arrowModels;  // both ways, sidewards, upwards
  std::vector<Vec2i> pointOffsets{Vec2i(0)};   // its cells, seen from that of the pivot
  float movementSpeed = 20;                    // units a second
  bool xMovement = true, yMovement = true;
  Ref<GameObject> pushSoundPrefab;
};
VES_FIELDS(MovableBoxComp, pivotTransform, arrowModels, pointOffsets, movementSpeed, xMovement, yMovement,
           pushSoundPrefab)

// While a finger holds it.
struct MovableBoxMovementComp {
  Vec3 targetPos{0};             // of the finger
  Vec3 currentPivotWorldPos{0};  // on its way there
  Vec3 fingerToPivot{0};         // the finger keeps the place that it took
};

class MovableBoxSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

class MovableBoxMovementSystem : public Ecs::SystemBase {
 public:
  void Update();

 private:
  void follow(Entity, const MovableBoxComp&, MovableBoxMovementComp&, Vec3& modelTarget);
  void findWay(const MovableBoxComp&, Vec2i pivot, Vec2i target);
  Vec3 leanWithinCell(const MovableBoxComp&, Vec2i pivot, Vec3 wanted) const;

  BlockedGrid blocked;  // where its pivot can't be
  std::vector<Vec2i> way;
};

}  // namespace Game
