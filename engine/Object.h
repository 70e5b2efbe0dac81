#pragma once
#include <cstdint>

namespace Vesko {

// What a kept reference may name: scene objects and their behaviours.
class Object {
 public:
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  int InstanceId() const { return static_cast<int>(slot); }  // unique among the living

 protected:
  Object();
  virtual ~Object();

 private:
  template <class T>
  friend class Ref;
  static Object* Living(std::uint32_t slot, std::uint32_t generation);  // nullptr once it is gone
  std::uint32_t slot, generation;
};

// A reference that may outlive what it names: test it before use, as it is empty once the object is gone.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(T* object) {
    if (!object) return;
    const Object* base = object;
    slot = base->slot;
    generation = base->generation;
  }
  Ref(T& object) : Ref(&object) {}

  T* Get() const { return generation ? static_cast<T*>(Object::Living(slot, generation)) : nullptr; }
  T* operator->() const { return Get(); }
  T& operator*() const { return *Get(); }
  explicit operator bool() const { return Get() != nullptr; }
  bool operator==(const Ref&) const = default;

 private:
  std::uint32_t slot = 0, generation = 0;  // generation 0: names nothing
};

}  // namespace Vesko
