/*
 * Counts wins and losses from the levels played between visits of the menu and turns the count
 * into a flag. Start copies the target from the config into the state, OnLevel changes the count
 * for one level, and AfterLevels compares it with the target through Meet, which can set the flag
 * but not clear it. The rules are const and hold no data, so whatever must last until the next
 * visit has to be a field of the state and be listed in its VES_FIELDS. The kind for a lost streak
 * differs: it reads the player's own streak in Follow and looks at no single level.
 */
#include "Game-Meta/Conditions/ConditionKind.h"
#include "app/ProgressData.h"

// Conditions that ask how the last levels went. They count on from one visit of the main menu to the next.
namespace Game {

struct FailStreakCountConditionConfig : ConditionConfig {
  int minFailStreakCount = 1;

  // CONDITIONS enters the rule under this id, and stored conditions carry it. If it changed, they
  // would find no rule: Update would do nothing and IsMet would be false.
  FailStreakCountConditionConfig() : ConditionConfig("fail_streak_count_condition") {}
  static constexpr const char* kColumns[] = {"minFailStreakCount"};
};
VES_FIELDS_FROM(FailStreakCountConditionConfig, ConditionConfig, minFailStreakCount)

struct FailStreakCountConditionState {
  int currentFailStreakCount = 0, minFailStreakCount = 0;
  bool targetReached = false;
};
VES_FIELDS(FailStreakCountConditionState, currentFailStreakCount, minFailStreakCount, targetReached)

struct FailStreakCountCondition : ConditionKind<FailStreakCountConditionConfig, FailStreakCountConditionState,
                                                &FailStreakCountConditionState::targetReached> {
  FailStreakCountConditionState Start(const FailStreakCountConditionConfig& asked) const override {
    // The count begins at 0, so losses from before the condition was made do not help.
    return {.minFailStreakCount = asked.minFailStreakCount};
  }
  void OnLevel(FailStreakCountConditionState& state, const QuestLevelData& level) const override {
    state.currentFailStreakCount = level.levelWon ? 0 : state.currentFailStreakCount + 1;
  }
  void AfterLevels(FailStreakCountConditionState& state) const override {
    // Only the streak at the end of the visit is compared. With a minimum of 2, LLW goes 1, 2, 0
    // and is not met, while one L in each of two visits is.
    Meet(state, state.currentFailStreakCount >= state.minFailStreakCount);
  }
};

struct LevelLoseCountInSessionConditionConfig : ConditionConfig {
  int targetLevelLose = 1;

  LevelLoseCountInSessionConditionConfig() : ConditionConfig("level_lose_count_in_session") {}
  static constexpr const char* kColumns[] = {"TargetLevelLose"};
};
VES_FIELDS_FROM(LevelLoseCountInSessionConditionConfig, ConditionConfig, targetLevelLose)

struct LevelLoseCountInSessionConditionState {
  int targetLevelLose = 0, currentLevelLose = 0;
  bool targetReached = false;
};
VES_FIELDS(LevelLoseCountInSessionConditionState, targetLevelLose, currentLevelLose, targetReached)

struct LevelLoseCountInSessionCondition
    : ConditionKind<LevelLoseCountInSessionConditionConfig, LevelLoseCountInSessionConditionState,
                    &LevelLoseCountInSessionConditionState::targetReached> {
  LevelLoseCountInSessionConditionState Start(const LevelLoseCountInSessionConditionConfig& asked) const override {
    return {.targetLevelLose = asked.targetLevelLose};
  }
  void OnLevel(LevelLoseCountInSessionConditionState& state, const QuestLevelData& level) const override {
    // Neither a win nor a new visit takes a loss back: with a target of 2, LW and then L go 1, 1,
    // 2 and meet it.
    if (!level.levelWon) ++state.currentLevelLose;
  }
  void AfterLevels(LevelLoseCountInSessionConditionState& state) const override {
    Meet(state, state.currentLevelLose >= state.targetLevelLose);
  }
};

struct LevelWinCountInSessionConditionConfig : ConditionConfig {
  int targetLevelWin = 1;

  LevelWinCountInSessionConditionConfig() : ConditionConfig("level_win_count_in_session") {}
  static constexpr const char* kColumns[] = {"TargetLevelWin"};
};
VES_FIELDS_FROM(LevelWinCountInSessionConditionConfig, ConditionConfig, targetLevelWin)

struct LevelWinCountInSessionConditionState {
  int targetLevelWin = 0, currentLevelWin = 0;
  bool targetReached = false;
};
VES_FIELDS(LevelWinCountInSessionConditionState, targetLevelWin, currentLevelWin, targetReached)

struct LevelWinCountInSessionCondition
    : ConditionKind<LevelWinCountInSessionConditionConfig, LevelWinCountInSessionConditionState,
                    &LevelWinCountInSessionConditionState::targetReached> {
  LevelWinCountInSessionConditionState Start(const LevelWinCountInSessionConditionConfig& asked) const override {
    return {.targetLevelWin = asked.targetLevelWin};
  }
  void OnLevel(LevelWinCountInSessionConditionState& state, const QuestLevelData& level) const override {
    // The wins need not be in a row, unlike in WinStreakCondition: WLW makes 2.
    if (level.levelWon) ++state.currentLevelWin;
  }
  void AfterLevels(LevelWinCountInSessionConditionState& state) const override {
    Meet(state, state.currentLevelWin >= state.targetLevelWin);
  }
};

struct LoseSameLevelConditionConfig : ConditionConfig {
  int targetLoseCount = 1;

  LoseSameLevelConditionConfig() : ConditionConfig("lose_same_level") {}
  static constexpr const char* kColumns[] = {"TargetLoseCount"};
};
VES_FIELDS_FROM(LoseSameLevelConditionConfig, ConditionConfig, targetLoseCount)

struct LoseSameLevelConditionState {
  // currentLoseCount belongs to currentLevelNo alone, so the two have to change together.
  int targetLoseCount = 0, currentLoseCount = 0, currentLevelNo = 0;
  bool targetReached = false;
};
VES_FIELDS(LoseSameLevelConditionState, targetLoseCount, currentLoseCount, currentLevelNo, targetReached)

struct LoseInSameLevelCondition : ConditionKind<LoseSameLevelConditionConfig, LoseSameLevelConditionState,
                                                &LoseSameLevelConditionState::targetReached> {
  LoseSameLevelConditionState Start(const LoseSameLevelConditionConfig& asked) const override {
    return {.targetLoseCount = asked.targetLoseCount, .currentLevelNo = LastUnlockedLevel()};
  }
  void OnLevel(LoseSameLevelConditionState& state, const QuestLevelData& level) const override {
    // exchange stores the new level and hands back the old one. The reset must come before the
    // loss is counted, or the first loss in a new level would be wiped out. L and W in level 40
    // and then a loss in 41 go 1, 1, 1; another loss in 41 makes 2. A win in the same level does
    // not reset the count.
    if (std::exchange(state.currentLevelNo, level.levelNo) != level.levelNo) state.currentLoseCount = 0;
    if (!level.levelWon) ++state.currentLoseCount;
  }
  void AfterLevels(LoseSameLevelConditionState& state) const override {
    Meet(state, state.currentLoseCount >= state.targetLoseCount);
  }
};

struct WinStreakConditionConfig : ConditionConfig {
  int winStreakCount = 0;

  WinStreakConditionConfig() : ConditionConfig("win_streak") {}
  static constexpr const char* kColumns[] = {"WinStreakCount"};
};
VES_FIELDS_FROM(WinStreakConditionConfig, ConditionConfig, winStreakCount)

struct WinStreakConditionState {
  int winStreakCount = 0, currentWinStreak = 0;
  bool targetReached = false;
};
VES_FIELDS(WinStreakConditionState, winStreakCount, currentWinStreak, targetReached)

struct WinStreakCondition
    : ConditionKind<WinStreakConditionConfig, WinStreakConditionState, &WinStreakConditionState::targetReached> {
  WinStreakConditionState Start(const WinStreakConditionConfig& asked) const override {
    return {.winStreakCount = asked.winStreakCount};
  }
  void OnLevel(WinStreakConditionState& state, const QuestLevelData& level) const override {
    state.currentWinStreak = level.levelWon ? state.currentWinStreak + 1 : 0;
    // With a target of 2, WWL goes 1, 2, 0 and is met at the second win. A check at the end of the
    // visit alone would see just the 0.
    Meet(state, level.levelWon && state.currentWinStreak >= state.winStreakCount);  // whatever follows
  }
  void AfterLevels(WinStreakConditionState& state) const override {
    // Matters for a target of 0, the config's default: a streak of 0 meets it even if the last
    // level was lost. Higher targets have been dealt with in OnLevel.
    Meet(state, state.currentWinStreak >= state.winStreakCount);
  }
};

struct WinStreakLostConditionConfig : ConditionConfig {
  // Bounds for the streak that was lost, both included. With the defaults only a streak of 1 fits.
  int minWinStreakCount = 1, maxWinStreakCount = 1;

  WinStreakLostConditionConfig() : ConditionConfig("win_streak_lost_condition") {}
  static constexpr const char* kColumns[] = {"MinWinStreakCount", "MaxWinStreakCount"};
};
VES_FIELDS_FROM(WinStreakLostConditionConfig, ConditionConfig, minWinStreakCount, maxWinStreakCount)

struct WinStreakLostConditionState {
  int lastStreakCount = 0, minWinStreakCount = 0, maxWinStreakCount = 0;
  bool lost = false;
};
VES_FIELDS(WinStreakLostConditionState, lastStreakCount, minWinStreakCount, maxWinStreakCount, lost)

struct WinStreakLostCondition
    : ConditionKind<WinStreakLostConditionConfig, WinStreakLostConditionState, &WinStreakLostConditionState::lost> {
  WinStreakLostConditionState Start(const WinStreakLostConditionConfig& asked) const override {
    // Filled by position, so the order of the state's fields matters. The streak noted here is not
    // brought up to date later.
    return {ProgressData::Get().winStreakCount, asked.minWinStreakCount, asked.maxWinStreakCount};
  }
  bool Follow(WinStreakLostConditionState& state) const override {
    const int last = state.lastStreakCount;
    // Met when the streak is lower than it was at the start and that first streak lies within the
    // bounds. For 3 to 5, a change from 4 to 0 is met, but 6 to 0 is not, and neither is 4 to 5. A
    // climb from 4 to 6 and a drop back to 4 is no loss by this measure.
    return Meet(state, ProgressData::Get().winStreakCount < last && state.minWinStreakCount <= last &&
                           last <= state.maxWinStreakCount);
  }
};

// A new kind goes into both lists, its config here and its rule in CONDITIONS. Without the second,
// making a Condition of that kind throws.
VES_KINDS(ConditionConfig, FailStreakCountConditionConfig, LevelLoseCountInSessionConditionConfig,
          LevelWinCountInSessionConditionConfig, LoseSameLevelConditionConfig, WinStreakConditionConfig,
          WinStreakLostConditionConfig)
CONDITIONS(FailStreakCountCondition, LevelLoseCountInSessionCondition, LevelWinCountInSessionCondition,
           LoseInSameLevelCondition, WinStreakCondition, WinStreakLostCondition)

}  // namespace Game
