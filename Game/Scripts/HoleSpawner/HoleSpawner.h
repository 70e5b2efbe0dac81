#pragma once
#include <vector>

#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Brings out one hole after the other on its cell, each when the one before has gone.
struct HoleSpawnerComp {
  std::vector<Ref<GameObject>> spawningHoleEntityPrefab;  // in the order in which they come
  Ref<GameObject> icon;                                   // in the yarn that comes next
  Entity lastAliveHoleEntity;
  int spawnIdx = 0;
};
VES_FIELDS(HoleSpawnerComp, spawningHoleEntityPrefab, icon)

// A hole that grows in, and takes nobody yet.
struct NewSpawningHoleComp {
  Timer waitTimer{0.2f};
};

class HoleSpawnerSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();

 private:
  Entity spawn(HoleSpawnerComp&, const Transform& place);
  void showNext(Entity spawner, HoleSpawnerComp&);
  void grow();
};

}  // namespace Game
