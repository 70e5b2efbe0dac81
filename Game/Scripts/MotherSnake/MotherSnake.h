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

// Enters no hole before she has fetched all babies of her colour.
struct MotherSnakeComp {
  Ref<GameObject> babySnakeNestEntityPrefab;
  Entity babySnakeNestEntity;
  int haveBabySnakeCount = 0;
  bool allChildrenCollected = false;
};
VES_FIELDS(MotherSnakeComp, babySnakeNestEntityPrefab)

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
  float movementSpeed = 1;  // units a second
  Ref<GameObject> snakeHeadModel, snakeBodyModel;
  std::array<Ref<GameObject>, 4> snakeLegModels;
  std::array<Ref<Animator>, 4> snakeLegAnimators;  // front right, front left, back right, back left
};
VES_FIELDS(BabySnakeComp, type, collectSoundPrefab, movementSpeed, snakeHeadModel, snakeBodyModel, snakeLegModels,
           snakeLegAnimators)

// On its way into the nest.
struct BabySnakeMoveToMotherSnakeComp {
  Entity motherSnakeEntity;
  Ref<GameObject> targetTransform;
  Vec3 movementStartPos{0};
  Quat startRotation = kNoRotation;
  Timer movementTimer;
  int babyIdx = 0;  // its place in the nest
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
};

}  // namespace Game
