#pragma once
#include "Game-Meta/Quests/Quest.h"

// A kind of quest is its configuration, its state and a rule of a few lines, all in one .cpp:
//
//   struct WinLevelQuestConfig : QuestConfig {
//     int winLevelCount = 0;
//     LevelDifficulty levelDifficulty = LevelDifficulty::None;
//     WinLevelQuestConfig() : QuestConfig("win_level_quest") {}
//     static constexpr const char* kColumns[] = {"WinLevelCount", "LevelDifficulty"};  // in designers' tables
//   };
//   VES_FIELDS_FROM(WinLevelQuestConfig, QuestConfig, winLevelCount, levelDifficulty)
//
//   struct WinLevelQuestState {
//     int targetWonLevelCount = 0, currentWonLevelCount = 0;
//     LevelDifficulty levelDifficulty{};
//     float displayValue = 0;
//   };
//   VES_FIELDS(WinLevelQuestState, targetWonLevelCount, currentWonLevelCount, levelDifficulty, displayValue)
//
//   struct WinLevelQuest : QuestKind<WinLevelQuestConfig, WinLevelQuestState> { ... Start and OnLevel ... };
//
//   VES_KINDS(QuestConfig, WinLevelQuestConfig)
//   VES_KINDS(QuestScriptable, WinLevelQuest)
//
// From the names of the state's fields comes all else: what begins with "target" and "current" is what its bar, its
// texts and its end compare; a state with a `displayValue` has a bar; one with a `levelDifficulty` asks for levels of
// that difficulty and speaks of it. The kind's icon and texts stand in QuestGeneralSettings.json.
namespace Game {

// The number of a state whose name begins with a word. Throws when it has none.
double NumberOf(const Vesko::Type& state, const void* value, std::string_view beginning);
void SetNumberOf(const Vesko::Type& state, void* value, std::string_view beginning, double number);

inline bool Passes(LevelDifficulty asked, const QuestLevelData& level) {
  return asked == LevelDifficulty::None || asked == level.levelDifficulty;
}

template <class Config, class State>
class QuestKind : public RuleKind<QuestScriptable, Config, State> {
 public:
  // Most kinds leave these as they are.
  bool IsDone(const State& state) const override { return Current(state) >= Target(state); }
  void Complete(State& state) const override { SetCurrent(state, Target(state)); }
  virtual std::string ProgressText(const State& state) const { return fmt::format("{:.0f}", Current(state)); }
  virtual std::string Words(const State& state) const {
    if constexpr (kHasDifficulty)
      return state.levelDifficulty == LevelDifficulty::None ? this->descWithoutDifficulty : this->descWitDifficulty;
    return this->description;
  }
  virtual void FillWords(const State&, QuestText&) const {}  // all but "{0}", the target, and "{difficulty}"

  bool HasBar() const final { return kHasBar; }
  float UpdateBar(RuleState& text, float seconds) const final {
    if constexpr (kHasBar) {
      State* const state = text.Read<State>();
      if (!state) return 0;
      const float fill = fillOf(*state);
      if (state->displayValue != fill) {
        state->displayValue = Vesko::MoveTowards(state->displayValue, fill, kBarsPerSecond * seconds);
        text.Keep();
      }
      return state->displayValue;
    }
    return 0;
  }
  std::string GetProgressText(RuleState& text) const final {
    const State* const state = text.Read<State>();
    return state && kHasBar ? ProgressText(*state) : std::string();
  }
  std::string GetQuestDescription(RuleState& text, bool isCompleted) const final {
    const State* const state = text.Read<State>();
    if (!state) return {};
    QuestText words(Words(*state), isCompleted);
    if (words.Has("{0}")) words.Fill("{0}", fmt::format("{:.0f}", Target(*state)));
    FillWords(*state, words);
    if constexpr (kHasDifficulty) words.FillDifficulty(state->levelDifficulty);
    return words.Text();
  }
  std::string GetQuestHash(const QuestConfig& config) const final {
    return config.questID +
           HashOfOwnFields(Vesko::TypeOf<Config>(), Vesko::TypeOf<QuestConfig>(), &dynamic_cast<const Config&>(config));
  }
  std::shared_ptr<QuestConfig> CreateConfigFromSheet(const Vesko::SheetSettings::SheetReader& sheet,
                                                     int row) const final {
    auto config = std::make_shared<Config>();
    if constexpr (requires { Config::kColumns; })
      ReadOwnFields(Vesko::TypeOf<Config>(), Vesko::TypeOf<QuestConfig>(), config.get(), Config::kColumns, sheet, row);
    return config;
  }

 protected:
  static double Current(const State& state) { return NumberOf(Vesko::TypeOf<State>(), &state, "current"); }
  static double Target(const State& state) { return NumberOf(Vesko::TypeOf<State>(), &state, "target"); }
  static void SetCurrent(State& state, double number) {
    SetNumberOf(Vesko::TypeOf<State>(), &state, "current", number);
  }
  // For kinds that never count beyond their target.
  static void Add(State& state, double amount) { SetCurrent(state, std::min(Current(state) + amount, Target(state))); }

 private:
  static constexpr float kBarsPerSecond = 2;
  static constexpr bool kHasBar = requires(State state) { state.displayValue; };
  static constexpr bool kHasDifficulty = requires(State state) { state.levelDifficulty; };

  float fillOf(const State& state) const {  // a quest that is done is full, also when a later loss took the count back
    if (IsDone(state) || Target(state) <= 0) return 1;
    return Vesko::Clamp01(static_cast<float>(Current(state) / Target(state)));
  }
};

// Counts what a live value rises by. When the value falls, say because it was spent, nothing is lost. The state's
// "initial" number is the value when it was last looked at.
template <class Config, class State>
class RisingValueQuest : public QuestKind<Config, State> {
 public:
  virtual int Value() const = 0;

  bool Follow(State& state) const final {
    const int value = Value(), before = static_cast<int>(NumberOf(Vesko::TypeOf<State>(), &state, "initial"));
    if (value == before) return false;
    if (value > before) this->Add(state, value - before);
    SetNumberOf(Vesko::TypeOf<State>(), &state, "initial", value);
    return true;
  }
};

}  // namespace Game
