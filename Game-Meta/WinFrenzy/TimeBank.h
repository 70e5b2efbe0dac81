#pragma once
#include <vector>

#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/Routine.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

// The seconds that are left of a won level go into a jar, and out of it to the clock of the next one.
namespace Game {

using namespace Vesko;

struct TimeBankComp {
  Ref<GameObject> timerParticleEntityUIPrefab;  // a second
  Ref<GameObject> timeBankModel;                // the jar, which comes to the middle of the screen
  std::vector<Ref<RectTransform>> timerRefPositionsInJar;
  Ref<RectTransform> jarEnterPoint, timerSpawnParent;
  Ref<Animator> jarAnimator;
  Ref<Text> bankCapacityText;
  int secondsInJar = 0, flyingSeconds = 0;

  static void Bind(TimeBankComp&, GameObjectEntity&);
  void ShowSeconds(int count);
};
VES_FIELDS(TimeBankComp, timerParticleEntityUIPrefab, timeBankModel, timerRefPositionsInJar, jarEnterPoint,
           timerSpawnParent, jarAnimator, bankCapacityText)

class TimeBankLevelSystem : public Ecs::SystemBase {
 public:
  void AddIntro();
  void StoreSecondsLeft();  // of a won level

 private:
  Routine TimeBankIntroR();
  Routine TimeBankOutroR();
  Entity spawnSecond(Entity jar, Vec3 place);
  void sendToClock(Entity jar, Entity second, float delay, Vec3 clock);
  void sendToJar(Entity jar, Entity second, float delay, Vec3 slot);
};

}  // namespace Game
