#pragma once
#include "Game-Meta/Quests/LevelHistory.h"
#include "ecs/System.h"

namespace Game {

// Wakes in the main menu after all that read the history.
class QuestLevelSummarySystem : public Vesko::Ecs::SystemBase {
 public:
  void Awake() { QuestLevelSummary::Get().Clear(); }
};

}  // namespace Game
