#include "Game-Meta/Quests/LevelHistory.h"
#include "ecs_bridge/Component.h"

namespace Game {

// Wakes in the main menu after all that read the history.
class QuestLevelSummarySystem : public Vesko::Ecs::SystemBase {
 public:
  void Awake() { QuestLevelSummary::Get().Clear(); }
};
SYSTEM_PHASES(QuestLevelSummarySystem, Awake)

}  // namespace Game
