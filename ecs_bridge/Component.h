#pragma once
#include <bit>

#include "ecs/World.h"
#include "engine/Behaviour.h"
#include "engine/GameObject.h"

// Components that scene files give to their objects:
//
//   struct BombHolderSnakeComp { float timeToExplode = 30; Entity fuse; };
//   VES_COMPONENT(BombHolderSnakeComp, timeToExplode, fuse)
//
// A component may compute a part of its value when its object becomes an entity:
//   static void Bind(BombHolderSnakeComp& authored, GameObjectEntity& link)
namespace Vesko {

using Ecs::Entity;
using Ecs::World;

class GameObjectEntity;

// What the scene bridge needs to know of an authored component type.
struct AuthoredType {
  const Type* type;
  int (*id)();
  bool holdsReferences;
  void (*bind)(void* value, GameObjectEntity& link) = nullptr;
};

bool EnterComponentType(const AuthoredType&);  // true, so that it can initialise a constant
const AuthoredType* FindComponentType(std::string_view name);

template <Ecs::Component T>
const AuthoredType& AuthoredTypeOf() {
  static const AuthoredType type = [] {
    AuthoredType made{&TypeOf<T>(), &Ecs::ComponentInfo<T>::Id, MayHoldReferences(TypeOf<T>())};
    if constexpr (requires(T& value, GameObjectEntity& link) { T::Bind(value, link); })
      made.bind = [](void* value, GameObjectEntity& link) { T::Bind(*static_cast<T*>(value), link); };
    return made;
  }();
  return type;
}

#define VES_COMPONENT(T, ...) VES_FIELDS(T __VA_OPT__(, ) __VA_ARGS__) VES_ENTER_COMPONENT(T)
#define VES_COMPONENT_FROM(T, Base, ...) VES_FIELDS_FROM(T, Base __VA_OPT__(, ) __VA_ARGS__) VES_ENTER_COMPONENT(T)
#define VES_ENTER_COMPONENT(T) \
  inline const bool k##T##IsEntered = ::Vesko::EnterComponentType(::Vesko::AuthoredTypeOf<T>());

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
