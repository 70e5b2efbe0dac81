#pragma once
#include <array>
#include <vector>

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
};
VES_FIELDS(MovableBoxComp, pivotTransform, arrowModels, pointOffsets, movementSpeed, xMovement, yMovement)

// While a finger holds it.
struct MovableBoxMovementComp {
  Vec3 targetPos{0};             // of the finger
  Vec3 currentPivotWorldPos{0};  // on its way there
};

class MovableBoxSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

class MovableBoxMovementSystem : public Ecs::SystemBase {
 public:
  void Update();
};

}  // namespace Game
