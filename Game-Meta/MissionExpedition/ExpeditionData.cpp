/*
 * Keeps the player's place on the expedition: a list of stages, the index of the current one and
 * the timer of the period. ResetToNewSession builds all of it from the settings, and
 * IncreaseStageIndex moves the index on until it equals the number of stages, which means that the
 * way is finished. Readers of the index have to allow for that value, so the accessors here either
 * clamp it or give nullptr.
 */
#include "Game-Meta/MissionExpedition/ExpeditionData.h"

#include <algorithm>

using namespace Vesko;

namespace Game {

bool StageActiveQuestsInfo::AllCompleted() const {
  return std::ranges::all_of(activeQuestList,
                             [](const ActiveQuest& quest) { return quest.runState == QuestRunState::Completed; });
}

bool StageActiveQuestsInfo::AllClaimed() const {
  return std::ranges::all_of(activeQuestList, &ActiveQuest::claimed);
}

StageActiveQuestsInfo* MissionExpeditionSetData::GetCurrentStage() {
  return currentStageIndex >= 0 && currentStageIndex < std::ssize(stageActiveQuestsInfoList)
             ? &stageActiveQuestsInfoList[static_cast<std::size_t>(currentStageIndex)]
             : nullptr;
}

std::span<StageActiveQuestsInfo> MissionExpeditionSetData::StagesAhead() {
  const int stages = static_cast<int>(stageActiveQuestsInfoList.size());
  return std::span(stageActiveQuestsInfoList)
      .subspan(static_cast<std::size_t>(std::clamp(currentStageIndex, 0, stages)));
}

// With 3 stages a finished way has index 3 and gives 2. An empty list gives 0, which is no valid
// index either, so callers still compare it with the size.
int MissionExpeditionSetData::GetSafeCurrentStageIndex() const {
  return std::max(0, std::min(currentStageIndex, static_cast<int>(stageActiveQuestsInfoList.size()) - 1));
}

const GiftGroup* MissionExpeditionSetData::GetChest(int stageIndex) const {
  return MissionExpeditionSettings::Get().GetChest(currentSetIndex, stageIndex);
}

ActiveQuest* MissionExpeditionSetData::FindQuest(int identity) {
  for (StageActiveQuestsInfo& stage : stageActiveQuestsInfoList)
    for (ActiveQuest& quest : stage.activeQuestList)
      if (quest.Identity() == identity) return &quest;
  return nullptr;
}

EventVisibility MissionExpeditionData::EventState() {
  return VisibilityBy<MissionExpeditionSettings>();
}

bool MissionExpeditionData::IsSessionOver() {
  MissionExpeditionSetData& set = currentExpeditionSetData;
  if (IsEventPeriodOver(set.periodTimer) || set.currentStageIndex < 0) return true;
  int stageIndex = set.currentStageIndex;
  // Stages behind the current one aren't checked, as their chests are open. A finished way has
  // nothing ahead and lasts until its timer ends.
  for (const StageActiveQuestsInfo& stage : set.StagesAhead()) {
    if (!set.GetChest(stageIndex++)) return true;
    for (const ActiveQuest& quest : stage.activeQuestList)
      if (!MissionExpeditionSettings::Get().GetQuestConfigByOrderID(quest.questOrderID)) return true;
  }
  return false;
}

void MissionExpeditionData::ResetToNewSession() {
  const MissionExpeditionSettings& settings = MissionExpeditionSettings::Get();
  const DateTime now = TimeProvider::Now();
  const int day = (static_cast<int>(now.WeekDay()) + 6) % 7;  // from Monday on
  constexpr int kFriday = 4;
  const bool isWeekend = day >= kFriday;
  const DateTime monday = now.Date().AddDays(-day);

  // The weeks of the list begin on Sundays: who starts then gets the next week's weekend.
  const int week =
      GetActiveIndexWeeklyQuest(DayOfWeek::Sunday, static_cast<int>(settings.questConfigBundleList.size()) / 2);
  MissionExpeditionSetData& set = currentExpeditionSetData;
  // Even places hold weekday ways and odd ones weekend ways: week 1 gives 2 or 3. The assignment
  // also drops the old stages and sets the stage index back to 0.
  set = {.periodType = isWeekend ? MissionExpeditionPeriodType::Weekend : MissionExpeditionPeriodType::Weekday,
         .currentSetIndex = 2 * week + isWeekend};
  // The period starts on its own first day, not now: who begins on a Wednesday gets Monday plus 4
  // days, so it ends when Friday begins.
  set.periodTimer.Start(isWeekend ? monday.AddDays(kFriday) : monday,
                        {(isWeekend ? 7 - kFriday : kFriday) * TimeSpan::kDay});

  const auto* way = settings.GetQuestConfigBundle(set.currentSetIndex);
  if (!way) return;
  for (const StageQuestsAndGift& stage : way->stageQuestsAndGiftsArray) {
    auto& quests = set.stageActiveQuestsInfoList.emplace_back().activeQuestList;
    for (const auto& [config] : stage.missionExpeditionQuestConfigList)
      quests.emplace_back(settings.InForce(*config), QuestRunState::Locked);
  }
}

bool MissionExpeditionData::IncreaseStageIndex() {
  MissionExpeditionSetData& set = currentExpeditionSetData;
  const int stages = static_cast<int>(set.stageActiveQuestsInfoList.size());
  set.currentStageIndex = std::min(set.currentStageIndex + 1, stages);
  return set.currentStageIndex == stages;
}

}  // namespace Game
