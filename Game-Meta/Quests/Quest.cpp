/*
 * Carries quests from their start to completion without knowing what each kind counts: the questID
 * of a configuration picks a kind from the general settings, and that kind works on the quest's
 * state. An ActiveQuest is begun by its constructor and moved on by Update until it is completed.
 * The number helpers reach into a state by the beginning of a field's name, and QuestText puts
 * such values into the words of a card.
 */
#include "Game-Meta/Quests/Quest.h"

#include <algorithm>

#include "Game-Meta/Quests/QuestCount.h"
#include "Game-Meta/Quests/QuestKind.h"
#include "engine/ProcessState.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

ProcessState<int> lastIdentity;

// The first matching row wins. The pointer leads into the rows themselves, so it holds only until
// their container changes.
template <class Rows, class Key, class Member>
auto findRow(const Rows& rows, Key key, Member member) -> decltype(rows.data()) {
  const auto found = std::ranges::find(rows, key, member);
  return found == rows.end() ? nullptr : &*found;
}

// Takes the first field that fits, in the order of Fields(): "target" finds targetWonLevelCount,
// and a later field with the same beginning is not reached.
const Field& numberField(const Type& state, std::string_view beginning) {
  for (const Field& field : state.Fields())
    if (std::string_view(field.name).starts_with(beginning)) return field;
  throw std::logic_error(fmt::format("{} has no number that begins with '{}'", state.name, beginning));
}

}  // namespace

// A local static exists from the first call on. QUEST_COUNT needs that, for it enters readers
// while globals are being initialised, in no fixed order between .cpp files.
std::array<QuestCountReader, 5>& QuestCountReaders() {
  static std::array<QuestCountReader, 5> readers{};
  return readers;
}

const QuestScriptable* FindKind(const QuestConfig& config) {
  const QuestScriptable* kind = QuestGeneralSettings::Get().questScriptableTable.GetQuestScriptable(config.questID);
  // A matching id is not enough: a kind that does not take this configuration counts as none.
  return kind && kind->Takes(config) ? kind : nullptr;
}

const QuestScriptable& KindOf(const QuestConfig& config) {
  if (const QuestScriptable* kind = FindKind(config)) return *kind;
  throw std::out_of_range(fmt::format("The quest '{}' is of no known kind: '{}'", config.orderID, config.questID));
}

ActiveQuest::ActiveQuest(const QuestConfig& config, QuestRunState runState)
    : questOrderID(config.orderID), runState(runState), questHash(KindOf(config).GetQuestHash(config)) {
  KindOf(config).Begin(questState, config);
}

bool ActiveQuest::Update(const QuestConfig& config, const LevelHistory* played, WhileLocked whileLocked) {
  const QuestScriptable& kind = KindOf(config);
  // A state that its kind cannot read is begun anew. For a completed quest it is then brought to
  // its end, so that it agrees with runState.
  if (!kind.CanRead(questState)) {
    kind.Begin(questState, config);
    if (runState == QuestRunState::Completed) kind.ForceComplete(questState);
  }
  if (runState == QuestRunState::Completed) return false;
  // With WhileLocked::Counts a locked quest goes on from here and can pass straight from Locked to
  // Completed.
  if (runState == QuestRunState::Locked && whileLocked == WhileLocked::Waits) return false;
  kind.Update(questState, played);
  if (!kind.IsDone(questState)) return false;
  runState = QuestRunState::Completed;
  return true;
}

int ActiveQuest::Identity() {
  // 0 means that no number was given yet. A quest replaced by a new ActiveQuest is back at 0 and
  // gets another number, by which a holder can tell them apart.
  if (identity == 0) identity = ++*lastIdentity;
  return identity;
}

int GetActiveIndexWeeklyQuest(DayOfWeek startDay, int totalWeek) {
  // Weeks are counted from the first such day of year 1, which began with a Monday.
  const int daysBefore = (static_cast<int>(startDay) + 6) % 7;
  const int week = (TimeProvider::Now() - DateTime().AddDays(daysBefore)).Days() / 7;
  // With 4 sets, week 10 gives index 2. Without a total the running week number itself is
  // returned, which also avoids dividing by 0.
  return totalWeek > 0 ? week % totalWeek : week;
}

void QuestText::Fill(std::string_view key, std::string_view value, std::optional<Color> color) {
  if (isCompleted) return Replace(key, value);
  const Color shown = color.value_or(QuestGeneralSettings::Get().questHighlightTextColor);
  // Clamping keeps each part within two hex digits: 0.2 becomes 51, written 33, and all from 1 up
  // becomes FF.
  const auto part = [](float one) { return RoundToInt(Clamp01(one) * 255); };
  Replace(key,
          fmt::format("<color=#{:02X}{:02X}{:02X}>{}</color>", part(shown.r), part(shown.g), part(shown.b), value));
}

void QuestText::FillDifficulty(LevelDifficulty difficulty) {
  if (const LevelQuestSettings* row = QuestGeneralSettings::Get().GetLevelData(difficulty))
    Fill("{difficulty}", row->displayText, row->descriptionColor);
}

double NumberOf(const Type& state, const void* value, std::string_view beginning) {
  const Field& field = numberField(state, beginning);
  const void* const at = static_cast<const char*>(value) + field.offset;
  // What is not a float is read as an int, so fields found by such a name must be one of the two.
  return field.type == &TypeOf<float>() ? double(*static_cast<const float*>(at)) : *static_cast<const int*>(at);
}

void SetNumberOf(const Type& state, void* value, std::string_view beginning, double number) {
  const Field& field = numberField(state, beginning);
  void* const at = static_cast<char*>(value) + field.offset;
  if (field.type == &TypeOf<float>())
    *static_cast<float*>(at) = static_cast<float>(number);
  else
    *static_cast<int*>(at) = static_cast<int>(number);
}

const QuestScriptable* QuestScriptableTable::GetQuestScriptable(std::string_view questId) const {
  const auto* found =
      findRow(questScriptables, questId, [](const auto& kind) -> const std::string& { return kind->id; });
  return found ? found->get() : nullptr;
}

const LevelQuestSettings* QuestGeneralSettings::GetLevelData(LevelDifficulty difficulty) const {
  return findRow(levelDailyQuestData, difficulty, &LevelQuestSettings::difficulty);
}

const TovriCollectQuestSettings* QuestGeneralSettings::GetTovriDailyQuestData(TovriType type) const {
  return findRow(tovriDailyQuestData, type, &TovriCollectQuestSettings::tovriType);
}

const ToolQuestSettings* QuestGeneralSettings::GetToolDailyQuestData(ToolType type) const {
  return findRow(toolDailyQuestData, type, &ToolQuestSettings::toolType);
}

const QuestGeneralSettings& QuestGeneralSettings::Get() {
  return GlobalSettings<QuestGeneralSettings>::Instance();
}

}  // namespace Game
