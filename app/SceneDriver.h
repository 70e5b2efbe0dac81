#pragma once
#include <span>

#include "ecs/System.h"
#include "engine/GameObject.h"

namespace Game {

// A row of a driver's tables. The order of the rows is the contract between the systems: each sees what all rows above
// it have done. A row includes no header, so a table is compiled in no time: SYSTEM_PHASES in the system's .cpp defines
// the function that it declares and calls. The linker names one that nobody defined.
struct Call {
  const char* name;
  void (*run)(Vesko::Ecs::SystemManager&);
};
// clang-format off
#define CALL(System, Phase)                                        \
  Call {                                                           \
    #System "." #Phase, [](::Vesko::Ecs::SystemManager& systems) { \
      void System##_##Phase(::Vesko::Ecs::SystemManager&);         \
      System##_##Phase(systems);                                   \
    }                                                              \
  }
// clang-format on

// Runs a scene: has its world and its systems, and calls them in written orders.
class SceneDriver : public Vesko::BehaviourOf<SceneDriver> {
 public:
  static constexpr int kUpdateOrder = 1;  // after all that only looks after itself

  static SceneDriver* Running() { return Vesko::FindBehaviour<SceneDriver>(); }  // nullptr between two scenes

  Vesko::Ecs::World& GetWorld() { return world; }
  Vesko::Ecs::SystemManager& Systems() { return sm; }

  void FixedUpdate() override { ++fixedUpdateCount; }

 protected:
  void Run(std::span<const Call> calls) {
    for (const Call& call : calls) call.run(sm);
  }

  Vesko::Ecs::World world;
  Vesko::Ecs::SystemManager sm{world};
  int fixedUpdateCount = 0;  // physics steps since the last late update
};
VES_FIELDS(SceneDriver)

}  // namespace Game
