#pragma once
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelFile.h"
#include "ecs/System.h"

namespace Game {

// The driver of a level: makes its world, and calls its systems in the orders that are written in LevelController.cpp.
class LevelController : public BehaviourOf<LevelController> {
 public:
  static constexpr int kUpdateOrder = 1;  // after all that only looks after itself

  Ref<PrefabReferences> prefabReferences;
  LevelFile level;  // what is played; set before it wakes

  World& GetWorld() { return world; }
  Ecs::SystemManager& Systems() { return sm; }
  const LevelState& State() const { return state; }

  void Awake() override;
  void Start() override;
  void FixedUpdate() override { ++fixedUpdateCounter; }
  void Update() override;
  void LateUpdate() override;

 private:
  World world;
  Ecs::SystemManager sm{world};
  Ecs::ComponentMask pauseMask;  // what goes on during a pause
  LevelState state;
  LevelEvents events;
  LevelSettings settings;
  int fixedUpdateCounter = 0;
};
VES_BEHAVIOUR(LevelController, prefabReferences)

}  // namespace Game
