#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

// Snakes that get home quickly one after the other fill a ring, and a full ring brings more time.
namespace Game {

using namespace Vesko;

struct ComboRing {
  float targetTime = 0;  // full
  float currentTime = 0, visualCurrentTime = 0;
  bool comboDone = false;     // full, but not yet to be seen
  bool stopDecrease = false;  // until what came last can be seen

  bool Add(float amount);        // true when that has filled it
  bool Update(float deltaTime);  // true when it is seen full: it pays and is empty again
};

struct MagicTimerComp {
  Ref<Image> fillImage;
  Ref<RectTransform> fillerEffectRect;  // rides on the ring's end
  Ref<Animator> magicTimerAnimator, fillerEffectAnimator;
  Ref<GameObject> toLevelTimerParticleUIEntityPrefab, toComboTimerParticleEntityPrefab;
  Ref<RectTransform> timerParticleContainer;
  Ref<Text> extraTimeText;
  ComboRing ring;
  int aliveComboTimerParticles = 0;  // on their way from the holes
};
VES_FIELDS(MagicTimerComp, fillImage, fillerEffectRect, magicTimerAnimator, fillerEffectAnimator,
           toLevelTimerParticleUIEntityPrefab, toComboTimerParticleEntityPrefab, timerParticleContainer, extraTimeText)

// An effect of the scene that stays below something on the screen.
struct MagicTimerEffectFollowerComp {
  Ref<RectTransform> followerRect;
};

class MagicTimerLevelSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnEnteringHoleEvent();
  void Update();
  void LateUpdate();

 private:
  void send(Vec3 hole, Entity ring);
  void pay(const MagicTimerComp&);
};

}  // namespace Game
