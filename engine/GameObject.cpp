/*
 * Builds the object tree, keeps its active state and searches it. Creating, switching and waking
 * an object all end in refreshActive, which first writes the new state through the tree and then
 * hands the behaviours concerned to Lifecycle::settle. Searches go down through visitTree or
 * findActive, or up along the parents. Scene-wide ones start from two lists shared with Lifecycle,
 * the roots and the kept roots.
 */
#include "engine/GameObject.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/Lifecycle.h"

namespace Vesko {

GameObject& GameObject::Create(std::string name, Transform* parent) {
  auto& made = *new GameObject;
  made.name = std::move(name);
  // The place comes first: refreshActive reads the parent to learn whether the new object is
  // active.
  made.transform.enter(parent ? parent->children : Lifecycle::roots, parent);
  made.refreshActive();
  return made;
}

GameObject::~GameObject() {
  // Children go before this object's own behaviours, because members are destroyed only after the
  // destructor's body.
  for (Transform* child : transform.children) delete &child->gameObject;
}

void GameObject::SetActive(bool active) {
  if (activeSelf == active) return;
  activeSelf = active;
  refreshActive();
}

bool GameObject::IsAsleep() const {
  for (const Transform* at = &transform; at; at = at->parent)
    if (at->gameObject.asleep) return true;
  return false;
}

void GameObject::Wake() {
  // Clears this object's flag alone. Below a parent that is still inactive the object stays
  // inactive.
  asleep = false;
  refreshActive();
}

void GameObject::refreshActive() {
  // Things blink in quiet frames too: the list keeps its memory. What settles may switch others meanwhile.
  static std::vector<Behaviour*> spare;
  // Takes the buffer out of the static, so a nested call from within settle finds an empty one and
  // cannot disturb the list being settled here.
  std::vector<Behaviour*> changed = std::exchange(spare, {});
  spreadActive(!transform.parent || transform.parent->gameObject.activeInHierarchy, changed);
  Lifecycle::settle(changed);
  changed.clear();
  spare = std::move(changed);
}

// Collects a parent's behaviours before those of its children. Settling waits until the whole walk
// is done, so it never meets a half-updated tree.
void GameObject::spreadActive(bool parentIsActive, std::vector<Behaviour*>& changed) {
  const bool active = parentIsActive && activeSelf && !asleep;
  // An unchanged object ends the walk, since those below depend on it alone. If a parent turns on
  // above a child with activeSelf off, the child stays false and its subtree is left as it was.
  if (active == activeInHierarchy) return;
  activeInHierarchy = active;
  for (const auto& one : behaviours) changed.push_back(one.get());
  for (Transform* child : transform.children) child->gameObject.spreadActive(active, changed);
}

bool GameObject::IsDestroyRequested() const {
  for (const Transform* at = &transform; at; at = at->parent)
    if (at->gameObject.destroyRequested) return true;
  return false;
}

void GameObject::KeepAcrossScenes() {
  Transform& root = transform.Root();
  // Only a root in the scene's list moves; one that is already kept stays where it is.
  if (root.siblings != &Lifecycle::roots) return;
  root.leave();
  root.enter(Lifecycle::keptRoots, nullptr);
}

Behaviour& GameObject::AddBehaviour(const BehaviourType& type) {
  if (!type.fields)
    throw std::logic_error(fmt::format("{0} is not entered: VES_BEHAVIOURS({0}) in its .cpp", type.name));
  if (!type.create) throw std::invalid_argument(fmt::format("{} is only a base of other behaviours", type.name));
  std::unique_ptr<Behaviour> made = type.create();
  Behaviour& added = *made;
  added.owner = this;
  added.kind = &type;
  // Owner and kind are set by now, so OnAdded can use them. A behaviour that it adds to this
  // object is pushed first and therefore stands earlier in the list.
  added.OnAdded();  // what it needs beside it comes before it
  behaviours.push_back(std::move(made));
  Lifecycle::settle(added);
  return added;
}

void GameObject::Remove(Behaviour& one) {
  if (one.owner == this) Lifecycle::remove(one);
}

template <class Visit>
bool GameObject::visitTree(Inactive inactive, const Visit& visit) const {
  // Asks for the object's own flag, not the one in the hierarchy, so a search that starts below an
  // inactive parent still finds something. Returning true skips this subtree but lets the siblings
  // go on. Sleep is tested for children only, so a sleeping tree can be searched from its own top.
  if (inactive == Inactive::Skip && !activeSelf) return true;
  if (!visit(*this)) return false;
  for (const Transform* child : transform.children)
    if (!child->gameObject.asleep && !child->gameObject.visitTree(inactive, visit)) return false;
  return true;
}

Behaviour* GameObject::GetBehaviour(const BehaviourType& type) const {
  for (const auto& one : behaviours)
    if (one->Kind().Is(type)) return one.get();
  return nullptr;
}

Behaviour* GameObject::GetBehaviourInParents(const BehaviourType& type) const {
  for (const Transform* at = &transform; at; at = at->parent)
    if (Behaviour* found = at->gameObject.GetBehaviour(type)) return found;
  return nullptr;
}

Behaviour* GameObject::GetBehaviourInChildren(const BehaviourType& type, Inactive inactive) const {
  Behaviour* found = nullptr;
  visitTree(inactive, [&](const GameObject& one) {
    found = one.GetBehaviour(type);
    return !found;
  });
  return found;
}

std::vector<Behaviour*> GameObject::AllBehavioursInChildren(const BehaviourType& type, Inactive inactive) const {
  std::vector<Behaviour*> all;
  visitTree(inactive, [&](const GameObject& object) {
    for (const auto& one : object.behaviours)
      if (one->Kind().Is(type)) all.push_back(one.get());
    return true;
  });
  return all;
}

GameObject* GameObject::FindChild(std::string_view path) const {
  // For "Panel/Close" this is "Panel", and the recursion gets the path from character 6 on,
  // "Close". If the first "Panel" has no "Close", the loop tries the next sibling of that name.
  const std::string_view first = path.substr(0, path.find('/'));
  for (const Transform* child : transform.children) {
    if (child->gameObject.name != first) continue;
    if (first.size() == path.size()) return &child->gameObject;
    if (GameObject* found = child->gameObject.FindChild(path.substr(first.size() + 1))) return found;
  }
  return nullptr;
}

namespace {

template <class Matches>
GameObject* findActive(const std::vector<Transform*>& among, const Matches& matches) {
  for (const Transform* one : among) {
    GameObject& object = one->gameObject;
    // Skips the whole subtree, as nothing below an inactive object is active.
    if (!object.ActiveInHierarchy()) continue;
    if (matches(object)) return &object;
    if (GameObject* found = findActive(one->Children(), matches)) return found;
  }
  return nullptr;
}

template <class Matches>
GameObject* findInScene(const Matches& matches) {
  GameObject* found = findActive(Lifecycle::roots, matches);
  return found ? found : findActive(Lifecycle::keptRoots, matches);
}

}  // namespace

GameObject* FindObject(std::string_view name) {
  return findInScene([&](const GameObject& one) { return one.name == name; });
}
GameObject* FindObjectWithTag(std::string_view tag) {
  return findInScene([&](const GameObject& one) { return one.tag == tag; });
}

std::vector<Behaviour*> FindBehaviours(const BehaviourType& type, Inactive inactive) {
  std::vector<Behaviour*> all;
  for (const auto* roots : {&Lifecycle::roots, &Lifecycle::keptRoots})
    for (const Transform* root : *roots) {
      // visitTree does not test its starting object for sleep, so the roots are tested here.
      if (root->gameObject.IsAsleep()) continue;
      const auto found = root->gameObject.AllBehavioursInChildren(type, inactive);
      all.insert(all.end(), found.begin(), found.end());
    }
  return all;
}

}  // namespace Vesko
