#pragma once
#include "core/tween/Tween.h"
#include "ecs/System.h"

namespace Vesko {

// The movement of an entity's object, one at a time: a new one takes the place of the old.
struct TweenComp {
  TweenRunner tweenRunner;
  bool completed = false;
};

TweenRunner Tween(Ecs::Entity, Space = Space::World);
bool HasTween(Ecs::Entity);
bool ForceCompleteTween(Ecs::Entity);  // jumps to its end; false when nothing was moving

class TweenSystem : public Ecs::SystemBase {
 public:
  void Update();
};

}  // namespace Vesko
