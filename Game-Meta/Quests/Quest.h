#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Game-Meta/Quests/Rule.h"
#include "Game/Scripts/Tool/ToolTypes.h"
#include "core/Draw.h"
#include "services/Clock.h"

// Something to do: quests of the day and the week, the expedition and the grand deal hold lists of these. What a kind
// of quest needs stands in QuestKind.h.
namespace Game {

// What a quest asks for, a row of its owner's settings:  {"type": "WinLevelQuestConfig", "orderID": "sun-2", ...}
struct QuestConfig : RuleConfig {
  std::string questID;  // names its kind; set by the kind's own struct
  std::string orderID;  // its name within those settings

  QuestConfig() = default;
  explicit QuestConfig(const char* kind) : questID(kind) {}
};
VES_FIELDS(QuestConfig, questID, orderID)

enum class QuestRunState { Locked, Progressing, Completed };
VES_ENUM(QuestRunState, Locked, Progressing, Completed)

enum class WhileLocked { Waits, Counts };

// A quest that the player has, as its owner's record holds it.
struct ActiveQuest {
  std::string questOrderID;
  QuestRunState runState = QuestRunState::Locked;
  RuleState questState;
  bool claimed = false;
  std::string questHash;  // of the configuration from which it was started

  ActiveQuest() = default;
  ActiveQuest(const QuestConfig&, QuestRunState);

  // Counts until it is completed: true when it has just been. See Rule::Update for `played`.
  bool Update(const QuestConfig&, const LevelHistory* played, WhileLocked = WhileLocked::Waits);

  // Who holds on to a quest (a card, an ad) keeps this: its list may change, and other quests take its place.
  int Identity();

 private:
  int identity = 0;
};
VES_FIELDS(ActiveQuest, questOrderID, runState, questState, claimed, questHash)

const class QuestScriptable* FindKind(const QuestConfig&);  // nullptr when there is none
const class QuestScriptable& KindOf(const QuestConfig&);    // throws then

// Which of the sets that follow each other week by week is on. The week begins at midnight of `startDay`.
int GetActiveIndexWeeklyQuest(Vesko::DayOfWeek startDay, int totalWeek);

// The words of a card. Values are coloured until the quest is done.
class QuestText {
 public:
  QuestText(std::string text, bool isCompleted) : text(std::move(text)), isCompleted(isCompleted) {}
  void Fill(std::string_view key, std::string_view value, std::optional<Vesko::Color> = {});  // none: the usual one
  void FillDifficulty(LevelDifficulty);
  void Replace(std::string_view key, std::string_view value) { Vesko::ReplaceAll(text, key, value); }
  bool Has(std::string_view key) const { return text.find(key) != text.npos; }
  const std::string& Text() const { return text; }

 private:
  std::string text;
  bool isCompleted;
};

// A kind of quest: its rule, and how it speaks. Texts that a kind does not use stay empty.
class QuestScriptable : public Rule {
 public:
  std::string id, questIcon;
  std::string description, descWithoutDifficulty, descWitDifficulty;

  virtual bool IsPossible() const { return true; }  // now; what is not is asked of nobody
  virtual bool HasBar() const = 0;
  virtual float UpdateBar(RuleState&, float seconds) const = 0;  // moves it on; returns how full it shows, 0..1
  virtual std::string GetProgressText(RuleState&) const = 0;     // empty without a bar
  virtual std::string GetQuestDescription(RuleState&, bool isCompleted) const = 0;
  virtual std::string GetQuestHash(const QuestConfig&) const = 0;  // changes with each value that the kind reads there
  virtual std::shared_ptr<QuestConfig> CreateConfigFromSheet(const Vesko::SheetSettings::SheetReader&,
                                                             int row) const = 0;
};
VES_FIELDS(QuestScriptable, id, questIcon, description, descWithoutDifficulty, descWitDifficulty)

// Quests whose configuration has changed begin anew. `find(quest)` gives what it is to be now, or nullptr: it stays as
// it is then, for its owner to deal with.
template <class Find>
void RenewChangedQuests(std::vector<ActiveQuest>& quests, QuestRunState fresh, const Find& find) {
  for (ActiveQuest& quest : quests)
    if (const QuestConfig* config = find(std::as_const(quest));
        config && (config->orderID != quest.questOrderID || KindOf(*config).GetQuestHash(*config) != quest.questHash))
      quest = ActiveQuest(*config, fresh);
}

struct LevelQuestSettings {
  LevelDifficulty difficulty{};
  Vesko::Color descriptionColor;
  std::string displayText;
};
VES_FIELDS(LevelQuestSettings, difficulty, descriptionColor, displayText)

struct TovriCollectQuestSettings {
  TovriType tovriType{};
  std::string type;  // the snake's template
  std::string displayName;
  Vesko::Color color;
};
VES_FIELDS(TovriCollectQuestSettings, tovriType, type, displayName, color)

struct ToolQuestSettings {
  ToolType toolType{};
  std::string displayText;
};
VES_FIELDS(ToolQuestSettings, toolType, displayText)

struct QuestScriptableTable {
  std::vector<std::shared_ptr<QuestScriptable>> questScriptables;
  const QuestScriptable* GetQuestScriptable(std::string_view questId) const;  // nullptr when there is none
};
VES_FIELDS(QuestScriptableTable, questScriptables)

struct QuestGeneralSettings {
  Vesko::Color questHighlightTextColor;
  std::vector<LevelQuestSettings> levelDailyQuestData;
  std::vector<TovriCollectQuestSettings> tovriDailyQuestData;
  std::vector<ToolQuestSettings> toolDailyQuestData;
  QuestScriptableTable questScriptableTable;

  // nullptr when there is none.
  const LevelQuestSettings* GetLevelData(LevelDifficulty) const;
  const TovriCollectQuestSettings* GetTovriDailyQuestData(TovriType) const;
  const ToolQuestSettings* GetToolDailyQuestData(ToolType) const;

  static const QuestGeneralSettings& Get();
};
VES_FIELDS(QuestGeneralSettings, questHighlightTextColor, levelDailyQuestData, tovriDailyQuestData, toolDailyQuestData,
           questScriptableTable)

}  // namespace Game
