/*
 * Clones an object with its subtree in two passes. The constructor builds the objects and
 * behaviours and lists each original beside its copy; CopyValues then fills in what they hold. The
 * passes are apart because a reference in the first object may name the last one, so it can be
 * redirected only when the list is complete. The copy stays asleep until Clone wakes it.
 */
#include "engine/TreeCopy.h"

#include "engine/Lifecycle.h"

namespace Vesko {

TreeCopy::TreeCopy(const GameObject& original, Transform* parent) {
  copyObject(original, parent ? parent->children : Lifecycle::roots, parent);
  Root().asleep = true;
}

void TreeCopy::copyObject(const GameObject& original, std::vector<Transform*>& siblings, Transform* parent) {
  auto& copy = *new GameObject;
  // Listed before its children are visited, so the root is the front pair and parents come before
  // their children.
  pairs.emplace_back(&original, &copy);
  copy.name = original.name;
  copy.transform.enter(siblings, parent);
  copy.behaviours.reserve(original.behaviours.size());
  for (std::size_t i = 0; i < original.behaviours.size(); ++i) {
    const BehaviourType& type = original.behaviours[i]->Kind();
    // Adding an earlier behaviour may have brought this one along at the same index. Adding it
    // twice would shift those behind it, and CopyValues and counterpart match behaviours by index.
    const bool cameAlong = i < copy.behaviours.size() && &copy.behaviours[i]->Kind() == &type;
    if (!cameAlong) copy.AddBehaviour(type);
  }
  copy.transform.children.reserve(original.transform.children.size());
  for (const Transform* child : original.transform.children)
    copyObject(child->gameObject, copy.transform.children, &copy.transform);
}

void TreeCopy::CopyValues() {
  // The numbers stay on the originals afterwards, so counterpart checks them against the list
  // before it relies on them.
  for (std::size_t i = 0; i < pairs.size(); ++i) pairs[i].first->copyNumber = static_cast<std::uint32_t>(i);
  for (const auto& [from, to] : pairs) {
    to->tag = from->tag;
    to->activeSelf = from->activeSelf;
    to->transform.localPosition = from->transform.localPosition;
    to->transform.localRotation = from->transform.localRotation;
    to->transform.localScale = from->transform.localScale;
    to->transform.markMoved();
    for (std::size_t i = 0; i < from->behaviours.size(); ++i) {
      Behaviour &original = *from->behaviours[i], &copy = *to->behaviours[i];
      const BehaviourType& type = original.Kind();
      const auto* source = static_cast<const char*>(type.record(original));
      auto* target = static_cast<char*>(type.record(copy));
      for (const Field& field : type.fields->Fields()) field.type->copy(target + field.offset, source + field.offset);
      // The plain copy above still names parts of the original, so this has to follow it.
      if (type.holdsReferences) Redirect(*type.fields, target);
      copy.SetEnabled(original.Enabled());
      // This behaviour has its fields and enabled state by now, but objects later in the list may
      // still lack theirs.
      copy.OnCopied(original, *this);
    }
  }
}

Object* TreeCopy::counterpart(Object* original) const {
  const auto copyOf = [&](const GameObject& object) -> GameObject* {
    // The number may be left from another copy. With three pairs, 7 is out of range, and 1 counts
    // only if the second pair really starts with this object.
    const std::uint32_t number = object.copyNumber;
    return number < pairs.size() && pairs[number].first == &object ? pairs[number].second : nullptr;
  };
  if (auto* object = dynamic_cast<GameObject*>(original)) return copyOf(*object);
  // Whatever is not a GameObject is taken to be a Behaviour here.
  auto* behaviour = static_cast<Behaviour*>(original);
  const GameObject* copy = copyOf(behaviour->Owner());
  if (!copy) return nullptr;
  const auto& all = behaviour->Owner().behaviours;
  for (std::size_t i = 0; i < all.size(); ++i)
    if (all[i].get() == behaviour) return copy->behaviours[i].get();
  return nullptr;
}

void TreeCopy::Redirect(const Type& type, void* value) const {
  WalkReferences(type, value, const_cast<TreeCopy*>(this), [](void* context, const Type& referenceType, void* at) {
    const SceneReferenceInfo* reference = AsSceneReference(referenceType);
    Object* named = reference ? reference->get(at) : nullptr;
    if (!named) return;
    // What lies outside the copied tree has no counterpart, so the copy goes on naming the same
    // object as the original.
    if (Object* copied = static_cast<TreeCopy*>(context)->counterpart(named)) reference->set(at, copied);
  });
}

GameObject& CloneAsleep(const GameObject& original, const Placement& placement) {
  TreeCopy made(original, placement.parent);
  made.CopyValues();
  GameObject& copy = made.Root();
  // Placement and activity come after CopyValues, which would overwrite them with those of the
  // original.
  if (placement.rotation) copy.transform.SetRotation(*placement.rotation);
  if (placement.position) copy.transform.SetPosition(*placement.position);
  if (!placement.active) copy.SetActive(false);
  return copy;
}

GameObject& Clone(const GameObject& original, const Placement& placement) {
  GameObject& copy = CloneAsleep(original, placement);
  copy.Wake();
  return copy;
}

}  // namespace Vesko
