#pragma once
#include <array>
#include <vector>

#include "Game/Scripts/Level/LevelData.h"
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"

namespace Game {

using namespace Vesko;

// Enters no hole before all babies of her colour have been fetched.
struct MotherSnakeComp {
  static constexpr int kNestPlaces = 3;
  Ref<GameObject> babySnakeNestEntityPrefab;
  Entity babySnakeNestEntity;
  int haveBabySnakeCount = 0;
  bool allChildrenCollected = false;
};
VES_FIELDS(MotherSnakeComp)

struct BabySnakeNestComp {
  struct InsideBabyData {
    Ref<GameObject> babyGo, targetTransform;  // what shows it; where it lands
  };
  std::vector<InsideBabyData> insideBabyDataArray;
};
VES_FIELDS(BabySnakeNestComp::InsideBabyData, babyGo, targetTransform)
VES_FIELDS(BabySnakeNestComp, insideBabyDataArray)

// Waits on a cell, and jumps into the nest when its mother comes beside it.
struct BabySnakeComp {
  TovriType type = TovriType::None;
  Ref<GameObject> collectSoundPrefab;
  float movementSpeed = 1;                         // units a second
  std::array<Ref<Animator>, 4> snakeLegAnimators;  // front right, front left, back right, back left
};
VES_FIELDS(BabySnakeComp, type, collectSoundPrefab, movementSpeed, snakeLegAnimators)

// On its way into the nest.
struct BabySnakeMoveToMotherSnakeComp {
  Entity motherSnakeEntity;
  BabySnakeNestComp::InsideBabyData place;
  Vec3 movementStartPos{0};
  Quat startRotation = kNoRotation;
  Timer movementTimer;
};

class BabySnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

class MotherSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void Render();

 private:
  void fetch(Entity baby, Entity mother, MotherSnakeComp&);
};

}  // namespace Game
