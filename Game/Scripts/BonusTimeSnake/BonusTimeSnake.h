#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/TextMesh.h"

namespace Game {

using namespace Vesko;

// Brings more time when it gets home.
struct BonusTimeSnakeComp {
  Ref<GameObject> timerModelPrefab;
  float extraTime = 0;  // seconds
  Entity bonusTimerModelEntity;
};
VES_FIELDS(BonusTimeSnakeComp, timerModelPrefab)

struct BonusTimerModelComp {
  Ref<GameObject> ropeModelGo;  // the strap, which stays behind
  Ref<TextMesh> counterText;
  Ref<GameObject> bonusTimerSoundEntityPrefab;
};
VES_FIELDS(BonusTimerModelComp, ropeModelGo, counterText, bonusTimerSoundEntityPrefab)

struct BonusTimeCollectingComp {};  // the clock flies to the level's time

class BonusTimeSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnEnteringHoleEvent();
  void Update();
  void Render();

 private:
  void sendToTimer(Entity clock, float extraTime);
};

}  // namespace Game
