#pragma once
#include <bit>

#include "ecs/System.h"
#include "engine/Behaviour.h"
#include "engine/GameObject.h"

// Components that scene files give to their objects:
//
//   struct BombHolderSnakeComp { float timeToExplode = 30; Entity fuse; };
//   VES_FIELDS(BombHolderSnakeComp, timeToExplode, fuse)
//
// What follows stands in a .cpp of the feature, in its namespace, so that it is compiled once:
//
//   VES_COMPONENTS(BombHolderSnakeComp, BurntComp)  // every component; one with VES_FIELDS is known to templates, too
//   SYSTEM_PHASES(SnakeBombSystem, Awake, Update)   // what the drivers' tables call; they know no system's header
//
// A component may compute a part of its value when its object becomes an entity:
//   static void Bind(BombHolderSnakeComp& authored, GameObjectEntity& link)
namespace Vesko {

using Ecs::Entity;
using Ecs::World;

class GameObjectEntity;

// What the scene bridge needs to know of an authored component type. All but its name is known once it is entered.
struct AuthoredType {
  std::string_view name;
  const Type* type = nullptr;  // nullptr until it is entered
  int (*id)() = nullptr;
  bool holdsReferences = false;
  void (*bind)(void* value, GameObjectEntity& link) = nullptr;
};

const AuthoredType* FindComponentType(std::string_view name);

namespace Detail {
template <class T>
inline constinit AuthoredType kAuthoredType{PlainName<T>()};

bool EnterComponentType(const AuthoredType&);  // true, so that it can initialise a constant
template <Ecs::Component T>
bool EnterComponent() {
  if constexpr (IsDescribedRecord<T>) {
    AuthoredType& entered = kAuthoredType<T>;
    entered.type = &TypeOf<T>();
    entered.id = &Ecs::ComponentInfo<T>::Id;
    entered.holdsReferences = MayHoldReferences(TypeOf<T>());
    if constexpr (requires(T& value, GameObjectEntity& link) { T::Bind(value, link); })
      entered.bind = [](void* value, GameObjectEntity& link) { T::Bind(*static_cast<T*>(value), link); };
    EnterComponentType(entered);
  }
  return Ecs::StoreComponents<T>();
}
}  // namespace Detail

template <Ecs::Component T>
const AuthoredType& AuthoredTypeOf() {
  return Detail::kAuthoredType<T>;
}

#define VES_COMPONENTS(...) VES_FOR_EACH(VES_ENTER_COMPONENT, __VA_ARGS__)
#define VES_ENTER_COMPONENT(T) \
  [[maybe_unused]] static const bool k##T##IsEntered = ::Vesko::Detail::EnterComponent<T>();

// The functions that CALL declares: see app/SceneDriver.h.
#define SYSTEM_PHASES(System, ...) VES_FOR_EACH_OF(VES_PHASE, System, __VA_ARGS__)
#define VES_PHASE(System, Phase)                                \
  void System##_##Phase(::Vesko::Ecs::SystemManager& systems) { \
    systems.Get<System>().Phase();                              \
  }

// Until its object is bound, an authored entity field names the scene object whose entity it will be: the handle then
// holds the object's reference, and no world.
template <>
struct ReferenceTraits<Entity> {
  static_assert(sizeof(Reference) == sizeof(Ecs::EntityId));
  static constexpr SceneReferenceInfo info{
      {kSceneReference},
      "GameObject",
      [](const void* at) -> Object* {
        const Entity& field = *static_cast<const Entity*>(at);
        return field.HasWorld() || field.IsNull() ? nullptr : std::bit_cast<Reference>(field.id).GetObject();
      },
      [](void* at, Object* named) {
        Reference reference;
        reference.SetObject(named);
        auto& field = *static_cast<Entity*>(at);
        field = Entity();
        field.id = std::bit_cast<Ecs::EntityId>(reference);
      }};
};

}  // namespace Vesko
