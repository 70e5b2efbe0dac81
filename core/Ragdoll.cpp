/*
 * Lets a ragdoll take over from an animated figure: it copies the pose, leaves its parent, is
 * switched on and only then may get a push. A push at a point can also turn the bodies.
 */
#include "core/Ragdoll.h"

namespace Vesko {

VES_COMPONENTS(RagdollComp)

void RagdollComp::SyncTransforms() {
  for (std::size_t i = 0; i < ragdollBoneTransformRefs.size(); ++i) {
    const Transform& from = ragdollBoneTransformRefs[i]->transform;
    Transform& bone = ragdollBoneTransforms.at(i)->transform;
    bone.SetLocalPosition(from.LocalPosition());
    bone.SetLocalRotation(from.LocalRotation());
  }
  // World poses go last: a local copy to a parent bone afterwards would carry the body off again.
  for (std::size_t i = 0; i < ragdollRigidbodies.size(); ++i) {
    const Transform& from = ragdollRigidbodyRefs.at(i)->transform;
    ragdollRigidbodies[i]->transform().SetPose(from.Position(), from.Rotation());
  }
}

void RagdollComp::Activate() {
  SyncTransforms();
  ragdollGameObject->transform.SetParent(nullptr);
  ragdollGameObject->SetActive(true);
}

void RagdollComp::Activate(Vec3 force, ForceMode mode) {
  Activate();
  for (const Ref<RigidBody>& body : ragdollRigidbodies) body->AddForce(force, mode);
}

void RagdollComp::Activate(Vec3 pos, Vec3 force, ForceMode mode) {
  Activate();
  for (const Ref<RigidBody>& body : ragdollRigidbodies) body->AddForceAt(pos, force, mode);
}

void HoldTogether(RigidBody& body, RigidBody& before, Vec3 mostBend) {
  // A bend of 20 degrees allows -20 to 20 about that axis.
  LimitedJoint& joint = body.Owner().Add<LimitedJoint>();
  joint.connectedBody = before;
  joint.lowAngles = -mostBend;
  joint.highAngles = mostBend;
  joint.spring = 30;
  joint.damper = 10;
}

}  // namespace Vesko
