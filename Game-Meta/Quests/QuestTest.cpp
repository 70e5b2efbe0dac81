/*
 * Plays quests through: a configuration is read from a JSON row, an ActiveQuest is made from it,
 * and Update is fed levels or changes of the followed numbers. A table of short scripts covers the
 * kinds of quests; single tests after it cover damaged states, renewal, hashes, descriptions, the
 * bar, import and weeks. Coins, hearts, progress and the clock live in global objects that outlast
 * a test, so they are set before a quest that depends on them begins.
 */
#include "Game-Meta/Quests/Quest.h"

#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/Quests/QuestCount.h"
#include "app/ProfileData.h"
#include "app/ProgressData.h"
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
  // The row is read inside a list, as authored quests are, so that "type" can choose the class.
  // The shared_ptr keeps the configuration alive after its owner is gone.
  Owner owner;
  ReadJson("{\"quests\": [" + row + "]}", owner, Dialect::Authored);
  return owner.quests.at(0);
}

// What the player does, one letter a level: W and L (easy), H and K (hard) are won and lost. Each W is won at the
// first try with 30 seconds left; each H at the second, with a hammer and in frozen time. Each takes 4.5 minutes, and
// brings home a red snake head first after 10 seconds, a blue one tail first after 20. L and K are played on once.
LevelHistory Played(std::string_view letters) {
  LevelHistory played;
  for (const char letter : letters) {
    const bool isHard = letter == 'H' || letter == 'K', isWon = letter == 'W' || letter == 'H';
    played.push_back({.hammerUsed = letter == 'H',
                      .collectSnakeDatas = {{TovriType::Red, 10, true, false}, {TovriType::Blue, 20, false, true}},
                      .levelDifficulty = isHard ? LevelDifficulty::Hard : LevelDifficulty::Easy,
                      .remainingLevelTime = isHard ? 10.f : 30.f,
                      .levelWon = isWon,
                      .levelWonWithFreezeToolActive = letter == 'H',
                      .playOnPurchaseCount = !isWon,
                      .passedLevelTimeInSec = 270,
                      .tryCount = isHard ? 2 : 1});
    // The history does not carry the unlocked level, so it moves in the global progress: three
    // wins lead from 40 to 43. A second call for the same day would move it twice.
    if (isWon) ++ProgressData::Get().lastUnlockedLevel;
  }
  return played;
}

// "+7" and "-7" change all numbers that quests follow.
int followed = 0;
// Hearts stop at zero: from 5, "-4" leaves 1 and "-1" then leaves 0. Coins and `followed` have no
// floor, so the falls in the table suit the start of 500, where "+1" and "-501" end at exactly 0.
void ChangeFollowed(int change) {
  followed += change;
  CurrencyData::Get().goldCoin += change;
  ProfileData::Get().iconIndex += change;
  HeartData::Get().currentAmount = std::max(0, HeartData::Get().currentAmount + change);
}

// A day is either a string of level letters or one signed number. `count` is the progress text
// after the last day, while `done` asks whether the quest was completed on any of them.
struct Case {
  const char* config;
  std::vector<std::string> days;
  const char* count;
  bool done;
};

class KindsOfQuests : public testing::TestWithParam<Case> {
 protected:
  // Members are initialised before this body runs, so `features` already holds the real readers
  // when they are overwritten. The lambda reads the global, which lets ChangeFollowed move what
  // the readers report.
  KindsOfQuests() {
    followed = 500;
    QuestCountReaders().fill([] { return followed; });
  }
  // The readers are shared by the whole process, so the real ones must return even after a failed
  // case.
  ~KindsOfQuests() override { QuestCountReaders() = features; }

 private:
  const std::array<QuestCountReader, 5> features = QuestCountReaders();
};

TEST_P(KindsOfQuests, CountWhatTheyAskFor) {
  const auto& [row, days, count, done] = GetParam();
  // These still hold what the case before left. They are set before the quest is made, since a
  // change can only be told from the value at the start.
  CurrencyData::Get().goldCoin = 500;
  HeartData::Get().currentAmount = 5;
  ProgressData::Get().lastUnlockedLevel = 40;
  const auto config = Ask(row);
  ActiveQuest quest(*config, QuestRunState::Progressing);
  bool wasCompleted = false;
  for (const std::string& day : days) {
    // Going through the text shows that nothing a quest needs lives in memory only: "WWL", "WW",
    // "W" must reach a streak of 3 over three sessions.
    ActiveQuest stored;  // each day is another session
    ReadJson(WriteJson(quest, Dialect::Document), stored, Dialect::Document);
    quest = stored;
    const bool isChange = day.starts_with('+') || day.starts_with('-');
    if (isChange) ChangeFollowed(std::stoi(day));
    const LevelHistory played = isChange ? LevelHistory() : Played(day);
    // The operator |= makes the call in any case, where || would skip it once the quest was
    // completed.
    wasCompleted |= quest.Update(*config, &played);
    // A frame without levels must not count the same ones again, or "WLH" would show more than its
    // two wins.
    wasCompleted |= quest.Update(*config, nullptr);
  }
  // The text may have moved on since the completion: "WWWL" completes a streak of 3 and still
  // shows 0.
  EXPECT_EQ(KindOf(*config).GetProgressText(quest.questState), count);
  EXPECT_EQ(wasCompleted, done);
  EXPECT_EQ(quest.runState, done ? QuestRunState::Completed : QuestRunState::Progressing);
}

// Neighbouring rows pin down the bounds. A win with 30 seconds left meets a `minTimeToPass` of 30,
// and a snake home after 10 seconds meets a limit of 10. Lost levels bring snakes and playtime
// too. Forbidding both head and tail restricts nothing. Level wins may run past their target and
// show 4 for 2, whereas coins stop at it, 100 of 150. Apples gained before and after a fall add
// up, 5 + 3 = 8. A missing winLevelCount is met with no win at all, but not in a streak.
INSTANTIATE_TEST_SUITE_P(
    All, KindsOfQuests,
    testing::Values(
        Case{R"({"type": "WinLevelQuestConfig", "winLevelCount": 3})", {"WLH", "L"}, "2", false},
        Case{R"({"type": "WinLevelQuestConfig", "winLevelCount": 2})", {"WL", "WWW"}, "4", true},
        Case{R"({"type": "WinLevelQuestConfig", "winLevelCount": 2, "levelDifficulty": "Hard"})", {"WWHK"}, "1", false},
        Case{R"({"type": "WinLevelQuestConfig"})", {""}, "0", true},
        Case{R"({"type": "WinLevelNoToolQuestConfig", "winLevelCount": 3})", {"WHL", "W"}, "2", false},
        Case{R"({"type": "WinLevelNoToolQuestConfig", "winLevelCount": 1, "levelDifficulty": "Easy"})",
             {"W"},
             "1",
             true},
        Case{R"({"type": "WinLevelWithActivatedFreezeToolQuestConfig", "winLevelCount": 2})", {"WH"}, "1", false},
        Case{R"({"type": "WinLevelWithActivatedFreezeToolQuestConfig", "winLevelCount": 2})", {"H", "H"}, "2", true},
        Case{R"({"type": "WinLevelBeforeTimeQuestConfig", "winLevelCount": 2, "minTimeToPass": 30})",
             {"WHL"},
             "1",
             false},
        Case{
            R"({"type": "WinLevelBeforeTimeQuestConfig", "winLevelCount": 2, "minTimeToPass": 10})", {"WH"}, "2", true},
        Case{R"({"type": "WinLevelFirstTryQuestConfig", "winLevelCount": 2})", {"WHL"}, "1", false},
        Case{R"({"type": "WinLevelFirstTryQuestConfig", "winLevelCount": 2})", {"WWW"}, "2", true},
        Case{R"({"type": "WinStreakQuestConfig", "winLevelCount": 3})", {"WWL", "W"}, "1", false},
        Case{R"({"type": "WinStreakQuestConfig", "winLevelCount": 3})", {"WWL", "WW", "W"}, "3", true},
        Case{R"({"type": "WinStreakQuestConfig", "winLevelCount": 3})", {"WWWL"}, "0", true},
        Case{R"({"type": "WinStreakQuestConfig"})", {"L"}, "0", false},
        Case{R"({"type": "CollectTovriBeforeTimeQuestConfig", "tovriCount": 5, "collectionTimeInSec": 10})",
             {"WL"},
             "2",
             false},
        Case{R"({"type": "CollectTovriBeforeTimeQuestConfig", "tovriCount": 3, "collectionTimeInSec": 20})",
             {"WL"},
             "3",
             true},
        Case{R"({"type": "CollectTovriQuestConfig", "tovriCount": 5})", {"WL"}, "4", false},
        Case{
            R"({"type": "CollectTovriQuestConfig", "tovriCount": 5, "allowEnterFromHead": false, "allowEnterFromTail": false})",
            {"WL"},
            "4",
            false},
        Case{R"({"type": "CollectTovriQuestConfig", "tovriCount": 5, "validTovriTypes": ["Blue", "Pink"]})",
             {"WL"},
             "2",
             false},
        Case{
            R"({"type": "CollectTovriQuestConfig", "tovriCount": 1, "validTovriTypes": ["Blue"], "allowEnterFromTail": false})",
            {"W"},
            "0",
            false},
        Case{
            R"({"type": "CollectTovriQuestConfig", "tovriCount": 1, "validTovriTypes": ["Red"], "allowEnterFromTail": false})",
            {"W"},
            "1",
            true},
        Case{R"({"type": "PlaytimeQuestConfig", "targetPlaytimeMinutes": 10})", {"W"}, "5 min", false},
        Case{R"({"type": "PlaytimeQuestConfig", "targetPlaytimeMinutes": 10})", {"WL", "W"}, "10 min", true},
        Case{R"({"type": "PurchasePlayOnQuestConfig", "purchaseCount": 2})", {"WLW"}, "1", false},
        Case{R"({"type": "PurchasePlayOnQuestConfig", "purchaseCount": 2})", {"LLL"}, "2", true},
        Case{R"({"type": "ReachToLevelQuestConfig", "passingLevelCount": 3})", {"WLW"}, "", false},
        Case{R"({"type": "ReachToLevelQuestConfig", "passingLevelCount": 3})", {"WW", "W"}, "", true},
        Case{R"({"type": "UseToolQuestConfig", "targetToolUseCount": 2, "toolType": "Picker"})", {"HHH"}, "0", false},
        Case{R"({"type": "UseToolQuestConfig", "targetToolUseCount": 2, "toolType": "Hammer"})", {"HH"}, "2", true},
        Case{R"({"type": "UseToolQuestConfig", "targetToolUseCount": 2})", {"HWH"}, "2", true},
        Case{R"({"type": "CollectCoinQuestConfig", "targetCoin": 200})", {"-300", "+150"}, "150", false},
        Case{R"({"type": "CollectCoinQuestConfig", "targetCoin": 100})", {"-300", "+150"}, "100", true},
        Case{R"({"type": "CollectAppleQuestConfig", "targetApple": 9})", {"+5", "-500", "+3"}, "8", false},
        Case{R"({"type": "CollectAppleQuestConfig", "targetApple": 8})", {"+5", "-500", "+3"}, "8", true},
        Case{R"({"type": "CollectCollectionPieceQuestConfig", "targetPiece": 9})", {"+8"}, "8", false},
        Case{R"({"type": "CollectCollectionPieceQuestConfig", "targetPiece": 9})", {"+9"}, "9", true},
        Case{R"({"type": "CompleteIslandQuestStepQuestConfig", "targetStep": 3})", {"+2"}, "2", false},
        Case{R"({"type": "CompleteIslandQuestStepQuestConfig", "targetStep": 3})", {"+2", "+1"}, "3", true},
        Case{R"({"type": "WinAncientClimbStageQuestConfig", "targetStage": 2})", {"+1"}, "1", false},
        Case{R"({"type": "WinAncientClimbStageQuestConfig", "targetStage": 2})", {"+2"}, "2", true},
        Case{R"({"type": "SeasonPassGiftClaimQuestConfig", "claimGiftCount": 3})", {"+1", "-501", "+1"}, "2", false},
        Case{R"({"type": "SeasonPassGiftClaimQuestConfig", "claimGiftCount": 3})", {"+1", "-501", "+2"}, "3", true},
        Case{R"({"type": "ChangeProfileAvatarConfig"})", {"W"}, "", false},
        Case{R"({"type": "ChangeProfileAvatarConfig"})", {"+1", "-1"}, "", true},
        Case{R"({"type": "SpendAlHeartsConfig"})", {"-4"}, "", false},
        Case{R"({"type": "SpendAlHeartsConfig"})", {"-4", "-1", "+3"}, "", true}));

// The quest starts over within the very Update that finds its state unreadable, and still counts
// the level handed to it: the text is "1", not "0".
TEST(Quest, BeginsAnewWhenItsStateCannotBeRead) {
  LogCapture log;
  const auto config = Ask(R"({"type": "WinLevelQuestConfig", "winLevelCount": 3})");
  const LevelHistory played = Played("W");
  // The last two are proper JSON but lack the first field of this kind's record, which
  // RuleState::read asks for; the very last is the record of a coin quest.
  for (const char* damaged : {"", "{", "{}", R"({"targetCoin":5,"currentCoin":5,"initialCoin":0,"displayValue":1})"}) {
    ActiveQuest quest(*config, QuestRunState::Progressing);
    // This goes past RuleState::Write, so the text differs from the one it remembers, and the next
    // read has to parse it.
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
  // `now` is captured by reference, so assigning it below changes what the lookup finds. A null
  // result means that the configuration is gone, and such a quest is left as it is.
  const auto find = [&](const ActiveQuest& quest) { return quest.questOrderID == "a" ? now : nullptr; };
  RenewChangedQuests(quests, QuestRunState::Locked, find);
  EXPECT_EQ(quests[0].runState, QuestRunState::Completed);
  now = hard.get();
  RenewChangedQuests(quests, QuestRunState::Locked, find);
  EXPECT_EQ(quests[0].runState, QuestRunState::Locked);
  EXPECT_EQ(quests[0].questHash, "win_level_quest_3_Hard");
  EXPECT_NE(quests[0].Identity(), identity);
  EXPECT_EQ(quests[1].runState, QuestRunState::Completed);
}

TEST(Quest, ItsHashNamesAllItsValues) {
  const auto hash = [](const char* row) {
    const auto config = Ask(row);
    return KindOf(*config).GetQuestHash(*config);
  };
  // Each item of a list ends in an underscore and each field starts with one, which doubles it
  // after the colours: "_10", "_RedTovri_BlueTovri_", "_True", "_False". The row does not name
  // `allowEnterFromHead`, so its default, True, appears.
  EXPECT_EQ(hash(R"({"type": "CollectTovriQuestConfig", "tovriCount": 10, "validTovriTypes": ["Red", "Blue"],
                     "allowEnterFromTail": false})"),
            "collect_tovri_quest_10_RedTovri_BlueTovri__True_False");
  EXPECT_EQ(hash(R"({"type": "SpendAlHeartsConfig"})"), "spend_all_hearts_quest");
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
  EXPECT_EQ(describe(R"({"type": "CollectTovriQuestConfig", "tovriCount": 9, "validTovriTypes": ["Red", "Blue"],
                         "allowEnterFromHead": false})",
                     true),
            "Bring 9 red or blue snakes home tail first");
  EXPECT_EQ(describe(R"({"type": "UseToolQuestConfig", "targetToolUseCount": 2, "toolType": "FreezeTime"})", true),
            "Use the freeze: 2");
  EXPECT_EQ(
      describe(R"({"type": "CollectTovriBeforeTimeQuestConfig", "tovriCount": 7, "collectionTimeInSec": 20})", true),
      "Bring 7 snakes home in the first 20 seconds of levels");
}

TEST(Quest, ItsBarFollowsTheCount) {
  const auto config = Ask(R"({"type": "WinLevelQuestConfig", "winLevelCount": 4})");
  const QuestScriptable& kind = KindOf(*config);
  ActiveQuest quest(*config, QuestRunState::Progressing);
  const LevelHistory played = Played("WW");
  quest.Update(*config, &played);
  // The second argument limits how far the bar gets: with 0.1 it has come to 0.2, with 1 it
  // arrives at 2 of 4 wins, 0.5, and goes no further.
  EXPECT_FLOAT_EQ(kind.UpdateBar(quest.questState, 0.1f), 0.2f);
  EXPECT_FLOAT_EQ(kind.UpdateBar(quest.questState, 1), 0.5f);
  kind.ForceComplete(quest.questState);
  EXPECT_FLOAT_EQ(kind.UpdateBar(quest.questState, 1), 1);
  // ForceComplete is given the state alone; the quest completes in the next Update, which needs no
  // levels for that.
  EXPECT_TRUE(quest.Update(*config, nullptr));
}

TEST(Quest, IsReadFromATable) {
  using namespace SheetSettings;
  // Row 0 holds the column names, so the data are rows 1 and 2. The latter has no count and a word
  // that is no difficulty; both leave the defaults, hence 0 and None.
  const Sheet sheet = Sheet::Create({{"WinLevelCount", "LevelDifficulty"}, {"3", "Hard"}, {"", "Odd"}}, {});
  const SheetReader reader(sheet, SheetHeader::SimpleHeader(sheet, 1));
  const auto& kind = *QuestGeneralSettings::Get().questScriptableTable.GetQuestScriptable("win_level_quest");
  EXPECT_EQ(kind.GetQuestHash(*kind.CreateConfigFromSheet(reader, 1)), "win_level_quest_3_Hard");
  EXPECT_EQ(kind.GetQuestHash(*kind.CreateConfigFromSheet(reader, 2)), "win_level_quest_0_None");
}

TEST(Quest, WeeksFollowEachOther) {
  // Every call sets the clock itself, so two calls in one EXPECT_EQ may run in either order.
  const auto week = [](int day, DayOfWeek start, int hour = 0) {
    TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, day, hour));
    return GetActiveIndexWeeklyQuest(start, 5);
  };
  const int sunday = week(1, DayOfWeek::Sunday);  // 1 March 2026 is one
  // Saturday the 7th at 23:00 is still in the week that began on the 1st; the 8th starts the next.
  // The remainder is needed because index 4 is followed by 0.
  EXPECT_EQ(week(7, DayOfWeek::Sunday, 23), sunday);
  EXPECT_EQ(week(8, DayOfWeek::Sunday), (sunday + 1) % 5);
  // With weeks from Monday, Sunday the 8th belongs to the week of the 2nd up to its last hour.
  EXPECT_EQ(week(8, DayOfWeek::Monday, 23), week(2, DayOfWeek::Monday));
  EXPECT_EQ(week(9, DayOfWeek::Monday), (week(2, DayOfWeek::Monday) + 1) % 5);
}

}  // namespace
