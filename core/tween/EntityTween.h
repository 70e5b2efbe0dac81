#pragma once
#include "core/tween/Spring.h"
#include "core/tween/Tween.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Vesko {

// The movement of an entity's object, one at a time: a new one takes the place of the old.
struct TweenComp {
  TweenRunner tweenRunner;
  bool completed = false;
};

TweenRunner Tween(Entity, Space = Space::World);
bool HasTween(Entity);
bool ForceCompleteTween(Entity);  // jumps to its end; false when nothing was moving

class TweenSystem : public Ecs::SystemBase {
 public:
  void Update();
};

// A spring that starts at rest where its target is.
struct SpringEffectComp {
  float frequency = 1, damp = 1;
  Ref<GameObject> springTargetTransform;
  Vector3Spring vector3Spring;

  static void Bind(SpringEffectComp& spring, GameObjectEntity&) {
    if (spring.springTargetTransform)
      spring.vector3Spring = {spring.springTargetTransform->transform.Position(), Vec3(0)};
  }
};
VES_FIELDS(SpringEffectComp, frequency, damp, springTargetTransform)

}  // namespace Vesko
