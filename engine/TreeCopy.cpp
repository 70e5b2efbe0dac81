#include "engine/TreeCopy.h"

#include "engine/Lifecycle.h"

namespace Vesko {

TreeCopy::TreeCopy(const GameObject& original, Transform* parent) {
  copyObject(original, parent ? parent->children : Lifecycle::roots, parent);
  Root().asleep = true;
  for (const auto& [from, to] : pairs)
    for (std::size_t i = 0; i < from->behaviours.size(); ++i) {
      Behaviour& copied = *to->behaviours[i];
      if (copied.Kind().holdsReferences) Redirect(*copied.Kind().fields, copied.Kind().record(copied));
      copied.OnCopied(*from->behaviours[i], *this);
    }
}

void TreeCopy::copyObject(const GameObject& original, std::vector<Transform*>& siblings, Transform* parent) {
  auto& copy = *new GameObject;
  original.copyNumber = static_cast<std::uint32_t>(pairs.size());
  pairs.emplace_back(&original, &copy);
  copy.name = original.name;
  copy.tag = original.tag;
  copy.activeSelf = original.activeSelf;
  copy.transform.localPosition = original.transform.localPosition;
  copy.transform.localRotation = original.transform.localRotation;
  copy.transform.localScale = original.transform.localScale;
  copy.transform.enter(siblings, parent);
  copyBehaviours(original, copy);
  copy.transform.children.reserve(original.transform.children.size());
  for (const Transform* child : original.transform.children)
    copyObject(child->gameObject, copy.transform.children, &copy.transform);
}

void TreeCopy::copyBehaviours(const GameObject& original, GameObject& copy) {
  copy.behaviours.reserve(original.behaviours.size());
  for (std::size_t i = 0; i < original.behaviours.size(); ++i) {
    Behaviour& from = *original.behaviours[i];
    const BehaviourType& type = from.Kind();
    // One that came along with the behaviour before it is there already.
    const bool isThere = i < copy.behaviours.size() && &copy.behaviours[i]->Kind() == &type;
    Behaviour& to = isThere ? *copy.behaviours[i] : copy.AddBehaviour(type);
    to.SetEnabled(from.Enabled());
    const auto* source = static_cast<const char*>(type.record(from));
    auto* target = static_cast<char*>(type.record(to));
    for (const Field& field : type.fields->Fields()) field.type->copy(target + field.offset, source + field.offset);
  }
}

Object* TreeCopy::counterpart(Object* original) const {
  const auto copyOf = [&](const GameObject& object) -> GameObject* {
    const std::uint32_t number = object.copyNumber;
    return number < pairs.size() && pairs[number].first == &object ? pairs[number].second : nullptr;
  };
  if (auto* object = dynamic_cast<GameObject*>(original)) return copyOf(*object);
  auto* behaviour = static_cast<Behaviour*>(original);
  const GameObject* copy = copyOf(behaviour->Owner());
  if (!copy) return nullptr;
  const auto& all = behaviour->Owner().behaviours;
  for (std::size_t i = 0; i < all.size(); ++i)
    if (all[i].get() == behaviour) return copy->behaviours[i].get();
  return nullptr;
}

void TreeCopy::Redirect(const Type& type, void* value) const {
  WalkReferences(type, value, const_cast<TreeCopy*>(this), [](void* context, const Type& kind, void* at) {
    if (kind.reference->kind != kSceneReference) return;
    const auto& reference = static_cast<const SceneReferenceInfo&>(*kind.reference);
    Object* named = reference.get(at);
    if (!named) return;
    if (Object* copied = static_cast<TreeCopy*>(context)->counterpart(named)) reference.set(at, copied);
  });
}

GameObject& CloneAsleep(const GameObject& original, const Placement& placement) {
  GameObject& copy = TreeCopy(original, placement.parent).Root();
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
