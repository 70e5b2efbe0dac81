#pragma once
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Vesko {

// Goes where its parent goes without being its child, so that it may outlive it. Authored on a child, which then leaves
// its parent. Nothing in this game does so yet.
struct DetachAndFollowParentComp {
  Ref<GameObject> parent;
  Vec3 localPos{0};
  Quat localRot = kNoRotation;
  bool destroyIfParentIsNull = false;  // else it stays where it was; a switched-off parent counts as gone
  Timer destroyDelayTimer;

  static void Bind(DetachAndFollowParentComp&, GameObjectEntity&);
};
VES_FIELDS(DetachAndFollowParentComp, destroyIfParentIsNull, destroyDelayTimer)

// Brings a follower of its own along.
struct SpawnChildEntityComp {
  Ref<GameObject> prefab;
  Vec3 localPos{0}, localRotation{0};  // degrees
  bool destroyIfParentIsNull = false;
  float destroyDelayDuration = 0;  // seconds
  bool pool = false;
};
VES_FIELDS(SpawnChildEntityComp, prefab, localPos, localRotation, destroyIfParentIsNull, destroyDelayDuration, pool)

class ParentSystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Update();
};

}  // namespace Vesko
