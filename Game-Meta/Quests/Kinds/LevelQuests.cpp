/*
 * Holds the quests that advance when levels are won, each made of a config with what is asked, a
 * state with the progress, and a kind with the rules. Start turns a config into a fresh state, and
 * OnLevel then updates that state from one level summary at a time. The kinds keep no progress of
 * their own, as their methods are const and get the state passed in. Most conditions merely skip a
 * level that does not fit, while the streak quest also goes back to zero on a loss.
 */
#include "Game-Meta/Quests/QuestKind.h"

// Quests that count levels that were won.
namespace Game {

struct WinLevelQuestConfig : QuestConfig {
  int winLevelCount = 0;
  LevelDifficulty levelDifficulty = LevelDifficulty::None;

  // Settings refer to a kind by this ID, as the fallback list does with idFallbackRequired, so
  // changing it breaks such entries.
  WinLevelQuestConfig() : QuestConfig("win_level_quest") {}
  // The names stand in the same order as the fields listed in VES_FIELDS_FROM below.
  static constexpr const char* kColumns[] = {"WinLevelCount", "LevelDifficulty"};
};
VES_FIELDS_FROM(WinLevelQuestConfig, QuestConfig, winLevelCount, levelDifficulty)

struct WinLevelQuestState {
  int targetWonLevelCount = 0, currentWonLevelCount = 0;
  // Copied from the config, so that OnLevel can judge a level by the state alone.
  LevelDifficulty levelDifficulty{};
  float displayValue = 0;
};
VES_FIELDS(WinLevelQuestState, targetWonLevelCount, currentWonLevelCount, levelDifficulty, displayValue)

struct WinLevelQuest : QuestKind<WinLevelQuestConfig, WinLevelQuestState> {
  WinLevelQuestState Start(const WinLevelQuestConfig& asked) const override {
    // The count is not named here and begins at its default of 0.
    return {.targetWonLevelCount = asked.winLevelCount, .levelDifficulty = asked.levelDifficulty};
  }
  // Nothing here stops at the target: with a target of 4, nine fitting wins handed in lead to 9.
  void OnLevel(WinLevelQuestState& state, const QuestLevelData& level) const override {
    if (level.levelWon && Passes(state.levelDifficulty, level)) ++state.currentWonLevelCount;
  }
  std::string Words(const WinLevelQuestState& state) const override {
    QuestText words(QuestKind::Words(state), true);
    // Turns the plural of the base text into the singular for a target of one.
    if (state.targetWonLevelCount == 1) words.Replace("levels", "level");
    return words.Text();
  }
};

struct WinLevelNoToolQuestConfig : QuestConfig {
  int winLevelCount = 0;
  LevelDifficulty levelDifficulty = LevelDifficulty::None;

  WinLevelNoToolQuestConfig() : QuestConfig("win_level_no_tool_quest") {}
  static constexpr const char* kColumns[] = {"WinLevelCount", "LevelDifficulty"};
};
VES_FIELDS_FROM(WinLevelNoToolQuestConfig, QuestConfig, winLevelCount, levelDifficulty)

struct WinLevelNoToolQuest : QuestKind<WinLevelNoToolQuestConfig, WinLevelQuestState> {
  // Shares WinLevelQuestState with the plain and the freeze tool quest, so a change to its fields
  // reaches all three.
  WinLevelQuestState Start(const WinLevelNoToolQuestConfig& asked) const override {
    return {.targetWonLevelCount = asked.winLevelCount, .levelDifficulty = asked.levelDifficulty};
  }
  void OnLevel(WinLevelQuestState& state, const QuestLevelData& level) const override {
    // A win with even one tool used is passed over, but it does not take back earlier progress.
    if (level.levelWon && level.TotalUsedTool() == 0 && Passes(state.levelDifficulty, level))
      ++state.currentWonLevelCount;
  }
};

struct WinLevelWithActivatedFreezeToolQuestConfig : QuestConfig {
  int winLevelCount = 0;
  LevelDifficulty levelDifficulty = LevelDifficulty::None;

  WinLevelWithActivatedFreezeToolQuestConfig() : QuestConfig("win_level_with_activated_freeze_tool_quest") {}
  static constexpr const char* kColumns[] = {"WinLevelCount", "LevelDifficulty"};
};
VES_FIELDS_FROM(WinLevelWithActivatedFreezeToolQuestConfig, QuestConfig, winLevelCount, levelDifficulty)

struct WinLevelWithActivatedFreezeToolQuest
    : QuestKind<WinLevelWithActivatedFreezeToolQuestConfig, WinLevelQuestState> {
  WinLevelQuestState Start(const WinLevelWithActivatedFreezeToolQuestConfig& asked) const override {
    return {.targetWonLevelCount = asked.winLevelCount, .levelDifficulty = asked.levelDifficulty};
  }
  void OnLevel(WinLevelQuestState& state, const QuestLevelData& level) const override {
    // The flag stands for the win as well, since levelWon is not asked here. Whoever fills the
    // summary must set it for won levels only.
    if (level.levelWonWithFreezeToolActive && Passes(state.levelDifficulty, level)) ++state.currentWonLevelCount;
  }
};

struct WinLevelBeforeTimeQuestConfig : QuestConfig {
  int winLevelCount = 0;
  LevelDifficulty levelDifficulty = LevelDifficulty::None;
  int minTimeToPass = 0;  // seconds that must be left

  WinLevelBeforeTimeQuestConfig() : QuestConfig("win_level_before_time_quest") {}
  static constexpr const char* kColumns[] = {"WinLevelCount", "LevelDifficulty", "MinTimeToPass"};
};
VES_FIELDS_FROM(WinLevelBeforeTimeQuestConfig, QuestConfig, winLevelCount, levelDifficulty, minTimeToPass)

struct WinLevelBeforeTimeQuestState {
  int targetWonLevelCount = 0, currentWonLevelCount = 0;
  // A float, unlike in the config, because it is compared with the remaining time of a level.
  float minTimeToPass = 0;
  LevelDifficulty levelDifficulty{};
  float displayValue = 0;
};
VES_FIELDS(WinLevelBeforeTimeQuestState, targetWonLevelCount, currentWonLevelCount, minTimeToPass, levelDifficulty,
           displayValue)

struct WinLevelBeforeTimeQuest : QuestKind<WinLevelBeforeTimeQuestConfig, WinLevelBeforeTimeQuestState> {
  WinLevelBeforeTimeQuestState Start(const WinLevelBeforeTimeQuestConfig& asked) const override {
    return {.targetWonLevelCount = asked.winLevelCount,
            .minTimeToPass = static_cast<float>(asked.minTimeToPass),
            .levelDifficulty = asked.levelDifficulty};
  }
  void OnLevel(WinLevelBeforeTimeQuestState& state, const QuestLevelData& level) const override {
    // The limit itself still counts: with 30 asked, a win with 30 seconds left is counted and one
    // with 29.9 is not.
    if (level.levelWon && level.remainingLevelTime >= state.minTimeToPass && Passes(state.levelDifficulty, level))
      ++state.currentWonLevelCount;
  }
  void FillWords(const WinLevelBeforeTimeQuestState& state, QuestText& words) const override {
    // Prints whole seconds, so 30.0 appears as "30".
    words.Fill("{1}", fmt::format("{:.0f}", state.minTimeToPass));
  }
};

struct WinLevelFirstTryQuestConfig : QuestConfig {
  int winLevelCount = 0;

  WinLevelFirstTryQuestConfig() : QuestConfig("win_level_first_try_quest") {}
  static constexpr const char* kColumns[] = {"WinLevelCount"};
};
VES_FIELDS_FROM(WinLevelFirstTryQuestConfig, QuestConfig, winLevelCount)

struct WinLevelFirstTryQuestState {
  int targetWonLevelCount = 0, currentWonLevelCount = 0;
  float displayValue = 0;
};
VES_FIELDS(WinLevelFirstTryQuestState, targetWonLevelCount, currentWonLevelCount, displayValue)

struct WinLevelFirstTryQuest : QuestKind<WinLevelFirstTryQuestConfig, WinLevelFirstTryQuestState> {
  WinLevelFirstTryQuestState Start(const WinLevelFirstTryQuestConfig& asked) const override {
    return {.targetWonLevelCount = asked.winLevelCount};
  }
  void OnLevel(WinLevelFirstTryQuestState& state, const QuestLevelData& level) const override {
    // A win on the second try adds nothing, and it does not reset the count either.
    if (level.levelWon && level.tryCount == 1) Add(state, 1);
  }
};

struct WinStreakQuestConfig : QuestConfig {
  int winLevelCount = 0;

  WinStreakQuestConfig() : QuestConfig("win_streak_quest") {}
  static constexpr const char* kColumns[] = {"WinLevelCount"};
};
VES_FIELDS_FROM(WinStreakQuestConfig, QuestConfig, winLevelCount)

struct WinStreakQuestState {
  int targetWonLevelCount = 0, currentWonLevelCount = 0;
  float displayValue = 0;
  // Needed apart from the count, which falls back to 0 on a loss and could not show that the
  // target was once reached.
  bool streakDone = false;  // stays, also when the streak is lost afterwards
};
VES_FIELDS(WinStreakQuestState, targetWonLevelCount, currentWonLevelCount, displayValue, streakDone)

struct WinStreakQuest : QuestKind<WinStreakQuestConfig, WinStreakQuestState> {
  WinStreakQuestState Start(const WinStreakQuestConfig& asked) const override {
    return {.targetWonLevelCount = asked.winLevelCount};
  }
  // With a target of 3, two wins and a loss lead back to 0. Three more wins set streakDone, and a
  // loss after that clears the count but not the flag.
  void OnLevel(WinStreakQuestState& state, const QuestLevelData& level) const override {
    if (level.levelWon) {
      ++state.currentWonLevelCount;
      // Comes after the increment so that the win which reaches the target counts at once. The |=
      // keeps a flag that was set earlier.
      state.streakDone |= state.currentWonLevelCount >= state.targetWonLevelCount;
    } else {
      state.currentWonLevelCount = 0;
      // The shown value goes back together with the count, so it does not stay at the length of
      // the lost streak.
      state.displayValue = 0;
    }
  }
  bool IsDone(const WinStreakQuestState& state) const override { return state.streakDone; }
  void Complete(WinStreakQuestState& state) const override {
    QuestKind::Complete(state);
    // IsDone looks at this flag alone, so what the base does to the state would not be enough.
    state.streakDone = true;
  }
};

// Each config here has its kind at the same place in the second list. A new quest needs an entry
// in both.
VES_KINDS(QuestConfig, WinLevelQuestConfig, WinLevelNoToolQuestConfig, WinLevelWithActivatedFreezeToolQuestConfig,
          WinLevelBeforeTimeQuestConfig, WinLevelFirstTryQuestConfig, WinStreakQuestConfig)
VES_KINDS(QuestScriptable, WinLevelQuest, WinLevelNoToolQuest, WinLevelWithActivatedFreezeToolQuest,
          WinLevelBeforeTimeQuest, WinLevelFirstTryQuest, WinStreakQuest)

}  // namespace Game
