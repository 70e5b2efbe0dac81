#pragma once
#include <vector>

#include "Game/Scripts/Level/LevelData.h"
#include "Game/Scripts/Tool/ToolTypes.h"
#include "app/SaveRecord.h"

// What was played since the player last came to the main menu. Levels write it; quests and offers read it there.
namespace Game {

struct CollectSnakeData {  // a snake that entered a hole
  TovriType type = TovriType::None;
  float collectionTimeInSec = 0;
  bool enterFromHead = false, enterFromTail = false;
};
VES_FIELDS(CollectSnakeData, type, collectionTimeInSec, enterFromHead, enterFromTail)

struct QuestLevelData {  // one level scene, also one that was left or begun again
  int hammerUsed = 0, freezeUsed = 0, pickerUsed = 0;
  std::vector<CollectSnakeData> collectSnakeDatas;
  LevelDifficulty levelDifficulty = LevelDifficulty::Easy;
  float remainingLevelTime = 0;
  bool levelWon = false;
  bool levelWonWithFreezeToolActive = false;
  int playOnPurchaseCount = 0;
  float passedLevelTimeInSec = 0;
  int tryCount = 0;
  bool levelStarted = false;
  int levelNo = 0;

  void AddToolUsed(ToolType);
  int TotalUsedTool() const { return hammerUsed + freezeUsed + pickerUsed; }
  int TotalUsedSpecificTool(ToolType) const;  // 0 for what is no tool
  void AddCollectedSnake(TovriType type, float collectionTime, bool enterFromHead) {
    collectSnakeDatas.push_back({type, collectionTime, enterFromHead, !enterFromHead});
  }
};
VES_FIELDS(QuestLevelData, hammerUsed, freezeUsed, pickerUsed, collectSnakeDatas, levelDifficulty, remainingLevelTime,
           levelWon, levelWonWithFreezeToolActive, playOnPurchaseCount, passedLevelTimeInSec, tryCount, levelStarted,
           levelNo)

using LevelHistory = std::vector<QuestLevelData>;  // oldest first

struct QuestLevelSummary : SaveRecord<QuestLevelSummary> {
  LevelHistory levelDataList;

  void StartNewLevelData() { levelDataList.emplace_back(); }
  QuestLevelData& GetCurrentLevelData() { return levelDataList.back(); }  // only within a level scene
  LevelHistory StartedLevels() const;  // for those who count them when the main menu begins
  void Clear() { levelDataList.clear(); }
};
VES_FIELDS(QuestLevelSummary, levelDataList)

}  // namespace Game
