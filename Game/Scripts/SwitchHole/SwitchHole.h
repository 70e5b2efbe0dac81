#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"

namespace Game {

using namespace Vesko;

// A hole with a fence that opens and shuts with every snake that enters another one. No level brings it yet: its system
// stands in no table, and so it is a hole like others.
struct SwitchHoleComp {
  Ref<Animator> fenceAnimator, holeAnimator;
  bool isClosed = false;   // as it begins, once it has been bound
  bool isSwitched = true;  // about to turn into the other state
  int lastCompletedSnakeCount = 0;

  static void Bind(SwitchHoleComp& hole, GameObjectEntity&) { hole.isClosed = !hole.isClosed; }  // its first switch
};
VES_FIELDS(SwitchHoleComp, fenceAnimator, holeAnimator, isClosed)

class SwitchHoleSystem : public Ecs::SystemBase {
 public:
  void Update();
};

}  // namespace Game
