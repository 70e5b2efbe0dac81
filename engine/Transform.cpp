/*
 * Derives world placement from local values and keeps the tree of parents and children. Setters
 * change local values and mark the matrix outdated, downwards through the children; `LocalToWorld`
 * computes it again when asked, upwards through the parents. A transform is listed by its parent
 * or among the roots of a scene, and `siblings` points to that list. It is null for the root of a
 * template.
 */
#include "engine/Transform.h"

#include <algorithm>
#include <stdexcept>

#include "engine/GameObject.h"
#include "engine/Lifecycle.h"
#include "engine/ui/RectTransform.h"

namespace Vesko {

namespace {

// Popups grow from a scale of zero: what is placed on them meanwhile must get finite values.
Vec3 divided(Vec3 value, Vec3 by, Vec3 whenZero) {
  for (int axis = 0; axis < 3; ++axis) value[axis] = by[axis] == 0 ? whenZero[axis] : value[axis] / by[axis];
  return value;
}

}  // namespace

void Transform::markMoved() {
  // Can stop here, since the children of an outdated transform are outdated already.
  // `LocalToWorld` keeps this true by bringing the parents up to date first.
  if (outdated) return;
  outdated = true;
  for (Transform* child : children) child->markMoved();
}

void Transform::SetLocalPosition(Vec3 value) {
  // Taken before the old value is overwritten; the rectangle needs the difference.
  const Vec3 by = value - localPosition;
  localPosition = value;
  markMoved();
  if (rect) rect->OnMoved(Vec2(by));
}
void Transform::SetLocalRotation(Quat value) {
  localRotation = value;
  markMoved();
}
void Transform::SetLocalScale(Vec3 value) {
  localScale = value;
  markMoved();
}

const Mat4& Transform::LocalToWorld() const {
  if (!outdated) return localToWorld;
  const glm::mat3 turned = glm::mat3_cast(localRotation);
  const Mat4 local(Vec4(turned[0] * localScale.x, 0), Vec4(turned[1] * localScale.y, 0),
                   Vec4(turned[2] * localScale.z, 0), Vec4(localPosition, 1));
  localToWorld = parent ? parent->LocalToWorld() * local : local;
  outdated = false;
  ++version;
  return localToWorld;
}

Quat Transform::Rotation() const {
  return parent ? parent->Rotation() * localRotation : localRotation;
}

Vec3 Transform::WorldScale() const {
  // Takes the rotation out of the matrix, which leaves the scale on the diagonal.
  const glm::mat3 unturned = glm::mat3_cast(glm::conjugate(Rotation())) * glm::mat3(LocalToWorld());
  return {unturned[0][0], unturned[1][1], unturned[2][2]};
}

void Transform::SetPosition(Vec3 world) {
  SetLocalPosition(parent ? parent->InverseTransformPoint(world) : world);
}
void Transform::SetRotation(Quat world) {
  SetLocalRotation(parent ? glm::conjugate(parent->Rotation()) * world : world);
}
void Transform::SetPose(Vec3 position, Quat rotation) {
  SetRotation(rotation);
  SetPosition(position);
}

Vec3 Transform::InverseTransformPoint(Vec3 world) const {
  const Vec3 point = parent ? parent->InverseTransformPoint(world) : world;
  // Undoes position, rotation and scale in that order, the reverse of how the matrix applies them.
  return divided(glm::conjugate(localRotation) * (point - localPosition), localScale, Vec3(0));
}

Transform& Transform::Root() {
  Transform* root = this;
  while (root->parent) root = root->parent;
  return *root;
}

bool Transform::IsChildOf(const Transform& other) const {
  for (const Transform* at = this; at; at = at->parent)
    if (at == &other) return true;
  return false;
}

void Transform::enter(std::vector<Transform*>& list, Transform* newParent) {
  siblings = &list;
  parent = newParent;
  list.push_back(this);
  markMoved();
}
void Transform::leave() {
  if (siblings) std::erase(*siblings, this);
  siblings = nullptr;
  parent = nullptr;
  markMoved();
}

void Transform::SetParent(Transform* newParent, bool keepWorldPlace) {
  if (newParent == parent) return;
  // Also refuses the transform itself, as `IsChildOf` counts it. A ring would make the walks up to
  // the root endless.
  if (newParent && newParent->IsChildOf(*this))
    throw std::invalid_argument("'" + gameObject.name + "' can't become a child of its own child '" +
                                newParent->gameObject.name + "'");
  // World values and the list of roots must be read before `leave`, which cuts the link to the
  // parent.
  const Vec3 position = Position(), scale = WorldScale();
  const Quat rotation = Rotation();
  std::vector<Transform*>* rootsOfScene = Root().siblings;
  if (!rootsOfScene) rootsOfScene = &Lifecycle::roots;  // taken out of a template
  leave();
  enter(newParent ? newParent->children : *rootsOfScene, newParent);
  if (keepWorldPlace) {
    SetPose(position, rotation);
    // With a local scale of 1, `WorldScale` tells what the new parents contribute. To keep a world
    // scale of 2 below a parent of 4, the local one becomes 0.5. Along an axis where the parents
    // have 0, the old world scale is taken as the local one.
    localScale = Vec3(1);
    markMoved();
    SetLocalScale(divided(scale, WorldScale(), scale));
  }
  if (rect) rect->OnParentChanged(keepWorldPlace);
  gameObject.refreshActive();
}

int Transform::SiblingIndex() const {
  if (!siblings) return 0;
  return static_cast<int>(std::find(siblings->begin(), siblings->end(), this) - siblings->begin());
}
void Transform::SetSiblingIndex(int index) {
  if (!siblings) return;
  std::erase(*siblings, this);
  // The size is that without this transform: among three siblings, index 9 is clamped to 2, the
  // last place.
  siblings->insert(siblings->begin() + std::clamp(index, 0, static_cast<int>(siblings->size())), this);
}
void Transform::SetAsLastSibling() {
  if (siblings) SetSiblingIndex(static_cast<int>(siblings->size()));
}

}  // namespace Vesko
