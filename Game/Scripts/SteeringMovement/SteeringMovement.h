#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// The model of a thing that jumps from cell to cell glides after it, swings over a little and settles.
struct SteeringMovementComp {
  Ref<GameObject> model;
  float velocityMultiplier = 15;  // how fast it wants to be for each unit of distance
  float steeringMultiplier = 25;  // how quickly it becomes so fast
  Vec3 target{0};                 // whoever moves the thing keeps it up to date
  Vec3 modelVelocity{0};
};
VES_FIELDS(SteeringMovementComp, model, velocityMultiplier, steeringMultiplier)

class SteeringMovementSystem : public Ecs::SystemBase {
 public:
  void AfterAwake();  // takes the models off their things
  void Update();

  // Game seconds of a frame: always those of a sixtieth, but slow frames catch up in part.
  static float StepOf(float frameSeconds);
};

}  // namespace Game
