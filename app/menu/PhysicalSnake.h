#pragma once
#include <vector>

#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Physics.h"

namespace Game {

using namespace Vesko;

// A snake as a chain of balls that fall and roll. Its model is drawn along them.
struct PhysicalSnakeComp {
  Ref<GameObject> pointPrefab, pointsParent;
  float snakeLength = 3, pointsSegmentLength = 0.5f;
  std::vector<Ref<RigidBody>> snakePartRigidbodies;  // head first
};
VES_FIELDS(PhysicalSnakeComp, pointPrefab, pointsParent, snakeLength, pointsSegmentLength)

struct SnakeInsideTerrariumBoxComp;
struct SnakeModelComp;

class PhysicalSnakeSystem : public Ecs::SystemBase {
 public:
  void PreAwake();  // from now on new snakes get their chains
  void BeforeSnakeRender();
  void Update();  // those in the terrarium rest, walk about, and are thrown around when it spins

 private:
  void build(PhysicalSnakeComp&, const Transform&);
  float nextMass = 1;  // of a ball: no two snakes are alike
};

}  // namespace Game
