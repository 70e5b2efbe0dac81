#pragma once
#include "Game/Scripts/Level/LevelContext.h"
#include "core/KeyLocks.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widgets.h"

namespace Game {

// The clock on the screen.
struct LevelTimerComp {
  Ref<Text> levelTimerText;
  Ref<GameObject> timerSoundEntityPrefab;  // the warning of the last 30 seconds
  Ref<Animator> timerAnimator, freezeEffectAnimator, timeIsUpAnimator;
  Ref<RectTransform> timerRectTransform;
  Ref<Slider> freezeTimerSlider;
  Entity timerSoundEntity = Entity::Null;
  KeyLocks timerLockList;  // while anybody holds it, its animations and the warning stand still
};
VES_FIELDS(LevelTimerComp, levelTimerText, timerSoundEntityPrefab, timerAnimator, freezeEffectAnimator,
           timeIsUpAnimator, timerRectTransform, freezeTimerSlider)

class LevelTimerSystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Awake();
  void Update();
  void LateUpdate();

  static void StartLevel(World&);  // the attempt begins; later calls do nothing
  static void IncreaseLevelTime(World&, float seconds);
  static void AddBonusTime(World&, float seconds);  // for the bombs, too, and the clock hops
  static void AddLevelTimerToCollectTimeAnimation(World&);

 private:
  void warn(LevelTimerComp&, float secondsLeft);
  static void lock(Entity timer, std::string_view key, bool locked);
};

}  // namespace Game
