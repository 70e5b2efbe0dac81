#pragma once
#include <span>
#include <vector>

#include "Game-Meta/Collection/AutoPiecePackGiveLock.h"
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
// The same for something short of a system: the feature's .cpp defines  void HeartIsAtStake(Ecs::SystemManager&).
#define STEP(Function)                                             \
  Call {                                                           \
    #Function, [](::Vesko::Ecs::SystemManager& systems) {          \
      void Function(::Vesko::Ecs::SystemManager&);                 \
      Function(systems);                                           \
    }                                                              \
  }
// clang-format on

// Runs a scene: has its world and its systems, and calls them in written orders.
class SceneDriver : public Vesko::BehaviourOf<SceneDriver> {
 public:
  static constexpr int kUpdateOrder = 1;  // after all that only looks after itself

  SceneDriver() { world.Inject(packLock); }
  ~SceneDriver() override;

  static SceneDriver* Running() { return Vesko::FindBehaviour<SceneDriver>(); }  // nullptr between two scenes

  Vesko::Ecs::World& GetWorld() { return world; }
  Vesko::Ecs::SystemManager& Systems() { return sm; }

  // Each row for itself: what fails in one keeps no other from its turn, and is logged at its first time.
  void Run(std::span<const Call> calls);

  void FixedUpdate() override { ++fixedUpdateCount; }

 private:
  AutoPiecePackGiveLock packLock;  // outlives the world, whose routines hold its keys

 protected:
  Vesko::Ecs::World world;
  Vesko::Ecs::SystemManager sm{world};
  int fixedUpdateCount = 0;  // physics steps since the last late update

 private:
  std::vector<const Call*> failed;  // already in the log
};
VES_FIELDS(SceneDriver)

}  // namespace Game
