/*
 * Lets objects follow a parent without hanging below it. Bind and PreAwake set up followers, from
 * authored children or from a prefab; Update then places them each frame, and once the parent is
 * gone it lets them stay or destroys them after a delay.
 */
#include "core/FollowParent.h"

#include "engine/Time.h"

namespace Vesko {

VES_COMPONENTS(DetachAndFollowParentComp, SpawnChildEntityComp)

void DetachAndFollowParentComp::Bind(DetachAndFollowParentComp& follow, GameObjectEntity& link) {
  Transform& transform = link.transform();
  if (transform.Parent()) follow.parent = transform.Parent()->gameObject;
  // The local pose has to be read before the parent is taken away, as it is the offset that Update
  // applies from then on.
  follow.localPos = transform.LocalPosition();
  follow.localRot = transform.LocalRotation();
  transform.SetParent(nullptr);
}

void ParentSystem::PreAwake() {
  C().For([this](const TransformComp& at, const SpawnChildEntityComp& spawn) {
    const Transform& parent = *at.transform;
    const Quat turn = FromEuler(spawn.localRotation);
    const Placement placement{.position = parent.Position() + turn * spawn.localPos,
                              .rotation = parent.Rotation() * turn};
    const auto instantiate = [&] {
      return spawn.pool ? InstantiatePooled(world(), *spawn.prefab, placement)
                        : Instantiate(world(), *spawn.prefab, placement);
    };
    // The values follow the order in which the component declares its members.
    instantiate().AddComponent(DetachAndFollowParentComp{
        parent.gameObject, spawn.localPos, turn, spawn.destroyIfParentIsNull, Timer(spawn.destroyDelayDuration)});
  });
}

void ParentSystem::Update() {
  Q().For([](Entity entity, const TransformComp& at, DetachAndFollowParentComp& follow) {
    if (follow.parent && follow.parent->ActiveInHierarchy()) {
      const Transform& parent = follow.parent->transform;
      at.transform->SetPose(parent.TransformPoint(follow.localPos), parent.Rotation() * follow.localRot);
    } else if (follow.destroyIfParentIsNull) {
      // Forgetting the parent makes this final: if it is switched on again, the follower doesn't
      // return to it and the delay runs on.
      follow.parent = {};
      if (follow.destroyDelayTimer.Update(Time::Delta())) entity.Destroy();
    } else {
      entity.RemoveComponent<DetachAndFollowParentComp>();
    }
  });
}

}  // namespace Vesko
