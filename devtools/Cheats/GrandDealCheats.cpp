/*
 * Draws the cheat pages of the Grand Deal and of the session event, both working directly on the
 * player's data. The Grand Deal page offers resets and passes at any time, but quests, the product
 * group and the purchase average only during an active session. The session event page shows just
 * the controls that fit the event's current state. A new try for a prize is not drawn here but
 * passed as a request to the main menu's system.
 */
#include <algorithm>
#include <numeric>

#include "Game-Meta/GrandDeal/GrandDealData.h"
#include "Game-Meta/Quests/LevelHistory.h"
#include "Game-Meta/SessionEvent/SessionEventSystem.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/ShopSettings.h"
#include "app/menu/MainMenuController.h"
#include "devtools/Cheats/CheatTab.h"
#include "services/Settings.h"

namespace Game {

namespace {

// What the three dearest purchases were worth on the average.
float averagePurchase() {
  std::vector<float> worths;
  for (const PurchaseHistoryEntry& one : PurchaseData::Get().history) {
    const ShopSettingsEntry* product = GlobalSettings<ShopSettings>::Instance().GetSettings(one.productId);
    // A product that the settings do not know counts as 0 and still takes part in the average.
    worths.push_back(product ? product->worth : 0);
  }
  std::ranges::sort(worths, std::greater());
  // Sorted from dear to cheap, at most three are kept: 5, 1, 10 and 2 become 10, 5 and 2, whose
  // average is about 5.67. With two purchases the sum is divided by 2, and with none the result is
  // 0, which avoids a division by zero.
  worths.resize(std::min<std::size_t>(worths.size(), 3));
  return worths.empty() ? 0 : std::accumulate(worths.begin(), worths.end(), 0.0f) / static_cast<float>(worths.size());
}

class GrandDealCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    if (!CheatsAreOpen(GrandDealRemoteSettings::Get().enabled, "GrandDealRemoteSettings is Disabled")) return;
    GrandDealData& deal = GrandDealData::Get();
    if (Gui::Button("Reset Data")) save(deal = {});
    if (Gui::Button("Reset Data Tutorial Watched")) {
      // A session needs its start and end, so without a window the old data stays.
      if (const auto window = GrandDealData::GetStartAndEndDate()) deal.StartNewSession(*window);
      save(deal);
    }
    Gui::Space(10);
    if (Gui::Button("Reset Purchase History")) {
      PurchaseData::Get().history.clear();
      PurchaseData::Save();
    }
    Gui::Space(10);
    if (Gui::Button("Buy Pass")) {
      // Buying only raises this count; the session's pass is switched on separately, by Activate
      // Pass.
      ++deal.unactivatedBoughtPassCount;
      save(deal);
    }
    Gui::Label(fmt::format("Unactivated pass count : {0}", deal.unactivatedBoughtPassCount));
    if (deal.inActiveSession) drawSession(deal);
  }

 private:
  // The parameter is not read. It allows a change and its saving in one expression: in save(deal =
  // {}) the assignment is done before the body runs.
  static void save(const GrandDealData&) { GrandDealData::Save(); }

  static void drawSession(GrandDealData& deal) {
    GrandDealSessionData& session = deal.currentSessionData;
    // The button is drawn only while the pass is not active, since the left side is tested first.
    if (!session.grandDealPassActivated && Gui::Button("Activate Pass")) {
      session.grandDealPassActivated = true;
      save(deal);
    }
    Gui::Space(10);
    // Read once before the loop, so that one press reaches each unfinished quest for won levels.
    const bool winsLevel = Gui::Button("Increase Win Level Count");
    if (winsLevel) save(deal);
    for (ActiveQuest& quest : session.activeQuests) {
      const QuestConfig* config = findConfig(quest);
      // Must come before the lines below, which dereference config. A quest whose settings are
      // gone is skipped, as is a completed one.
      if (quest.runState == QuestRunState::Completed || !config) continue;
      if (winsLevel && config->questID == "win_level_quest") winLevel(quest, *config);
      if (!Gui::Button("Force Complete " + config->questID)) continue;
      KindOf(*config).ForceComplete(quest.questState);
      save(deal);
    }
    drawGroup(session);
    Gui::Space(10);
    Gui::Label(fmt::format("Highest 3 Average Purchase : {0}", averagePurchase()));
  }

  // An active quest knows its settings only by their order number. The pointer is borrowed from
  // the remote settings and null if no entry matches.
  static const QuestConfig* findConfig(const ActiveQuest& quest) {
    for (const GrandDealQuestConfig& one : GrandDealRemoteSettings::Get().questConfigArray)
      if (one.questConfig->orderID == quest.questOrderID) return one.questConfig.get();
    return nullptr;
  }

  // Only its count: that it is done the menu notices by itself.
  static void winLevel(ActiveQuest& quest, const QuestConfig& config) {
    // Update reads a history of levels, so it is given one with a single level, started and won.
    // That history lives only for this call and does not enter the player's own.
    QuestLevelData level;
    level.levelStarted = level.levelWon = true;
    const LevelHistory played{level};
    KindOf(config).Update(quest.questState, &played);
  }

  static void drawGroup(const GrandDealSessionData& session) {
    const auto& groups = GrandDealRemoteSettings::Get().grandDealGroups;
    const auto group = std::ranges::find(groups, session.activeProductId, &GrandDealGroup::productId);
    if (group == groups.end()) return;
    Gui::Label(fmt::format("Product ID: {}, Group ID : {}", group->productId, group->groupId));
    const LevelHistory played = QuestLevelSummary::Get().StartedLevels();
    for (const ConditionConfigRemote& one : group->conditionConfigs) {
      // The condition is built afresh from its settings and judged by the levels started so far,
      // so drawing it leaves the conditions of the session alone.
      Condition condition(*one.conditionConfig);
      condition.Update(&played);
      Gui::Label("Condition ID: " + condition.id);
      Gui::Label(fmt::format("State :{}", condition.IsMet() ? "met" : "not met"));
      Gui::Label("Product ID is determined at session start based on the state at that time.");
      Gui::Label("The current condition state may differ from the initial session state.");
    }
  }
};

class SessionEventCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    SessionEventData& event = SessionEventData::Get();
    // The reset comes before the switch, so the same pass already draws the state of the fresh
    // data.
    if (Gui::Button("Reset Data")) event = {};
    switch (event.state) {
      case SessionEventState::Cooldown:
        return Gui::Label("Cooldown Timer: " + TimeLeft(event.cooldownTimer));
      case SessionEventState::CheckConditions:
        // Taken by reference, because ForceComplete must reach the event's own condition and not a
        // copy.
        for (Condition& condition : event.activeConditions) {
          Gui::Label(fmt::format("Condition: {} \nState: {}", condition.id, condition.IsMet() ? "met" : "not met"));
          if (Gui::Button("Complete Condition")) condition.ForceComplete();
        }
        return;
      case SessionEventState::Prize:
        return drawPrize(event);
    }
  }

 private:
  static std::string TimeLeft(const DateTimeTimer& timer) {
    return TimeFormatter::FormatTimeLeft(timer.GetTimeLeftOfFirst(), "d", "h", "m", "s");
  }

  static void drawPrize(const SessionEventData& event) {
    Gui::Label("Prize Timer: " + TimeLeft(event.prizeTimer));
    // With a prize selected the page ends here; the buttons for another try appear only when there
    // is none.
    if (event.activePrizeSettings)
      return Gui::Label(fmt::format("Selected Prize: {}", NameOf(event.activePrizeSettings->prizeType)));
    Gui::Label("No active prize.");
    if (Gui::Button("Retry Prize As Level Win")) retry(ConditionGroup::Win);
    if (Gui::Button("Retry Prize As Level Lose")) retry(ConditionGroup::Lose);
  }

  // The main menu draws and shows what comes of it; elsewhere nothing happens.
  static void retry(ConditionGroup lastLevel) {
    if (auto* menu = FindBehaviour<MainMenuController>())
      menu->Systems().Get<SessionEventMainMenuSystem>().retryPrizeState = lastLevel;
  }
};

}  // namespace

DEVELOPMENT_TAB(GrandDealCheatTab)
DEVELOPMENT_TAB(SessionEventCheatTab)

}  // namespace Game
