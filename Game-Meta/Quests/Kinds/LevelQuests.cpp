#include "Game-Meta/Quests/QuestKind.h"

// Quests that count the levels that were played.
namespace Game {

struct WinLevelQuestConfig : QuestConfig {
  int winLevelCount = 0;
  LevelDifficulty levelDifficulty = LevelDifficulty::None;

  WinLevelQuestConfig() : QuestConfig("win_level_quest") {}
  static constexpr const char* kColumns[] = {"WinLevelCount", "LevelDifficulty"};
};
VES_FIELDS_FROM(WinLevelQuestConfig, QuestConfig, winLevelCount, levelDifficulty)

struct WinLevelQuestState {
  int targetWonLevelCount = 0, currentWonLevelCount = 0;
  LevelDifficulty levelDifficulty{};
  float displayValue = 0;
};
VES_FIELDS(WinLevelQuestState, targetWonLevelCount, currentWonLevelCount, levelDifficulty, displayValue)

struct WinLevelQuest : QuestKind<WinLevelQuestConfig, WinLevelQuestState> {
  WinLevelQuestState Start(const WinLevelQuestConfig& asked) const override {
    return {.targetWonLevelCount = asked.winLevelCount, .levelDifficulty = asked.levelDifficulty};
  }
  void OnLevel(WinLevelQuestState& state, const QuestLevelData& level) const override {
    if (level.levelWon && Passes(state.levelDifficulty, level)) ++state.currentWonLevelCount;
  }
  std::string Words(const WinLevelQuestState& state) const override {
    QuestText words(QuestKind::Words(state), true);
    if (state.targetWonLevelCount == 1) words.Replace("levels", "level");
    return words.Text();
  }
};

VES_KINDS(QuestConfig, WinLevelQuestConfig)
VES_KINDS(QuestScriptable, WinLevelQuest)

}  // namespace Game
