/*
 * Holds the quests that advance through what happens during play, such as tovris collected, tools
 * used, minutes played or extra purchases. Start copies the terms from the config into the state,
 * and OnLevel adds what a single level contributed, without asking whether it was won. The quest
 * for reaching a level works differently, as it rereads the player's progress in AfterLevels. The
 * tovri and tool quests also carry several description texts and choose one by the terms in the
 * state.
 */
#include <cmath>

#include "Game-Meta/Quests/QuestKind.h"
#include "app/ProgressData.h"

// Quests that count what happened in levels, won or not.
namespace Game {

struct CollectTovriBeforeTimeQuestConfig : QuestConfig {
  int tovriCount = 0, collectionTimeInSec = 0;

  CollectTovriBeforeTimeQuestConfig() : QuestConfig("collect_tovri_before_time_quest") {}
  static constexpr const char* kColumns[] = {"TovriCount", "TimeInSeconds"};
};
VES_FIELDS_FROM(CollectTovriBeforeTimeQuestConfig, QuestConfig, tovriCount, collectionTimeInSec)

struct CollectTovriBeforeTimeQuestState {
  int targetTovri = 0, currentTovri = 0;
  float displayValue = 0;
  // Whole seconds in the config, but a float here to match the collection times it is compared
  // with.
  float targetCollectionTimeInSec = 0;
};
VES_FIELDS(CollectTovriBeforeTimeQuestState, targetTovri, currentTovri, displayValue, targetCollectionTimeInSec)

struct CollectTovriBeforeTimeQuest : QuestKind<CollectTovriBeforeTimeQuestConfig, CollectTovriBeforeTimeQuestState> {
  CollectTovriBeforeTimeQuestState Start(const CollectTovriBeforeTimeQuestConfig& asked) const override {
    return {.targetTovri = asked.tovriCount,
            .targetCollectionTimeInSec = static_cast<float>(asked.collectionTimeInSec)};
  }
  // Each snake is judged by its own time, and the limit itself is included. With a limit of 30,
  // times of 12, 30 and 31 add 2.
  void OnLevel(CollectTovriBeforeTimeQuestState& state, const QuestLevelData& level) const override {
    for (const CollectSnakeData& snake : level.collectSnakeDatas)
      if (snake.collectionTimeInSec <= state.targetCollectionTimeInSec) Add(state, 1);
  }
  void FillWords(const CollectTovriBeforeTimeQuestState& state, QuestText& words) const override {
    words.Fill("{1}", fmt::format("{:.0f}", state.targetCollectionTimeInSec));
  }
};

struct CollectTovriQuestConfig : QuestConfig {
  int tovriCount = 0;
  std::vector<TovriType> validTovriTypes;                     // empty: all
  // The two flags matter as a pair: only when they differ is one end asked for.
  bool allowEnterFromHead = true, allowEnterFromTail = true;  // both or none: either end counts

  CollectTovriQuestConfig() : QuestConfig("collect_tovri_quest") {}
  static constexpr const char* kColumns[] = {"TovriCount", "ValidTovriTypes", "EnterFromHead", "EnterFromTail"};
};
VES_FIELDS_FROM(CollectTovriQuestConfig, QuestConfig, tovriCount, validTovriTypes, allowEnterFromHead,
                allowEnterFromTail)

struct CollectTovriQuestState {
  int targetTovri = 0, currentTovri = 0;
  float displayValue = 0;
  std::vector<TovriType> validTovriTypes;
  // With both false, a state without terms accepts either end, just as it does with both true.
  bool allowEnterFromHead = false, allowEnterFromTail = false;
};
VES_FIELDS(CollectTovriQuestState, targetTovri, currentTovri, displayValue, validTovriTypes, allowEnterFromHead,
           allowEnterFromTail)

struct CollectTovriQuest : QuestKind<CollectTovriQuestConfig, CollectTovriQuestState> {
  // Six texts for six cases: no, one or two colours asked for, each with either end or with one
  // particular end.
  std::string tovriCollectDesc, tovriCollectWith1TypeDesc, tovriCollectWith2TypeDesc;
  std::string tovriCollectWithSinglePartDesc, tovriCollectWithSinglePartWith1TypeDesc,
      tovriCollectWithSinglePartWith2TypeDesc;

  CollectTovriQuestState Start(const CollectTovriQuestConfig& asked) const override {
    return {.targetTovri = asked.tovriCount,
            .validTovriTypes = asked.validTovriTypes,
            .allowEnterFromHead = asked.allowEnterFromHead,
            .allowEnterFromTail = asked.allowEnterFromTail};
  }
  // A snake has to pass both tests, end and colour, and then adds 1 whatever the result of the
  // level.
  void OnLevel(CollectTovriQuestState& state, const QuestLevelData& level) const override {
    for (const CollectSnakeData& snake : level.collectSnakeDatas)
      if (isAskedEnd(state, snake) && isAskedColour(state, snake.type)) Add(state, 1);
  }
  std::string Words(const CollectTovriQuestState& state) const override {
    // The same rule as in isAskedEnd: equal flags mean that the end does not matter.
    const bool isAnyEnd = state.allowEnterFromHead == state.allowEnterFromTail;
    switch (state.validTovriTypes.size()) {
      case 0:
        return isAnyEnd ? tovriCollectDesc : tovriCollectWithSinglePartDesc;
      case 1:
        return isAnyEnd ? tovriCollectWith1TypeDesc : tovriCollectWithSinglePartWith1TypeDesc;
      case 2:
        return isAnyEnd ? tovriCollectWith2TypeDesc : tovriCollectWithSinglePartWith2TypeDesc;
      default:
        // There is no text for three or more colours, so such a quest counts but has an empty
        // description.
        return {};
    }
  }
  void FillWords(const CollectTovriQuestState& state, QuestText& words) const override {
    constexpr const char* kPlaces[] = {"{type1}", "{type2}"};
    // Stops at two, as there are only two places to fill, and at the number of colours asked for.
    // A colour without a row in the general settings leaves its place as it is.
    for (std::size_t i = 0; i < std::min(state.validTovriTypes.size(), std::size(kPlaces)); ++i)
      if (const auto* row = QuestGeneralSettings::Get().GetTovriDailyQuestData(state.validTovriTypes[i]))
        words.Fill(kPlaces[i], row->displayName, row->color);
    // One flag is enough here, because Words picks a text about a single end only when the two
    // flags differ.
    words.Fill("{head}", state.allowEnterFromHead ? "head" : "tail");
  }

 private:
  static bool isAskedEnd(const CollectTovriQuestState& state, const CollectSnakeData& snake) {
    // Asked for the head only, the flags are true and false. A snake that enters by the head has
    // the same pair and counts, while one that enters by the tail has false and true and matches
    // neither. If both ends are asked for, or none, one of the two comparisons holds for either
    // snake.
    return state.allowEnterFromHead == snake.enterFromHead || state.allowEnterFromTail == snake.enterFromTail;
  }
  // An empty list accepts every colour without a lookup. Otherwise the colour must be in the list
  // and also have a row in the general settings, which is where FillWords takes its name from.
  static bool isAskedColour(const CollectTovriQuestState& state, TovriType colour) {
    const auto& asked = state.validTovriTypes;
    return asked.empty() || (std::ranges::find(asked, colour) != asked.end() &&
                             QuestGeneralSettings::Get().GetTovriDailyQuestData(colour));
  }
};
VES_FIELDS_FROM(CollectTovriQuest, QuestScriptable, tovriCollectDesc, tovriCollectWith1TypeDesc,
                tovriCollectWith2TypeDesc, tovriCollectWithSinglePartDesc, tovriCollectWithSinglePartWith1TypeDesc,
                tovriCollectWithSinglePartWith2TypeDesc)

struct PlaytimeQuestConfig : QuestConfig {
  int targetPlaytimeMinutes = 0;

  PlaytimeQuestConfig() : QuestConfig("playtime_quest") {}
  static constexpr const char* kColumns[] = {"PlayTimeInMinutes"};
};
VES_FIELDS_FROM(PlaytimeQuestConfig, QuestConfig, targetPlaytimeMinutes)

struct PlaytimeQuestState {
  // Floats, though the config asks for whole minutes, because levels rarely last a full number of
  // them.
  float targetPlaytimeInMin = 0, currentPlaytimeInMin = 0;
  float displayValue = 0;
};
VES_FIELDS(PlaytimeQuestState, targetPlaytimeInMin, currentPlaytimeInMin, displayValue)

struct PlaytimeQuest : QuestKind<PlaytimeQuestConfig, PlaytimeQuestState> {
  PlaytimeQuestState Start(const PlaytimeQuestConfig& asked) const override {
    return {.targetPlaytimeInMin = static_cast<float>(asked.targetPlaytimeMinutes)};
  }
  void OnLevel(PlaytimeQuestState& state, const QuestLevelData& level) const override {
    // The summary has seconds and the state counts minutes, so a level of 120 seconds adds 2.
    Add(state, level.passedLevelTimeInSec / 60);
  }
  bool IsDone(const PlaytimeQuestState& state) const override {  // a sum of fractions may miss it by a hair
    // The margin is one millionth of the target: for 10 minutes, about 9.99999 is enough.
    return state.currentPlaytimeInMin >= state.targetPlaytimeInMin * (1 - 1e-6f);
  }
  std::string ProgressText(const PlaytimeQuestState& state) const override {
    // Rounds to the nearest minute, so 2.4 is shown as "2 min" and 2.5 as "3 min".
    return fmt::format("{} min", std::lround(state.currentPlaytimeInMin));
  }
};

struct PurchasePlayOnQuestConfig : QuestConfig {
  int purchaseCount = 0;

  PurchasePlayOnQuestConfig() : QuestConfig("purchase_playon_quest") {}
  static constexpr const char* kColumns[] = {"PurchaseCount"};
};
VES_FIELDS_FROM(PurchasePlayOnQuestConfig, QuestConfig, purchaseCount)

struct PurchasePlayOnQuestState {
  int targetPurchase = 0, currentPurchase = 0;
  float displayValue = 0;
};
VES_FIELDS(PurchasePlayOnQuestState, targetPurchase, currentPurchase, displayValue)

struct PurchasePlayOnQuest : QuestKind<PurchasePlayOnQuestConfig, PurchasePlayOnQuestState> {
  PurchasePlayOnQuestState Start(const PurchasePlayOnQuestConfig& asked) const override {
    return {.targetPurchase = asked.purchaseCount};
  }
  void OnLevel(PurchasePlayOnQuestState& state, const QuestLevelData& level) const override {
    // Adds the number of purchases in the level, so several in one level all count and a level
    // without any adds 0.
    Add(state, level.playOnPurchaseCount);
  }
};

struct ReachToLevelQuestConfig : QuestConfig {
  int passingLevelCount = 0;

  ReachToLevelQuestConfig() : QuestConfig("reach_level_quest") {}
  static constexpr const char* kColumns[] = {"PassingLevelCount"};
};
VES_FIELDS_FROM(ReachToLevelQuestConfig, QuestConfig, passingLevelCount)

struct ReachToLevelQuestState {
  // Both are level numbers and not amounts gained. The target is fixed at the start and only
  // currentLevel moves.
  int currentLevel = 0, targetLevel = 0;
};
VES_FIELDS(ReachToLevelQuestState, currentLevel, targetLevel)

struct ReachToLevelQuest : QuestKind<ReachToLevelQuestConfig, ReachToLevelQuestState> {
  ReachToLevelQuestState Start(const ReachToLevelQuestConfig& asked) const override {
    // Read once and used for both fields, so they begin exactly passingLevelCount apart. At level
    // 12 with 5 asked, the target is 17.
    const int level = LastUnlockedLevel();
    return {.currentLevel = level, .targetLevel = level + asked.passingLevelCount};
  }
  // Replaces the level instead of adding to it, so repeated calls do no harm and the single
  // summaries are not needed.
  void AfterLevels(ReachToLevelQuestState& state) const override { state.currentLevel = LastUnlockedLevel(); }
};

struct UseToolQuestConfig : QuestConfig {
  int targetToolUseCount = 0;
  ToolType toolType = ToolType::None;  // None: all count

  UseToolQuestConfig() : QuestConfig("use_tool_quest") {}
  static constexpr const char* kColumns[] = {"ToolCount", "ToolType"};
};
VES_FIELDS_FROM(UseToolQuestConfig, QuestConfig, targetToolUseCount, toolType)

struct UseToolQuestState {
  int targetToolUse = 0, currentToolUse = 0;
  float displayValue = 0;
  // Set from toolType at the start, so that OnLevel and Words need not know that None stands for
  // all tools.
  bool filterByToolType = false;
  ToolType toolType{};
};
VES_FIELDS(UseToolQuestState, targetToolUse, currentToolUse, displayValue, filterByToolType, toolType)

struct UseToolQuest : QuestKind<UseToolQuestConfig, UseToolQuestState> {
  // Used when one tool type is asked for. Otherwise the description of the base is taken.
  std::string descriptionWithToolType;

  UseToolQuestState Start(const UseToolQuestConfig& asked) const override {
    return {.targetToolUse = asked.targetToolUseCount,
            .filterByToolType = asked.toolType != ToolType::None,
            .toolType = asked.toolType};
  }
  void OnLevel(UseToolQuestState& state, const QuestLevelData& level) const override {
    // With a filter only the asked tool counts: three tools used, one of them of the asked type,
    // add 1 instead of 3.
    Add(state, state.filterByToolType ? level.TotalUsedSpecificTool(state.toolType) : level.TotalUsedTool());
  }
  std::string Words(const UseToolQuestState& state) const override {
    QuestText words(state.filterByToolType ? descriptionWithToolType : description, true);
    // Makes the text singular when a single use is asked for.
    if (state.targetToolUse == 1) words.Replace("tools", "tool");
    return words.Text();
  }
  void FillWords(const UseToolQuestState& state, QuestText& words) const override {
    // Without a row for the tool type the place stays unfilled.
    if (const auto* row = QuestGeneralSettings::Get().GetToolDailyQuestData(state.toolType))
      words.Fill("{type}", row->displayText);
  }
};
VES_FIELDS_FROM(UseToolQuest, QuestScriptable, descriptionWithToolType)

VES_KINDS(QuestConfig, CollectTovriBeforeTimeQuestConfig, CollectTovriQuestConfig, PlaytimeQuestConfig,
          PurchasePlayOnQuestConfig, ReachToLevelQuestConfig, UseToolQuestConfig)
VES_KINDS(QuestScriptable, CollectTovriBeforeTimeQuest, CollectTovriQuest, PlaytimeQuest, PurchasePlayOnQuest,
          ReachToLevelQuest, UseToolQuest)

}  // namespace Game
