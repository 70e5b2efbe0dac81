/*
 * Resolves the name of an animated member to one place in a scene object, once, and from then on
 * reads, writes and mixes it as up to four numbers, whatever its real type is. The transform's own
 * names are tried first, then the described fields of the object's behaviours. A name that leads
 * nowhere leaves the kind at None. IsAlive must hold before a read or a write, as these go
 * straight to the stored object and address.
 */
#include "engine/AnimatedMember.h"

#include "engine/AnimationController.h"
#include "engine/ui/RectTransform.h"

namespace Vesko {

namespace {

Quat asQuat(Vec4 v) {
  return {v.w, v.x, v.y, v.z};
}
Vec4 asNumbers(Quat q) {
  return {q.x, q.y, q.z, q.w};
}

}  // namespace

AnimatedMember::AnimatedMember(GameObject& root, const AnimationChannel& channel) {
  GameObject* const found = channel.path.empty() ? &root : root.FindChild(channel.path);
  if (!found) return;
  object = found;
  std::string_view name = channel.member;
  relative = name.starts_with('+');
  if (relative) name.remove_prefix(1);
  // "+position.x" becomes a relative "position" with part 0; colours count alike, as g stands at 5
  // and 5 % 4 is 1. An empty name gives npos, so back() is not called on it below.
  const std::size_t letter = std::string_view("xyzwrgba").find(name.empty() ? ' ' : name.back());
  if (letter != name.npos && name.ends_with(std::string{'.', name.back()})) {
    part = static_cast<int>(letter % 4);
    name.remove_suffix(2);
  }
  findInTransform(name);
  if (kind == Kind::None) findInBehaviours(name);
  // A lone number of a quaternion means nothing as an angle, and text can't mix with numbers: both
  // count as not found.
  if (IsText() != channel.isText || (kind == Kind::Rotation && part >= 0)) kind = Kind::None;
}

void AnimatedMember::findInTransform(std::string_view name) {
  if (name == "position") kind = Kind::Position;
  if (name == "rotation") kind = Kind::Rotation;
  if (name == "scale") kind = Kind::Scale;
  if (name == "active") kind = Kind::Active;
}

void AnimatedMember::findInBehaviours(std::string_view name) {
  const std::size_t dot = name.find('.');
  const BehaviourType* const wanted = dot == name.npos ? nullptr : FindBehaviourType(name.substr(0, dot));
  if (dot != name.npos && !wanted) return;
  if (wanted) name.remove_prefix(dot + 1);
  // The first behaviour with such a field ends the search, even if the field's type can't be
  // animated.
  for (const auto& one : object->Behaviours()) {
    if (wanted && !one->Kind().Is(*wanted)) continue;
    const Field* const field = FindField(*one->Kind().fields, name);
    if (!field) continue;
    holder = *one;
    address = static_cast<std::byte*>(one->Kind().record(*one)) + field->offset;
    const Type& type = *field->type;
    if (type.kind == TypeKind::Float) kind = Kind::Floats;
    // Other sizes are left out because the value is accessed through an int pointer.
    if (type.kind == TypeKind::Integer && type.size == sizeof(int)) kind = Kind::Int;
    if (type.kind == TypeKind::Bool) kind = Kind::Bool;
    if (type.kind == TypeKind::Text) kind = Kind::Text;
    if (type.isVector && type.Fields()[0].type->kind == TypeKind::Float) {
      kind = Kind::Floats;
      count = static_cast<int>(type.Fields().size());
    }
    return;
  }
}

bool AnimatedMember::IsAlive() const {
  return kind != Kind::None && object && (!address || holder);
}

Vec4 AnimatedMember::readWhole() const {
  const Transform& transform = object->transform;
  switch (kind) {
    case Kind::Position:
      return Vec4(transform.LocalPosition(), 0);
    case Kind::Rotation:
      return asNumbers(transform.LocalRotation());
    case Kind::Scale:
      return Vec4(transform.LocalScale(), 0);
    case Kind::Active:
      return Vec4(object->ActiveSelf());
    case Kind::Floats: {
      Vec4 numbers{0};
      for (int i = 0; i < count; ++i) numbers[i] = static_cast<const float*>(address)[i];
      return numbers;
    }
    case Kind::Int:
      return Vec4(static_cast<float>(*static_cast<const int*>(address)));
    case Kind::Bool:
      return Vec4(*static_cast<const bool*>(address));
    case Kind::None:
    case Kind::Text:
      break;
  }
  return {};
}

void AnimatedMember::writeWhole(Vec4 value) const {
  Transform& transform = object->transform;
  switch (kind) {
    case Kind::Position:
      return transform.SetLocalPosition(value);
    case Kind::Rotation:
      return transform.SetLocalRotation(asQuat(value));
    case Kind::Scale:
      return transform.SetLocalScale(value);
    case Kind::Active:
      // Anything above 0.5 is on. SetActive is called just for a change, not at each write.
      if (object->ActiveSelf() != value.x > 0.5f) object->SetActive(value.x > 0.5f);
      return;
    case Kind::Floats:
      for (int i = 0; i < count; ++i) static_cast<float*>(address)[i] = value[i];
      break;
    case Kind::Int:
      *static_cast<int*>(address) = RoundToInt(value.x);
      break;
    case Kind::Bool:
      *static_cast<bool*>(address) = value.x > 0.5f;
      break;
    case Kind::None:
    case Kind::Text:
      break;
  }
  // Fields are written past any setter, so a rect has to be told that its values changed.
  if (transform.rect && transform.rect == holder.Get()) transform.rect->Refresh();
}

Vec4 AnimatedMember::Read() const {
  const Vec4 whole = readWhole();
  return part < 0 ? whole : Vec4(whole[part]);
}

void AnimatedMember::Write(Vec4 value) const {
  if (part < 0) return writeWhole(value);
  // Keeps the other numbers: part 1 of (1, 2, 3, 0) written with 5 gives (1, 5, 3, 0).
  Vec4 whole = readWhole();
  whole[part] = value.x;
  writeWhole(whole);
}

Vec4 AnimatedMember::FromKeys(Vec4 keyed, Vec4 original) const {
  if (kind != Kind::Rotation) return relative ? original + keyed : keyed;
  // Rotations are keyed as Euler angles; a relative one is joined to the original by a product,
  // not a sum.
  const Quat turned = FromEuler(keyed);
  return asNumbers(relative ? asQuat(original) * turned : turned);
}

Vec4 AnimatedMember::Blend(Vec4 from, Vec4 to, float weight) const {
  // Switches have no middle, so they take the new value at any weight; numbers go evenly, 2 to 6
  // at 0.25 giving 3.
  if (kind == Kind::Active || kind == Kind::Bool) return to;
  if (kind != Kind::Rotation) return from + (to - from) * weight;
  return asNumbers(Slerp(asQuat(from), asQuat(to), weight));
}

}  // namespace Vesko
