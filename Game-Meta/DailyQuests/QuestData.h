#pragma once
#include "Game-Meta/DailyQuests/QuestSettings.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Events/Event.h"
#include "app/SaveRecord.h"

// The quests that the player has today and this week.
namespace Game {

struct DailyAndWeeklySetData {
  Vesko::PeriodTimer periodTimer;
  std::vector<ActiveQuest> activeQuests;  // in the order of their bundle: easy, medium, hard
  float displayedGiftBarFillAmount = 0;   // of the current gift step, as it was last shown
  int totalCollectedToken = 0;            // since the period began
  int currentGiftBoxStep = 0;             // how many gifts were granted
  int dayOrWeekIdx = 0;                   // of the bundle
};
VES_FIELDS(DailyAndWeeklySetData, periodTimer, activeQuests, displayedGiftBarFillAmount, totalCollectedToken,
           currentGiftBoxStep, dayOrWeekIdx)

struct QuestGiftBarProgress {
  int currentStep = 0, currentStepCollectedToken = 0, currentStepNecessaryTokenCount = 0;

  float CurrentStepFillAmount() const {  // 1: its gift is due; may be more
    return currentStepNecessaryTokenCount == 0
               ? 1
               : static_cast<float>(currentStepCollectedToken) / static_cast<float>(currentStepNecessaryTokenCount);
  }
};

struct QuestData : SaveRecord<QuestData> {
  bool tutorialShown = false;  // from then on there are quests
  DailyAndWeeklySetData dailySetData, weeklySetData;

  static EventVisibility EventState();
  static CurrencyBase& Token(QuestCategory);

  DailyAndWeeklySetData& GetQuestSet(QuestCategory category) {
    return category == QuestCategory::Daily ? dailySetData : weeklySetData;
  }
  ActiveQuest* FindQuest(QuestCategory, int identity);  // nullptr when another one has taken its place

  // Its day or week is over, or the settings no longer have what it was made from: it is to be settled and renewed.
  bool IsSessionOver(QuestCategory);
  void ResetToNewSession(QuestCategory);  // with the quests of this day or week
  void ResetSets();                       // none at all

  // What may take the place of a quest of the day: the next one that is as hard and not there yet. Else nullptr.
  const DailyAndWeeklyQuestConfig* FindRerollQuestConfig(QuestCategory, const ActiveQuest&);
  // Others take the place of those that nobody can do now, say for want of an album's season.
  void ReplaceImpossible(QuestCategory);

  const std::vector<GiftStepQuest>& GiftSteps(QuestCategory);  // empty when its bundle is gone
  bool AllGiftsClaimed(QuestCategory category) {
    return GetQuestSet(category).currentGiftBoxStep >= std::ssize(GiftSteps(category));
  }
  QuestGiftBarProgress GetGiftBarProgress(QuestCategory);  // tokens count when they have arrived
  void IncreaseGiftStep(QuestCategory);

 private:
  const DailyAndWeeklyQuestConfig* findOther(QuestCategory, const ActiveQuest&);
};
VES_FIELDS(QuestData, tutorialShown, dailySetData, weeklySetData)

}  // namespace Game
