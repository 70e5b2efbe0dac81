#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Behaviour.h"
#include "engine/Object.h"
#include "engine/Transform.h"

namespace Vesko {

enum class Inactive { Skip, Include };

// A thing in a scene: a name, a place among others, and behaviours in the order in which they were added.
// Objects belong to their scene; nobody deletes one, `Destroy` asks for it.
class GameObject final : public Object {
 public:
  static GameObject& Create(std::string name, Transform* parent = nullptr);

  std::string name;
  std::string tag;
  Transform transform{*this};

  bool ActiveSelf() const { return activeSelf; }
  bool ActiveInHierarchy() const { return activeInHierarchy; }
  void SetActive(bool);

  // Gone, with its children, at the end of the frame; until then it is present and goes on.
  void Destroy();
  void Destroy(float afterSeconds);
  bool IsDestroyRequested() const;  // for itself or with a parent
  void KeepAcrossScenes();          // with the whole tree it belongs to

  template <class T>
  T& Add() {
    return static_cast<T&>(AddBehaviour(BehaviourTypeOf<T>()));
  }
  Behaviour& AddBehaviour(const BehaviourType&);
  void Remove(Behaviour&);  // its OnDisable and OnDestroy run at once

  // The first of that type or of one derived from it; nullptr when there is none.
  template <class T>
  T* Get() const {
    return static_cast<T*>(GetBehaviour(BehaviourTypeOf<T>()));
  }
  template <class T>
  T* GetInParents() const {
    return static_cast<T*>(GetBehaviourInParents(BehaviourTypeOf<T>()));
  }
  // This object first, then its children depth first.
  template <class T>
  T* GetInChildren(Inactive inactive = Inactive::Skip) const {
    return static_cast<T*>(GetBehaviourInChildren(BehaviourTypeOf<T>(), inactive));
  }
  template <class T>
  std::vector<T*> AllInChildren(Inactive inactive = Inactive::Skip) const {
    std::vector<T*> all;
    for (Behaviour* one : AllBehavioursInChildren(BehaviourTypeOf<T>(), inactive)) all.push_back(static_cast<T*>(one));
    return all;
  }
  Behaviour* GetBehaviour(const BehaviourType&) const;
  Behaviour* GetBehaviourInParents(const BehaviourType&) const;
  Behaviour* GetBehaviourInChildren(const BehaviourType&, Inactive = Inactive::Skip) const;
  std::vector<Behaviour*> AllBehavioursInChildren(const BehaviourType&, Inactive = Inactive::Skip) const;

  // "Panel/Close" among the children, active or not; nullptr when there is none.
  GameObject* FindChild(std::string_view path) const;

  const std::vector<std::unique_ptr<Behaviour>>& Behaviours() const { return behaviours; }

  // A template's tree and a copy that has not been woken do nothing and are found by no search from outside.
  bool IsAsleep() const;
  void Wake();

 private:
  friend class Lifecycle;
  friend class Transform;
  friend class TreeCopy;
  GameObject() = default;
  ~GameObject() override;

  template <class Visit>
  bool visitTree(Inactive, const Visit&) const;  // stops when `visit` returns false
  void refreshActive();                          // after a flag or the parent has changed
  void spreadActive(bool parentIsActive, std::vector<Behaviour*>& changed);

  std::vector<std::unique_ptr<Behaviour>> behaviours;
  bool activeSelf = true, activeInHierarchy = false;
  bool asleep = false;  // only at the top of a sleeping tree
  bool destroyRequested = false;
  mutable std::uint32_t copyNumber = 0;  // while its tree is being copied
};

// Where a copy goes: under a parent with its own local values, or at a world pose.
struct Placement {
  Transform* parent = nullptr;
  std::optional<Vec3> position;
  std::optional<Quat> rotation;
  bool active = true;  // false: the copy's own flag is off, so nothing in it wakes yet
};

// Copies an object with its children and all described fields; references inside the tree point into the copy.
GameObject& Clone(const GameObject& original, const Placement& = {});
// The same in two steps: the copy's values may be changed before `Wake` calls Awake on its behaviours.
GameObject& CloneAsleep(const GameObject& original, const Placement& = {});

// Anywhere in the loaded scene, active objects only; nullptr when there is none.
GameObject* FindObject(std::string_view name);
GameObject* FindObjectWithTag(std::string_view tag);
std::vector<Behaviour*> FindBehaviours(const BehaviourType&, Inactive = Inactive::Skip);
template <class T>
T* FindBehaviour() {
  const auto all = FindBehaviours(BehaviourTypeOf<T>());
  return all.empty() ? nullptr : static_cast<T*>(all.front());
}

}  // namespace Vesko
