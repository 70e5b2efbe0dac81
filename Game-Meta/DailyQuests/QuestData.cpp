/*
 * Holds the rules for the quests of the day and of the week: filling a set from the settings,
 * telling when it has run out, finding substitutes and working out the gift bar. A set keeps order
 * IDs rather than configs, so they are looked up in the settings again and may be gone.
 * ResetToNewSession has to fill a set before there are quests to find or replace. Nothing here
 * saves; that is left to the caller.
 */
#include "Game-Meta/DailyQuests/QuestData.h"

#include <algorithm>

using namespace Vesko;

namespace Game {

// The balance is a field of the set itself, so a new set also starts with no tokens.
CURRENCY(DailyQuestToken, &QuestData::Get().dailySetData.totalCollectedToken)
CURRENCY(WeeklyQuestToken, &QuestData::Get().weeklySetData.totalCollectedToken)

EventVisibility QuestData::EventState() {
  return VisibilityBy<QuestSettings>();
}

CurrencyBase& QuestData::Token(QuestCategory category) {
  return GetCurrency(category == QuestCategory::Daily ? CurrencyType::DailyQuestToken : CurrencyType::WeeklyQuestToken);
}

ActiveQuest* QuestData::FindQuest(QuestCategory category, int identity) {
  for (ActiveQuest& quest : GetQuestSet(category).activeQuests)
    if (quest.Identity() == identity) return &quest;
  return nullptr;
}

bool QuestData::IsSessionOver(QuestCategory category) {
  const QuestSettings& settings = QuestSettings::Get();
  const DailyAndWeeklySetData& set = GetQuestSet(category);
  // An empty set is not over for that alone, but a single missing quest ends the whole set.
  return IsEventPeriodOver(set.periodTimer) || !settings.GetQuestConfigBundle(category, set.dayOrWeekIdx) ||
         std::ranges::any_of(set.activeQuests, [&](const ActiveQuest& quest) {
           return !settings.GetQuestConfigByOrderID(quest.questOrderID);
         });
}

void QuestData::ResetToNewSession(QuestCategory category) {
  const QuestSettings& settings = QuestSettings::Get();
  DailyAndWeeklySetData& set = GetQuestSet(category);
  // Replacing the whole set clears tokens, gift step and old quests at once. It has to come before
  // the timer starts and quests are added, or it would wipe them.
  set = {.dayOrWeekIdx = settings.GetActiveIndex(category)};
  if (category == QuestCategory::Daily)
    set.periodTimer.StartDaily(TimeProvider::Now(), 0, 0, 0);
  else
    set.periodTimer.StartWeekly(TimeProvider::Now(), DayOfWeek::Sunday, 0, 0, 0);

  const QuestConfigBundle* bundle = settings.GetQuestConfigBundle(category, set.dayOrWeekIdx);
  // The timer runs already, but the set stays empty, and IsSessionOver reports it as over for the
  // same missing bundle.
  if (!bundle) return;
  for (const QuestDifficulty difficulty : {QuestDifficulty::Easy, QuestDifficulty::Medium, QuestDifficulty::Hard}) {
    const bool waits = category == QuestCategory::Daily && difficulty == QuestDifficulty::Hard;
    for (const DailyAndWeeklyQuestConfig& quest : bundle->Quests(difficulty))
      set.activeQuests.emplace_back(*quest.questConfig, waits ? QuestRunState::Locked : QuestRunState::Progressing);
  }
  ReplaceImpossible(category);
}

void QuestData::ResetSets() {
  dailySetData = weeklySetData = {};
}

void QuestData::ReplaceImpossible(QuestCategory category) {
  for (ActiveQuest& quest : GetQuestSet(category).activeQuests) {
    const auto* config = QuestSettings::Get().GetQuestConfigByOrderID(quest.questOrderID);
    // A completed quest stays even if it is no longer possible, since its tokens may still be
    // unclaimed.
    if (!config || quest.runState == QuestRunState::Completed || KindOf(*config->questConfig).IsPossible()) continue;
    // Substitutes already put in count as taken, so two impossible quests never get the same one.
    // The run state is kept: a locked quest stays locked.
    if (const auto* other = findOther(category, quest)) quest = ActiveQuest(*other->questConfig, quest.runState);
  }
}

const DailyAndWeeklyQuestConfig* QuestData::FindRerollQuestConfig(QuestCategory category, const ActiveQuest& quest) {
  return category == QuestCategory::Daily ? findOther(category, quest) : nullptr;
}

const DailyAndWeeklyQuestConfig* QuestData::findOther(QuestCategory category, const ActiveQuest& quest) {
  const QuestSettings& settings = QuestSettings::Get();
  const DailyAndWeeklyQuestConfig* config = settings.GetQuestConfigByOrderID(quest.questOrderID);
  if (!config) return nullptr;

  std::vector<const DailyAndWeeklyQuestConfig*> candidates;
  for (const QuestConfigBundle& bundle : settings.GetQuestConfigBundleAll(category))
    for (const DailyAndWeeklyQuestConfig& one : bundle.Quests(config->questDifficulty)) candidates.push_back(&one);
  const auto at = std::ranges::find(candidates, config);
  if (at == candidates.end()) return nullptr;
  // With candidates a, b, c, d and quest c the order becomes c, d, a, b. If c is active it fails
  // isFree itself, so d is the first real choice.
  std::ranges::rotate(candidates, at);  // the search goes on behind it

  const auto& active = GetQuestSet(category).activeQuests;
  const auto isFree = [&](const DailyAndWeeklyQuestConfig* one) {
    return std::ranges::find(active, one->questConfig->orderID, &ActiveQuest::questOrderID) == active.end() &&
           KindOf(*one->questConfig).IsPossible();
  };
  const auto free = std::ranges::find_if(candidates, isFree);
  return free == candidates.end() ? nullptr : *free;
}

const std::vector<GiftStepQuest>& QuestData::GiftSteps(QuestCategory category) {
  static const std::vector<GiftStepQuest> none;
  const auto* bundle = QuestSettings::Get().GetQuestConfigBundle(category, GetQuestSet(category).dayOrWeekIdx);
  return bundle ? bundle->giftStepList : none;
}

QuestGiftBarProgress QuestData::GetGiftBarProgress(QuestCategory category) {
  const auto& steps = GiftSteps(category);
  // With no steps at all this gives step -1, so check for steps before using it as an index.
  if (AllGiftsClaimed(category))
    return {static_cast<int>(steps.size()) - 1, steps.empty() ? 0 : steps.back().requiredToken, 0};
  const auto step = static_cast<std::size_t>(std::max(0, GetQuestSet(category).currentGiftBoxStep));
  // requiredToken counts from the start of the period: with steps at 10, 30 and 60, two gifts
  // granted and 45 tokens, the result is step 2 with 15 of 30.
  const int before = step == 0 ? 0 : steps[step - 1].requiredToken;
  return {static_cast<int>(step), Token(category).DisplayValue() - before, steps[step].requiredToken - before};
}

void QuestData::IncreaseGiftStep(QuestCategory category) {
  DailyAndWeeklySetData& set = GetQuestSet(category);
  set.currentGiftBoxStep = std::max(0, set.currentGiftBoxStep) + 1;
  // After the last gift the bar stays full instead of starting again from 0.
  if (!AllGiftsClaimed(category)) set.displayedGiftBarFillAmount = 0;
}

}  // namespace Game
