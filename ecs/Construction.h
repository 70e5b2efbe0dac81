#pragma once
#include "ecs/Callback.h"
#include "ecs/World.h"

namespace Vesko::Ecs {

// Registers what happens to every entity that is created whole with certain components from now on:
//   C().For([this](Entity counter, CurrencyUIComp& ui) { ... })
//   C().Include<LevelTimerComp>().For([this](Entity timer) { ... })
// Entities that get their components one by one never run these hooks.
class EntityConstructorFactory {
 public:
  template <Component... Ts>
  EntityConstructorFactory& Include() {
    mask.Include<Ts...>();
    return *this;
  }

  template <class F>
  void For(F callback) {
    using Parameters = Callback<F>;
    include(typename Parameters::Components());
    world->queryOf(mask).AddHook([callback = std::move(callback)](Archetype& archetype, int row) mutable {
      Parameters::CallForRow(callback, archetype, row);
    });
  }

 private:
  friend class World;
  explicit EntityConstructorFactory(World& world) : world(&world) {}
  template <class... Ts>
  void include(Types<Ts...>) {
    mask.Include<Ts...>();
  }

  World* world;
  ComponentMask mask;
};

inline EntityConstructorFactory World::C() {
  return EntityConstructorFactory(*this);
}

}  // namespace Vesko::Ecs
