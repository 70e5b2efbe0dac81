#pragma once
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelFile.h"
#include "app/SceneDriver.h"

namespace Game {

// The driver of a level: makes its world, and calls its systems in the orders that are written in LevelCalls.cpp.
class LevelController : public BehaviourOf<LevelController, SceneDriver> {
 public:
  Ref<PrefabReferences> prefabReferences;
  LevelFile level;  // what is played; set before it wakes

  const LevelState& State() const { return state; }

  void Awake() override;
  void Start() override;
  void Update() override;
  void LateUpdate() override;
  void OnFocus(bool gained) override;

 private:
  Ecs::ComponentMask pauseMask;  // what goes on during a pause
  LevelState state;
  LevelEvents events;
  LevelSettings settings;
};
VES_FIELDS_FROM(LevelController, SceneDriver, prefabReferences)

}  // namespace Game
