#pragma once
#include <span>

#include "Game-Meta/Events/Event.h"
#include "Game-Meta/MissionExpedition/ExpeditionSettings.h"
#include "app/SaveRecord.h"

// How far the player is on the expedition's way.
namespace Game {

enum class MissionExpeditionPeriodType { Weekday, Weekend };  // from Monday, and from Friday on
VES_ENUM(MissionExpeditionPeriodType, Weekday, Weekend)

struct StageActiveQuestsInfo {
  std::vector<ActiveQuest> activeQuestList;
  bool stageRewardClaimed = false;     // its chest was opened
  bool unlockAnimationShowed = false;  // the player saw how its quests opened

  bool AllCompleted() const;
  bool AllClaimed() const;
  bool IsChestDue() const { return !stageRewardClaimed && AllClaimed(); }
};
VES_FIELDS(StageActiveQuestsInfo, activeQuestList, stageRewardClaimed, unlockAnimationShowed)

struct MissionExpeditionSetData {
  Vesko::PeriodTimer periodTimer;
  std::vector<StageActiveQuestsInfo> stageActiveQuestsInfoList;
  MissionExpeditionPeriodType periodType{};
  int currentStageIndex = 0;  // the number of stages once the last chest was opened
  int currentSetIndex = 0;    // of its way in the settings

  StageActiveQuestsInfo* GetCurrentStage();         // nullptr after the last one
  std::span<StageActiveQuestsInfo> StagesAhead();   // from the current one on
  int GetSafeCurrentStageIndex() const;             // the last one then
  const GiftGroup* GetChest(int stageIndex) const;  // nullptr when the settings no longer have it
  ActiveQuest* FindQuest(int identity);             // nullptr when another one has taken its place
};
VES_FIELDS(MissionExpeditionSetData, periodTimer, stageActiveQuestsInfoList, periodType, currentStageIndex,
           currentSetIndex)

struct MissionExpeditionData : SaveRecord<MissionExpeditionData> {
  bool tutorialShown = false;
  MissionExpeditionSetData currentExpeditionSetData;

  static EventVisibility EventState();

  // Its time is over, or the settings no longer have what it was made from: it is to be settled and renewed.
  bool IsSessionOver();
  void ResetToNewSession();   // with the way of these days
  bool IncreaseStageIndex();  // true when that was the last one
};
VES_FIELDS(MissionExpeditionData, tutorialShown, currentExpeditionSetData)

}  // namespace Game
