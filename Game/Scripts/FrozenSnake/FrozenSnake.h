#pragma once
#include <vector>

#include "Game/Scripts/FrozenHole/IceBlock.h"
#include "Game/Scripts/Level/CompletedCountdown.h"
#include "core/Timer.h"
#include "ecs/System.h"

namespace Game {

// Lies in ice, and can't be taken until enough others have got home.
struct FrozenSnakeComp {
  Ref<GameObject> snakeIcePrefabEntity;
  CompletedCountdown requiredSnakes;
  std::vector<Entity> iceEntities;  // one a cell, the head's first: it shows the number
  bool meltingStarted = false;
};
VES_FIELDS(FrozenSnakeComp, snakeIcePrefabEntity)

// On a block that is about to break.
struct MeltSnakeIceComp {
  Timer explodeDelayTimer;
};

class FrozenSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();

 private:
  void count(FrozenSnakeComp&);
};

}  // namespace Game
