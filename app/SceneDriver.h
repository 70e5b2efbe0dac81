#pragma once
#include <span>

#include "ecs/System.h"
#include "engine/GameObject.h"

namespace Game {

// A row of a driver's tables. The order of the rows is the contract between the systems: each sees what all rows above
// it have done.
struct Call {
  const char* name;
  void (*run)(Vesko::Ecs::SystemManager&);
};
#define CALL(System, Phase) \
  {#System "." #Phase, [](::Vesko::Ecs::SystemManager& systems) { systems.Get<System>().Phase(); }}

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
