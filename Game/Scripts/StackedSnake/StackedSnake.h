#pragma once
#include <memory>
#include <vector>

#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/Material.h"

namespace Game {

using namespace Vesko;

// Others lie under it, and one comes out with each that goes home.
struct StackedSnakeComp {
  std::vector<Ref<GameObject>> insideSnakePrefabs;  // the next one first
  std::shared_ptr<Material> bodyMaterial;           // shows the colours of the next two between its own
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

  // Lays the next one into the cells of a snake that goes home. It can't be taken until that has slid off it.
  static Entity HandleStackSnakeEnteringHole(Entity outer);
  // Lays these under a snake.
  static void SetupStackInsideSnake(Entity snake, std::vector<Ref<GameObject>> pile);
};

}  // namespace Game
