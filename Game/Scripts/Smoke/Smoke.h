#pragma once
#include "core/grid/Grid.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Dust over a cell. Nobody enters, and what lies below is locked, until the vacuum cleaner takes it in.
struct SmokeComp {
  Ref<GameObject> leafParentTransform;  // its children fly away one by one
  Ref<GameObject> soundEntityPrefab;
  Entity locked;  // whom it keeps: later a crate or a skate may hold the cell
};
VES_FIELDS(SmokeComp, leafParentTransform, soundEntityPrefab)

class SmokeSystem : public Ecs::SystemBase {
 public:
  void Awake();

  void RemoveSmokeFromGrid(Vec2i cell, Entity vacuumCleaner);  // nothing where there is none

 private:
  static void lock(Entity snakeOrHole, Vec2i cell, bool lock);
  static void lockSnake(Entity snake, std::string_view key, bool lock);
};

}  // namespace Game
