#pragma once
#include <cstdint>
#include <string>

#include "ecs/Component.h"

namespace Vesko::Ecs {

class World;

struct EntityId {
  int idx = 0;
  int generationId = 0;  // how often the index was reused: tells an old handle from the new entity
  bool operator==(const EntityId&) const = default;
};

// A handle that may outlive its entity and its world: then it is not alive, and changes asked of it do nothing.
class Entity {
 public:
  static const Entity Null;  // "none" on purpose; differs from Entity(), which Singleton() gives when nothing matches

  constexpr Entity() = default;
  bool IsAlive() const;
  bool IsNull() const { return *this == Null; }
  bool HasWorld() const { return worldNumber != 0; }  // was created, whatever became of it
  World& world() const;                               // throws when the world has ended
  std::string ToString() const;
  bool operator==(const Entity& other) const { return id == other.id; }  // worlds are not compared

  // These three wait for the end of the outermost iteration when one is open.
  void Destroy() const;
  template <Component T>
  void AddComponent(T value = {}) const;  // overwrites the value if there is one
  template <Component T>
  void RemoveComponent() const {
    RemoveComponent(ComponentInfo<T>::Id());
  }

  template <Component T>
  bool HasComponent() const {
    return HasComponent(ComponentInfo<T>::Id());
  }
  template <Component T>
  T& GetComponent() const;  // throws when dead or without T; the reference holds until the entity's components change

  // The same for tools that know a component only by its id.
  ComponentSet Components() const;
  bool HasComponent(int componentId) const;
  void* FindComponent(int componentId) const;                   // nullptr when dead or without it
  void AddComponent(int componentId, const void* value) const;  // copies the value
  void RemoveComponent(int componentId) const;

  EntityId id;

 private:
  friend class World;
  constexpr Entity(EntityId id, uint32_t worldNumber) : id(id), worldNumber(worldNumber) {}

  [[noreturn]] static void throwMissing(Entity entity, int componentId);

  uint32_t worldNumber = 0;  // instead of a pointer: numbers are never reused
};

inline const Entity Entity::Null{{-1, -1}, 0};

}  // namespace Vesko::Ecs

template <>
struct std::hash<Vesko::Ecs::Entity> {
  size_t operator()(Vesko::Ecs::Entity e) const { return uint32_t(e.id.idx) * 397u ^ uint32_t(e.id.generationId); }
};
