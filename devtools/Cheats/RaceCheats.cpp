/*
 * Resets the Mine Dash data and lets a developer make a chosen bot win. The resets are applied
 * before the stage is examined, so the bot buttons appear only if a stage is still in progress
 * afterwards.
 */
#include "Game-Meta/MineDash/MineDashData.h"
#include "devtools/Cheats/CheatTab.h"

namespace Game {

namespace {

class MineDashCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    if (!CheatsAreOpen(MineDashSettings::Get().enabled, "Ancient Climb is Disabled")) return;
    MineDashData& race = MineDashData::Get();
    const bool forgets = Gui::Button("Reset All Data"), resets = Gui::Button("Reset Daily Session");
    if (forgets) race = {};
    if (resets) race.ResetSession();
    if (forgets || resets) MineDashData::Save();
    // Refers into race, so it sees what a reset above has just left behind.
    StageDataMineDash& stage = race.stageData;
    if (race.progressState != ProgressStateMineDash::InStage || stage.stageState != StageStateMineDash::InProgress)
      return;
    // Buttons count from 0, matching the index that OtherPlayerLevelWin takes.
    for (int bot = 0; bot < std::ssize(stage.otherPlayerDataList); ++bot) {
      if (!Gui::Button(fmt::format("Bot {0} Player Win", bot))) continue;
      stage.OtherPlayerLevelWin(bot);
      MineDashData::Save();
    }
  }
};

}  // namespace

DEVELOPMENT_TAB(MineDashCheatTab)

}  // namespace Game
