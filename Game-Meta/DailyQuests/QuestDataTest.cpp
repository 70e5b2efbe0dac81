/*
 * Tests the quest sets against a clock set by hand: which quests a date brings, when a set is
 * over, how full the gift bar is, which quest may replace another, and which settings Check
 * refuses. The tests work on the shared QuestData and settings, so those about quests set the
 * clock first and then call ResetToNewSession, which takes bundle and timer from that clock.
 */
#include "Game-Meta/DailyQuests/QuestData.h"

#include <gtest/gtest.h>

#include "app/ProgressData.h"
#include "engine/Json.h"
#include "services/Settings.h"

using namespace Game;
using namespace Vesko;

namespace {

constexpr auto kDaily = QuestCategory::Daily, kWeekly = QuestCategory::Weekly;

QuestSettings& Settings() {
  return GlobalSettings<QuestSettings>::Instance();
}

std::string Shown(QuestCategory category) {
  std::string all;
  for (const ActiveQuest& quest : QuestData::Get().GetQuestSet(category).activeQuests)
    all += quest.questOrderID + (quest.runState == QuestRunState::Locked ? " locked, " : ", ");
  return all;
}

TEST(QuestData, OpensWithTheLevels) {
  // The last row has the level but the settings are switched off, which hides the event all the
  // same.
  for (const auto& [level, enabled, expected] : {std::tuple{24, true, EventVisibility::Hide},
                                                 {25, true, EventVisibility::ShowLocked},
                                                 {39, true, EventVisibility::ShowLocked},
                                                 {40, true, EventVisibility::ShowUnlocked},
                                                 {40, false, EventVisibility::Hide}}) {
    ProgressData::Get().lastUnlockedLevel = level;
    Settings().enabled = enabled;
    EXPECT_EQ(QuestData::EventState(), expected) << level;
  }
}

TEST(QuestData, ADayAndAWeekHaveTheirQuests) {
  QuestData& data = QuestData::Get();
  const DateTime saturday = DateTime::FromDate(2026, 3, 7, 15);
  TestTimeProvider::SetDateTime(saturday);
  // Stands for tokens of an earlier day, to show that the reset clears them.
  data.dailySetData.totalCollectedToken = 12;
  for (const QuestCategory category : {kDaily, kWeekly}) data.ResetToNewSession(category);
  EXPECT_EQ(Shown(kDaily), "sat-1, sat-2, sat-3, sat-4, sat-5 locked, ");
  // The number of the week is left open: 5 skips the start of the first name, and 13 is 5 plus the
  // 8 characters of "-1, week".
  EXPECT_EQ(Shown(kWeekly).substr(5), "-1, week" + Shown(kWeekly).substr(13)) << "none of them is locked";
  EXPECT_EQ(QuestData::Token(kDaily).RealValue(), 0);
  // From 15:00 to midnight are nine hours, and as weeks begin on Sunday, both sets end at that
  // same midnight.
  EXPECT_EQ(data.dailySetData.periodTimer.TimeLeft(saturday).TotalMinutes(), 9 * 60);
  EXPECT_EQ(data.weeklySetData.periodTimer.TimeLeft(saturday).TotalMinutes(), 9 * 60);
}

TEST(QuestData, ASetIsOverWhenItsTimeOrItsSettingsAreGone) {
  struct Case {
    const char* what;
    void (*change)();
    bool isOver;
  };
  // Each change is made to a fresh set begun at noon on 4 March. Turning the clock back 16 hours,
  // to the evening before, is tolerated; 60 hours back is not.
  const Case cases[] = {
      {"nothing", [] {}, false},
      {"the last second", [] { TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, 4, 23, 59, 59)); }, false},
      {"midnight", [] { TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, 5)); }, true},
      {"an evening before", [] { TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, 3, 20)); }, false},
      {"begun with a clock that was ahead", [] { TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, 2)); },
       true},
      {"an index beyond the list", [] { QuestData::Get().dailySetData.dayOrWeekIdx = 7; }, true},
      {"a negative index", [] { QuestData::Get().dailySetData.dayOrWeekIdx = -1; }, true},
      {"a quest that vanished", [] { QuestData::Get().dailySetData.activeQuests[1].questOrderID = "gone"; }, true},
      {"a set that was never begun", [] { QuestData::Get().ResetSets(); }, true}};
  for (const auto& [what, change, isOver] : cases) {
    TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, 4, 12));
    QuestData::Get().ResetToNewSession(kDaily);
    change();
    EXPECT_EQ(QuestData::Get().IsSessionOver(kDaily), isOver) << what;
  }
}

TEST(QuestData, TheBarLeadsFromGiftToGift) {
  TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, 4, 12));
  QuestData& data = QuestData::Get();
  data.ResetToNewSession(kDaily);
  // 4 March 2026 is a Wednesday, index 3 in a list that begins with Sunday.
  auto& steps = Settings().dailyQuestConfigBundleList[3].giftStepList;
  for (int i = 0; i < 3; ++i) steps[static_cast<std::size_t>(i)].requiredToken = std::array{10, 30, 60}[i];
  // 25 tokens fill the first step 25 / 10 = 2.5 times; with one gift granted 15 of 20 count, so
  // 0.75. Once all gifts are granted the last step stays full, and a negative count is taken as 0,
  // so 5 of 10 is 0.5.
  for (const auto& [granted, tokens, step, fill] :
       {std::tuple{0, 25, 0, 2.5f}, {1, 25, 1, 0.75f}, {3, 70, 2, 1.f}, {-4, 5, 0, 0.5f}, {99, 70, 2, 1.f}}) {
    data.dailySetData.currentGiftBoxStep = granted;
    data.dailySetData.totalCollectedToken = tokens;
    const QuestGiftBarProgress progress = data.GetGiftBarProgress(kDaily);
    EXPECT_EQ(progress.currentStep, step) << granted;
    EXPECT_FLOAT_EQ(progress.CurrentStepFillAmount(), fill) << granted;
  }
}

TEST(QuestData, OnlyAFreeQuestOfTheSameKindTakesAnothersPlace) {
  TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, 7, 12));
  QuestData& data = QuestData::Get();
  for (const QuestCategory category : {kDaily, kWeekly}) data.ResetToNewSession(category);
  auto& quests = data.dailySetData.activeQuests;
  EXPECT_EQ(data.FindRerollQuestConfig(kDaily, quests[0])->questConfig->orderID, "sun-1")
      << "behind the last comes the first";
  // Now sun-1 is taken and sat-2 is free, and sat-2 comes right behind sat-1.
  quests[1].questOrderID = "sun-1";
  EXPECT_EQ(data.FindRerollQuestConfig(kDaily, quests[0])->questConfig->orderID, "sat-2");
  EXPECT_EQ(data.FindRerollQuestConfig(kDaily, quests[4])->questDifficulty, QuestDifficulty::Hard);
  EXPECT_EQ(data.FindRerollQuestConfig(kWeekly, data.weeklySetData.activeQuests[0]), nullptr);
  // Only Saturday's hard quest is left, and being active it can't take its own place.
  for (QuestConfigBundle& bundle : Settings().dailyQuestConfigBundleList)
    if (bundle.name != "Saturday") bundle.hardQuests.clear();
  EXPECT_EQ(data.FindRerollQuestConfig(kDaily, quests[4]), nullptr) << "there is only this one";
}

TEST(QuestSettings, RefuseWhatWouldBreakAWeek) {
  // The unchanged settings must pass first, or a refusal below would prove nothing about the
  // change.
  Settings().Check();
  const auto isRefused = [](void (*change)(QuestSettings&)) {
    // A copy keeps the shared settings intact. It still shares the quest configs behind the
    // pointers, so a change may swap a pointer but must not write through it.
    QuestSettings changed = Settings();
    change(changed);
    EXPECT_THROW(changed.Check(), JsonError);
  };
  isRefused([](QuestSettings& all) { all.dailyQuestConfigBundleList.pop_back(); });
  isRefused([](QuestSettings& all) { all.weeklyQuestConfigBundleList.clear(); });
  isRefused([](QuestSettings& all) { all.weeklyQuestConfigBundleList[0].giftStepList.clear(); });
  isRefused([](QuestSettings& all) { all.weeklyQuestConfigBundleList[0].giftStepList[0].giftGroup.gifts = {{}}; });
  isRefused([](QuestSettings& all) { all.dailyQuestConfigBundleList[0].easyQuests[0].questConfig = nullptr; });
  isRefused([](QuestSettings& all) {
    all.dailyQuestConfigBundleList[0].easyQuests[0].questConfig = std::make_shared<QuestConfig>("dance_quest");
  });
  isRefused([](QuestSettings& all) { all.dailyQuestConfigBundleList[0].easyQuests[0].dailyTokenReward = -5; });
}

}  // namespace
