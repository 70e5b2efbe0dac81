/*
 * Finds quests and bundles in the loaded settings and refuses settings that the lookups could not
 * work with. The active index is derived from the clock, selects a bundle, and the bundle gives
 * its quests by difficulty. Lookups by index or order ID return pointers into the settings' own
 * lists, so these are valid only as long as the lists stay unchanged.
 */
#include "Game-Meta/DailyQuests/QuestSettings.h"

#include "services/Clock.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

constexpr QuestDifficulty kDifficulties[] = {QuestDifficulty::Easy, QuestDifficulty::Medium, QuestDifficulty::Hard};

}  // namespace

const std::vector<DailyAndWeeklyQuestConfig>& QuestConfigBundle::Quests(QuestDifficulty difficulty) const {
  // None falls through to the easy quests.
  return difficulty == QuestDifficulty::Medium ? mediumQuest
         : difficulty == QuestDifficulty::Hard ? hardQuests
                                               : easyQuests;
}

const std::vector<QuestConfigBundle>& QuestSettings::GetQuestConfigBundleAll(QuestCategory category) const {
  return category == QuestCategory::Daily ? dailyQuestConfigBundleList : weeklyQuestConfigBundleList;
}

const QuestConfigBundle* QuestSettings::GetQuestConfigBundle(QuestCategory category, int dayOrWeekIdx) const {
  const auto& bundles = GetQuestConfigBundleAll(category);
  // The signed size keeps a negative index from being converted to a huge unsigned one in the
  // comparison.
  return dayOrWeekIdx >= 0 && dayOrWeekIdx < std::ssize(bundles) ? &bundles[static_cast<std::size_t>(dayOrWeekIdx)]
                                                                 : nullptr;
}

const DailyAndWeeklyQuestConfig* QuestSettings::GetQuestConfigByOrderID(std::string_view orderID) const {
  // A plain search, with the days before the weeks. If an order ID occurred twice, the first one
  // found would win.
  for (const auto* bundles : {&dailyQuestConfigBundleList, &weeklyQuestConfigBundleList})
    for (const QuestConfigBundle& bundle : *bundles)
      for (const QuestDifficulty difficulty : kDifficulties)
        for (const DailyAndWeeklyQuestConfig& quest : bundle.Quests(difficulty))
          if (quest.questConfig->orderID == orderID) return &quest;
  return nullptr;
}

int QuestSettings::GetActiveIndex(QuestCategory category) const {
  // The weekday is used directly as an index, which is why the list of days must begin with Sunday
  // and Check insists on seven entries.
  return category == QuestCategory::Daily
             ? static_cast<int>(TimeProvider::Now().WeekDay())
             : GetActiveIndexWeeklyQuest(DayOfWeek::Sunday, static_cast<int>(weeklyQuestConfigBundleList.size()));
}

const QuestSettings& QuestSettings::Get() {
  return GlobalSettings<QuestSettings>::Instance();
}

void QuestSettings::Check() const {
  constexpr std::size_t kDaysOfAWeek = 7;
  RefuseNegativeNumbers(*this);
  Refuse(dailyQuestConfigBundleList.size() != kDaysOfAWeek, "there must be quests for seven days");
  Refuse(weeklyQuestConfigBundleList.empty(), "there are no quests for a week");
  for (const auto* bundles : {&dailyQuestConfigBundleList, &weeklyQuestConfigBundleList})
    for (const QuestConfigBundle& bundle : *bundles) {
      Refuse(bundle.giftStepList.empty(), bundle.name + " has no gifts");
      for (const GiftStepQuest& step : bundle.giftStepList) {
        Refuse(!IsBox(step.giftGroup.giftGroupType), bundle.name + " has gifts that come in no box");
        RefuseFaultyGifts(step.giftGroup.gifts);
      }
      for (const QuestDifficulty difficulty : kDifficulties)
        for (const DailyAndWeeklyQuestConfig& quest : bundle.Quests(difficulty))
          Refuse(!quest.questConfig || !FindKind(*quest.questConfig), bundle.name + " has a quest of no known kind");
    }
}

}  // namespace Game
