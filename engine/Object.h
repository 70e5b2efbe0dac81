#pragma once
#include <cstdint>

#include "engine/Type.h"

namespace Vesko {

// What a kept reference may name: scene objects and their behaviours.
class Object {
 public:
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  int InstanceId() const { return static_cast<int>(slot); }  // above 0, unique among the living

 protected:
  Object();
  virtual ~Object();
  void LeaveReferences();  // from now on every reference to it is empty

 private:
  friend class Reference;
  struct Slot {
    Object* object = nullptr;
    std::uint32_t generation = 1;
  };
  static inline Slot* slots = nullptr;
  std::uint32_t slot, generation;
};

// What a Ref holds, for those who don't know its type.
class Reference {
 public:
  Object* GetObject() const {
    if (generation == 0) return nullptr;
    const Object::Slot& named = Object::slots[slot];
    return named.generation == generation ? named.object : nullptr;
  }
  void SetObject(const Object* object) {
    slot = object ? object->slot : 0;
    generation = object ? object->generation : 0;
  }
  bool operator==(const Reference&) const = default;

 private:
  std::uint32_t slot = 0, generation = 0;  // generation 0: names nothing
};

[[noreturn]] void ThrowEmptyReference(std::string_view typeName);

// A reference that may outlive what it names: test it before use, as it is empty once the object is gone.
template <class T>
class Ref : public Reference {
 public:
  Ref() = default;
  Ref(T* object) { SetObject(object); }
  Ref(T& object) { SetObject(&object); }

  T* Get() const { return static_cast<T*>(GetObject()); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    T* const named = Get();
    if (!named) [[unlikely]]
      ThrowEmptyReference(Detail::PlainName<T>());
    return *named;
  }
  explicit operator bool() const { return GetObject() != nullptr; }
};

}  // namespace Vesko
