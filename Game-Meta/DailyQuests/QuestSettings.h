#pragma once
#include "Game-Meta/Gifts/Gift.h"
#include "Game-Meta/Quests/Quest.h"

// Which quests there are for each day and each week, and what they pay.
namespace Game {

enum class QuestCategory { Daily, Weekly };
VES_ENUM(QuestCategory, Daily, Weekly)

enum class QuestDifficulty { None = -1, Easy, Medium, Hard };
VES_ENUM(QuestDifficulty, None, Easy, Medium, Hard)

struct DailyAndWeeklyQuestConfig {
  QuestDifficulty questDifficulty = QuestDifficulty::None;
  int dailyTokenReward = 0, weeklyTokenReward = 0;  // both are paid, whatever the quest's category
  std::shared_ptr<QuestConfig> questConfig;

  int TokenReward(QuestCategory category) const {
    return category == QuestCategory::Daily ? dailyTokenReward : weeklyTokenReward;
  }
};
VES_FIELDS(DailyAndWeeklyQuestConfig, questDifficulty, dailyTokenReward, weeklyTokenReward, questConfig)

struct GiftStepQuest {
  GiftGroup giftGroup;
  int requiredToken = 0;  // since the period began
};
VES_FIELDS(GiftStepQuest, giftGroup, requiredToken)

struct QuestConfigBundle {
  std::string name;
  std::vector<DailyAndWeeklyQuestConfig> easyQuests, mediumQuest, hardQuests;
  std::vector<GiftStepQuest> giftStepList;  // each takes more tokens than the one before

  const std::vector<DailyAndWeeklyQuestConfig>& Quests(QuestDifficulty) const;
};
VES_FIELDS(QuestConfigBundle, name, easyQuests, mediumQuest, hardQuests, giftStepList)

struct QuestSettings {
  bool enabled = true;
  int showAfterReachedLevel = 25, unlockReachedLevel = 40;
  std::vector<QuestConfigBundle> dailyQuestConfigBundleList;   // one for each day of the week, from Sunday on
  std::vector<QuestConfigBundle> weeklyQuestConfigBundleList;  // take turns

  // Both give nullptr when there is none: the player's document may name what the settings no longer have.
  const QuestConfigBundle* GetQuestConfigBundle(QuestCategory, int dayOrWeekIdx) const;
  const DailyAndWeeklyQuestConfig* GetQuestConfigByOrderID(std::string_view orderID) const;

  const std::vector<QuestConfigBundle>& GetQuestConfigBundleAll(QuestCategory) const;
  int GetActiveIndex(QuestCategory) const;  // of the bundle for today, or for this week

  static const QuestSettings& Get();
  void Check() const;
};
VES_FIELDS(QuestSettings, enabled, showAfterReachedLevel, unlockReachedLevel, dailyQuestConfigBundleList,
           weeklyQuestConfigBundleList)

}  // namespace Game
