#pragma once
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Physics.h"

namespace Vesko {

// A second body that lies ready, switched off, to fall in place of the animated one. Lists belong together by index.
struct RagdollComp {
  Ref<GameObject> ragdollGameObject;
  std::vector<Ref<GameObject>> ragdollBoneTransforms, ragdollBoneTransformRefs;  // its bones, and those to copy
  std::vector<Ref<RigidBody>> ragdollRigidbodies;
  std::vector<Ref<GameObject>> ragdollRigidbodyRefs;

  void SyncTransforms();
  void Activate();  // takes the pose of the animated one, and falls
  void Activate(Vec3 force, ForceMode = ForceMode::VelocityChange);
  void Activate(Vec3 pos, Vec3 force, ForceMode = ForceMode::VelocityChange);
};
VES_FIELDS(RagdollComp, ragdollGameObject, ragdollBoneTransforms, ragdollBoneTransformRefs, ragdollRigidbodies,
           ragdollRigidbodyRefs)

// A link of a chain. It bends softly, up to this many degrees about each axis.
void HoldTogether(RigidBody&, RigidBody& before, Vec3 mostBend);

}  // namespace Vesko
