#include "Game-Meta/Quests/Quest.h"

#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "engine/Json.h"
#include "services/Clock.h"
#include "services/Settings.h"
#include "services/Sheet.h"
#include "tests/LogCapture.h"

using namespace Game;
using namespace Vesko;

namespace {

struct Owner {  // its settings, as authored ones have them
  std::vector<std::shared_ptr<QuestConfig>> quests;
};
VES_FIELDS(Owner, quests)

std::shared_ptr<QuestConfig> Ask(const std::string& row) {
  Owner owner;
  ReadJson("{\"quests\": [" + row + "]}", owner, Dialect::Authored);
  return owner.quests.at(0);
}

// What the player does, one letter a level: W and L (easy), H and K (hard) are won and lost. "+7" and "-7": coins.
LevelHistory Played(std::string_view letters) {
  LevelHistory played;
  for (const char letter : letters)
    played.push_back({.levelDifficulty = letter == 'H' || letter == 'K' ? LevelDifficulty::Hard : LevelDifficulty::Easy,
                      .levelWon = letter == 'W' || letter == 'H'});
  return played;
}

struct Case {
  const char* config;
  std::vector<std::string> days;
  const char* count;
  bool done;
};

class KindsOfQuests : public testing::TestWithParam<Case> {};

TEST_P(KindsOfQuests, CountWhatTheyAskFor) {
  const auto& [row, days, count, done] = GetParam();
  CurrencyData::Get().goldCoin = 500;
  const auto config = Ask(row);
  ActiveQuest quest(*config, QuestRunState::Progressing);
  bool wasCompleted = false;
  for (const std::string& day : days) {
    ActiveQuest stored;  // each day is another session
    ReadJson(WriteJson(quest, Dialect::Document), stored, Dialect::Document);
    quest = stored;
    const bool isCoins = day.starts_with('+') || day.starts_with('-');
    if (isCoins) CurrencyData::Get().goldCoin += std::stoi(day);
    const LevelHistory played = isCoins ? LevelHistory() : Played(day);
    wasCompleted |= quest.Update(*config, &played);
    wasCompleted |= quest.Update(*config, nullptr);
  }
  EXPECT_EQ(KindOf(*config).GetProgressText(quest.questState), count);
  EXPECT_EQ(wasCompleted, done);
  EXPECT_EQ(quest.runState, done ? QuestRunState::Completed : QuestRunState::Progressing);
}

INSTANTIATE_TEST_SUITE_P(
    All, KindsOfQuests,
    testing::Values(
        Case{R"({"type": "WinLevelQuestConfig", "winLevelCount": 3})", {"WLH", "L"}, "2", false},
        Case{R"({"type": "WinLevelQuestConfig", "winLevelCount": 2})", {"WL", "WWW"}, "4", true},
        Case{R"({"type": "WinLevelQuestConfig", "winLevelCount": 2, "levelDifficulty": "Hard"})", {"WWHK"}, "1", false},
        Case{R"({"type": "WinLevelQuestConfig"})", {""}, "0", true},
        Case{R"({"type": "CollectCoinQuestConfig", "targetCoin": 200})", {"-300", "+150"}, "150", false},
        Case{R"({"type": "CollectCoinQuestConfig", "targetCoin": 100})", {"-300", "+150"}, "100", true}));

TEST(Quest, BeginsAnewWhenItsStateCannotBeRead) {
  LogCapture log;
  const auto config = Ask(R"({"type": "WinLevelQuestConfig", "winLevelCount": 3})");
  const LevelHistory played = Played("W");
  for (const char* damaged : {"", "{", "{}", R"({"targetCoin":5,"currentCoin":5,"initialCoin":0,"displayValue":1})"}) {
    ActiveQuest quest(*config, QuestRunState::Progressing);
    quest.questState.state = damaged;
    EXPECT_FALSE(quest.Update(*config, &played)) << damaged;
    EXPECT_EQ(KindOf(*config).GetProgressText(quest.questState), "1") << damaged;
  }
}

TEST(Quest, OnlyAChangedConfigurationRenewsIt) {
  const auto easy = Ask(R"({"type": "WinLevelQuestConfig", "orderID": "a", "winLevelCount": 3})");
  const auto hard = Ask(R"({"type": "WinLevelQuestConfig", "orderID": "a", "winLevelCount": 3, "levelDifficulty": 2})");
  std::vector<ActiveQuest> quests{{*easy, QuestRunState::Completed}, {*easy, QuestRunState::Completed}};
  quests[1].questOrderID = "vanished";
  const int identity = quests[0].Identity();
  const QuestConfig* now = easy.get();
  const auto find = [&](std::string_view id) { return id == "a" ? now : nullptr; };
  RenewChangedQuests(quests, QuestRunState::Locked, find);
  EXPECT_EQ(quests[0].runState, QuestRunState::Completed);
  now = hard.get();
  RenewChangedQuests(quests, QuestRunState::Locked, find);
  EXPECT_EQ(quests[0].runState, QuestRunState::Locked);
  EXPECT_EQ(quests[0].questHash, "win_level_quest_3_Hard");
  EXPECT_NE(quests[0].Identity(), identity);
  EXPECT_EQ(quests[1].runState, QuestRunState::Completed);
}

TEST(Quest, SpeaksOfWhatItAsks) {
  const auto describe = [](const char* row, bool isCompleted) {
    const auto config = Ask(row);
    ActiveQuest quest(*config, QuestRunState::Progressing);
    return KindOf(*config).GetQuestDescription(quest.questState, isCompleted);
  };
  const char* hard = R"({"type": "WinLevelQuestConfig", "winLevelCount": 1, "levelDifficulty": "Hard"})";
  EXPECT_EQ(describe(hard, true), "Win 1 hard level");
  EXPECT_EQ(describe(hard, false), "Win <color=#117434>1</color> <color=#A31A33>hard</color> level");
  EXPECT_EQ(describe(R"({"type": "WinLevelQuestConfig", "winLevelCount": 4})", true), "Win 4 levels");
}

TEST(Quest, ItsBarFollowsTheCount) {
  const auto config = Ask(R"({"type": "WinLevelQuestConfig", "winLevelCount": 4})");
  const QuestScriptable& kind = KindOf(*config);
  ActiveQuest quest(*config, QuestRunState::Progressing);
  const LevelHistory played = Played("WW");
  quest.Update(*config, &played);
  EXPECT_FLOAT_EQ(kind.UpdateBar(quest.questState, 0.1f), 0.2f);
  EXPECT_FLOAT_EQ(kind.UpdateBar(quest.questState, 1), 0.5f);
  kind.ForceComplete(quest.questState);
  EXPECT_FLOAT_EQ(kind.UpdateBar(quest.questState, 1), 1);
  EXPECT_TRUE(quest.Update(*config, nullptr));
}

TEST(Quest, IsReadFromATable) {
  using namespace SheetSettings;
  const Sheet sheet = Sheet::Create({{"WinLevelCount", "LevelDifficulty"}, {"3", "Hard"}, {"", "Odd"}}, {});
  const SheetReader reader(sheet, SheetHeader::SimpleHeader(sheet, 1));
  const auto& kind = *QuestGeneralSettings::Get().questScriptableTable.GetQuestScriptable("win_level_quest");
  EXPECT_EQ(kind.GetQuestHash(*kind.CreateConfigFromSheet(reader, 1)), "win_level_quest_3_Hard");
  EXPECT_EQ(kind.GetQuestHash(*kind.CreateConfigFromSheet(reader, 2)), "win_level_quest_0_None");
}

TEST(Quest, WeeksFollowEachOther) {
  const auto week = [](int day, DayOfWeek start, int hour = 0) {
    TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, day, hour));
    return GetActiveIndexWeeklyQuest(start, 5);
  };
  const int sunday = week(1, DayOfWeek::Sunday);  // 1 March 2026 is one
  EXPECT_EQ(week(7, DayOfWeek::Sunday, 23), sunday);
  EXPECT_EQ(week(8, DayOfWeek::Sunday), (sunday + 1) % 5);
  EXPECT_EQ(week(8, DayOfWeek::Monday, 23), week(2, DayOfWeek::Monday));
  EXPECT_EQ(week(9, DayOfWeek::Monday), (week(2, DayOfWeek::Monday) + 1) % 5);
}

}  // namespace
