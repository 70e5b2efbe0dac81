#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Brings more time when it gets home.
struct BonusTimeSnakeComp {
  Ref<GameObject> timerModelPrefab;
  float extraTime = 0;  // seconds
  Entity bonusTimerModelEntity;
};
VES_FIELDS(BonusTimeSnakeComp, timerModelPrefab, extraTime)

struct BonusTimerModelComp {
  Ref<GameObject> ropeModelGo;  // stays behind
  Ref<GameObject> bonusTimerSoundEntityPrefab;
};
VES_FIELDS(BonusTimerModelComp, ropeModelGo, bonusTimerSoundEntityPrefab)

struct BonusTimeCollectingComp {};  // the clock flies to the level's time

class BonusTimeSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnEnteringHoleEvent();
  void Update();
  void Render();
};

}  // namespace Game
