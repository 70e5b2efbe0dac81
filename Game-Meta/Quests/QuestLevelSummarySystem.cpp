/*
 * Keeps the record of played levels: the steps of a level write into the newest entry of
 * QuestLevelSummary, and the main menu empties the list once it has been read. StartNewLevelData
 * must have added an entry before a level's start or win is recorded, because both write to the
 * last one.
 */
#include "Game-Meta/Quests/LevelHistory.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "ecs_bridge/Component.h"

namespace Game {

// A new tool needs its own counter here, in TotalUsedSpecificTool and in TotalUsedTool; others are
// not counted.
void QuestLevelData::AddToolUsed(ToolType tool) {
  if (tool == ToolType::Hammer) ++hammerUsed;
  if (tool == ToolType::FreezeTime) ++freezeUsed;
  if (tool == ToolType::Picker) ++pickerUsed;
}

int QuestLevelData::TotalUsedSpecificTool(ToolType tool) const {
  return tool == ToolType::Hammer       ? hammerUsed
         : tool == ToolType::FreezeTime ? freezeUsed
         : tool == ToolType::Picker     ? pickerUsed
                                        : 0;
}

LevelHistory QuestLevelSummary::StartedLevels() const {
  // Works on a copy, so the result outlives Clear() and keeps the order, oldest first.
  LevelHistory started = levelDataList;
  std::erase_if(started, [](const QuestLevelData& level) { return !level.levelStarted; });
  return started;
}

// Wakes in the main menu after all that read the history.
class QuestLevelSummarySystem : public Ecs::SystemBase {
 public:
  void Awake() { QuestLevelSummary::Get().Clear(); }
};
SYSTEM_PHASES(QuestLevelSummarySystem, Awake)

// Steps of a level
void RecordLevelStart(Ecs::SystemManager& systems) {
  QuestLevelData& record = QuestLevelSummary::Get().GetCurrentLevelData();
  // Without this mark StartedLevels() leaves the entry out.
  record.levelStarted = true;
  record.levelDifficulty = systems.world.GetInjection<LevelSettings>()->levelDifficulty;
  record.tryCount = ProgressData::Get().lastEnteredLevelTryCount;
  record.levelNo = CustomSceneManager::CurrentLevelNo();
}
void RecordLevelWin(Ecs::SystemManager& systems) {
  const LevelState& level = *systems.world.GetInjection<LevelState>();
  QuestLevelData& record = QuestLevelSummary::Get().GetCurrentLevelData();
  record.levelWon = true;
  record.remainingLevelTime = level.levelTimer.TimeRemaining();
  // A freeze still running at the moment of winning means that its timer is not done.
  record.levelWonWithFreezeToolActive = !level.freezeTimer.Done();
}

}  // namespace Game
