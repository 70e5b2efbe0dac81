#pragma once
#include <vector>

#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Others lie under it, and one comes out with each that goes home.
struct StackedSnakeComp {
  std::vector<Ref<GameObject>> insideSnakePrefabs;  // the next one first
};
VES_FIELDS(StackedSnakeComp, insideSnakePrefabs)

// On who has just come out, until the one above has gone.
struct StackedInsideSnakeSpawnEffectComp {
  Entity parentSnakeEntity;
  std::vector<Vec3> snakePointsWorldReal;
};

class StackedSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnPickerUsedEvent();
  void OnEnteringHoleEvent();
  void Update();
};

}  // namespace Game
