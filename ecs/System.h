#pragma once
#include <functional>
#include <optional>

#include "ecs/World.h"

namespace Vesko::Ecs {

class SystemManager;

// Game logic: a class with phases that the scene's driver calls by name. One of each type per scene, made by the first
// Get. The constructor runs before the system belongs to a scene: use a phase for anything that needs the world.
class SystemBase {
 public:
  virtual ~SystemBase() = default;

  std::optional<ComponentMask> componentMaskThatEffectsAllQueries;  // while set, Q() starts with it: how a pause works

  World& world() const;
  Filter<> Q() const {
    return componentMaskThatEffectsAllQueries ? world().Q(*componentMaskThatEffectsAllQueries) : world().Q();
  }
  EntityConstructorFactory C() const { return world().C(); }
  template <class S>
  S& Get() const;
  template <class T>
  T* GetInjection() const {
    return world().GetInjection<T>();
  }

 private:
  friend class SystemManager;
  SystemManager& manager() const {
    if (systemManager) return *systemManager;
    throw std::logic_error("A system has no world while it is constructed. Move this to PreAwake?");
  }
  SystemManager* systemManager = nullptr;
};

class SystemManager {
 public:
  explicit SystemManager(World& world) : world(world) {}

  template <std::derived_from<SystemBase> S>
  S& Get() {
    if (SystemBase* known = systemByType.At<S>()) return static_cast<S&>(*known);
    auto system = std::make_unique<S>();
    system->systemManager = this;
    for (size_t i = 0; i < onNewSystem.size(); ++i) onNewSystem[i](*system);
    systemByType.At<S>() = system.get();
    return static_cast<S&>(*systems.emplace_back(std::move(system)));
  }

  World& world;
  std::vector<std::function<void(SystemBase&)>> onNewSystem;  // called before the system can be found

 private:
  std::vector<std::unique_ptr<SystemBase>> systems;
  TypeMap<SystemBase*> systemByType;
};

inline World& SystemBase::world() const {
  return manager().world;
}

template <class S>
S& SystemBase::Get() const {
  return manager().Get<S>();
}

}  // namespace Vesko::Ecs
