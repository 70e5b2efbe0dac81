#pragma once
#include <string>

#include "engine/GameObject.h"

namespace Vesko {

struct AnimationChannel;

// One value of a scene object that an animation moves, found once by its name: reading and writing cost no search.
// Rotations are read and written as a quaternion's x, y, z, w.
class AnimatedMember {
 public:
  AnimatedMember() = default;
  AnimatedMember(GameObject& root, const AnimationChannel&);  // not alive when there is no such child or member

  bool IsAlive() const;
  bool IsText() const { return kind == Kind::Text; }

  Vec4 Read() const;
  void Write(Vec4) const;
  const std::string& ReadText() const { return *static_cast<const std::string*>(address); }
  void WriteText(const std::string& text) const { *static_cast<std::string*>(address) = text; }

  Vec4 FromKeys(Vec4 keyed, Vec4 original) const;  // what the keys mean for this member
  Vec4 Blend(Vec4 from, Vec4 to, float weight) const;

 private:
  enum class Kind { None, Position, Rotation, Scale, Active, Floats, Int, Bool, Text };

  Vec4 readWhole() const;
  void writeWhole(Vec4) const;
  void findInTransform(std::string_view name);
  void findInBehaviours(std::string_view name);

  Kind kind = Kind::None;
  Ref<GameObject> object;
  Ref<Behaviour> holder;    // of a described field
  void* address = nullptr;  // the field
  int count = 1;            // of its floats
  int part = -1;            // only this one of several numbers
  bool relative = false;    // the keys are added to the original value
};

}  // namespace Vesko
