/*
 * Lets a developer reset and complete daily, weekly and expedition quests. Both tabs hand their
 * lists of active quests to forceComplete, which draws the buttons and forces the pressed ones
 * through the code of the quest's kind. The tabs supply the config lookup, say whether locked
 * quests count, and save when a press is reported.
 */
#include "Game-Meta/DailyQuests/QuestData.h"
#include "Game-Meta/MissionExpedition/ExpeditionData.h"
#include "devtools/Cheats/CheatTab.h"

namespace Game {

namespace {

// A button for each that is under way. True when one was pressed; its owner completes it when it looks next.
template <class Find>
bool forceComplete(std::vector<ActiveQuest>& quests, WhileLocked whileLocked, const Find& findConfig) {
  bool pressed = false;
  for (ActiveQuest& quest : quests) {
    const QuestConfig* config = findConfig(quest.questOrderID);
    // Progressing quests qualify in either mode, locked ones only with Counts. So expedition
    // quests can be completed before they unlock, while daily and weekly ones have to wait.
    const bool isOpen = quest.runState == QuestRunState::Progressing ||
                        (quest.runState == QuestRunState::Locked && whileLocked == WhileLocked::Counts);
    // The order of the tests matters: the config may be null and must be checked before its
    // questID is read, and the button is drawn only for quests that passed both tests.
    if (!isOpen || !config || !Gui::Button("Force Complete " + config->questID)) continue;
    KindOf(*config).ForceComplete(quest.questState);
    // The loop goes on after a press, so the buttons further down don't vanish for a frame.
    pressed = true;
  }
  return pressed;
}

class QuestCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    const QuestSettings& settings = QuestSettings::Get();
    if (!CheatsAreOpen(settings.enabled, "Quest is Disabled")) return;
    if (Gui::Button("Reset All Data")) {
      QuestData::Get() = {};
      QuestData::Save();
    }
    if (Gui::Button("Reset Quest")) {
      QuestData::Get().ResetSets();
      QuestData::Save();
    }
    // The index counts from zero, so index 0 is shown as Week1.
    Gui::Label(fmt::format("Current Week: Week{0}", settings.GetActiveIndex(QuestCategory::Weekly) + 1));
    // Unwraps the quest config from the entry found for the order ID. The pointer is borrowed from
    // the settings, and null stands for an unknown ID.
    const auto find = [&](std::string_view orderID) {
      const auto* config = settings.GetQuestConfigByOrderID(orderID);
      return config ? config->questConfig.get() : nullptr;
    };
    for (const QuestCategory category : {QuestCategory::Daily, QuestCategory::Weekly}) {
      Gui::Label(fmt::format("{} Active Quests:", NameOf(category)));
      if (forceComplete(QuestData::Get().GetQuestSet(category).activeQuests, WhileLocked::Waits, find))
        QuestData::Save();
    }
  }
};

class MissionExpeditionCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    const MissionExpeditionSettings& settings = MissionExpeditionSettings::Get();
    if (!CheatsAreOpen(settings.enabled, "MissionExpeditionSettings is Disabled")) return;
    reset("Reset All Data", {});
    reset("Reset All Data Tutorial Watched", {.tutorialShown = true});
    MissionExpeditionData& data = MissionExpeditionData::Get();
    MissionExpeditionSetData& set = data.currentExpeditionSetData;
    if (Gui::Button("Reset Quest")) {
      // Empties only the current set; tutorialShown lies outside it and survives, so the check
      // below still passes.
      set = {};
      MissionExpeditionData::Save();
    }
    if (!CheatsAreOpen(data.tutorialShown, "Watch tutorial first")) return;
    Gui::Label(fmt::format("Current Set: Set {0} : {1}", set.currentSetIndex + 1, NameOf(set.periodType)));
    // The view lasts to the end of the scope and therefore takes in all stages drawn by the loop.
    const Gui::ScrollView view(scrollPos, {0, 300});
    // Raised before it is printed: with a currentStageIndex of 2, the first label reads Stage 3.
    int stageNo = set.currentStageIndex;
    for (StageActiveQuestsInfo& stage : set.StagesAhead()) {
      Gui::Space(10);
      Gui::Label(fmt::format("Stage {0}", ++stageNo));
      Gui::Space(2);
      const auto find = [&](std::string_view orderID) { return settings.GetQuestConfigByOrderID(orderID); };
      if (forceComplete(stage.activeQuestList, WhileLocked::Counts, find)) MissionExpeditionData::Save();
    }
  }

 private:
  // Replaces the stored data and then starts a session on it. ResetToNewSession is called on the
  // stored object, so it has to follow the assignment, and the save has to come last.
  static void reset(std::string_view button, const MissionExpeditionData& fresh) {
    if (!Gui::Button(button)) return;
    MissionExpeditionData::Get() = fresh;
    MissionExpeditionData::Get().ResetToNewSession();
    MissionExpeditionData::Save();
  }

  Vec2 scrollPos{0};
};

}  // namespace

DEVELOPMENT_TAB(QuestCheatTab)
DEVELOPMENT_TAB(MissionExpeditionCheatTab)

}  // namespace Game
