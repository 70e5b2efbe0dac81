#pragma once
#include <vector>

#include "engine/Math.h"

namespace Vesko {

class GameObject;
class RectTransform;

// The place of a scene object. What is kept is relative to the parent; world values are derived when asked for.
class Transform {
 public:
  explicit Transform(GameObject& owner) : gameObject(owner) {}
  Transform(const Transform&) = delete;

  GameObject& gameObject;

  Vec3 LocalPosition() const { return localPosition; }
  Quat LocalRotation() const { return localRotation; }
  Vec3 LocalScale() const { return localScale; }
  void SetLocalPosition(Vec3);
  void SetLocalRotation(Quat);
  void SetLocalScale(Vec3);
  Vec3 LocalEuler() const { return ToEuler(localRotation); }
  void SetLocalEuler(Vec3 degrees) { SetLocalRotation(FromEuler(degrees)); }

  Vec3 Position() const { return Vec3(LocalToWorld()[3]); }
  Quat Rotation() const;
  Vec3 WorldScale() const;  // approximate under a turned and unevenly scaled parent
  void SetPosition(Vec3);
  void SetRotation(Quat);
  void SetPose(Vec3 position, Quat rotation);

  Vec3 Right() const { return Rotation() * kRight; }
  Vec3 Up() const { return Rotation() * kUp; }
  Vec3 Forward() const { return Rotation() * kForward; }

  const Mat4& LocalToWorld() const;
  Vec3 TransformPoint(Vec3 local) const { return Vec3(LocalToWorld() * Vec4(local, 1)); }
  Vec3 InverseTransformPoint(Vec3 world) const;  // 0 along an axis that is scaled to nothing
  Vec3 InverseTransformDirection(Vec3 world) const { return glm::conjugate(Rotation()) * world; }

  Transform* Parent() const { return parent; }
  Transform& Root();
  // Without a parent the object becomes a root of its scene. `keepWorldPlace` false keeps the local values instead.
  void SetParent(Transform* newParent, bool keepWorldPlace = true);
  bool IsChildOf(const Transform& other) const;  // also true for itself

  const std::vector<Transform*>& Children() const { return children; }
  int ChildCount() const { return static_cast<int>(children.size()); }
  Transform& Child(int index) const { return *children.at(static_cast<std::size_t>(index)); }
  int SiblingIndex() const;  // counted among the scene's roots when there is no parent
  void SetSiblingIndex(int);
  void SetAsLastSibling();

  // The rectangle of a UI object, which keeps its anchored position and this local position in step; else nullptr.
  RectTransform* rect = nullptr;

  // Changes whenever the world placement may have changed; caches compare it.
  std::uint32_t Version() const {
    LocalToWorld();
    return version;
  }

 private:
  friend class GameObject;
  friend class Lifecycle;
  friend class TreeCopy;
  void markMoved();
  void enter(std::vector<Transform*>& list, Transform* newParent);
  void leave();

  Vec3 localPosition{0}, localScale{1};
  Quat localRotation = kNoRotation;
  Transform* parent = nullptr;
  std::vector<Transform*> children;
  std::vector<Transform*>* siblings = nullptr;  // the list that holds it: its parent's, or the roots of its scene

  // While it is outdated, so are those of all children.
  mutable Mat4 localToWorld{1};
  mutable bool outdated = true;
  mutable std::uint32_t version = 0;
};

}  // namespace Vesko
