/*
 * Empties the WipeOut data or plays a won or lost step through the functions made for it. All
 * buttons are drawn first, then the presses are applied, the reset before the steps, and a single
 * save follows.
 */
#include "Game-Meta/WipeOut/WipeOutData.h"
#include "Game-Meta/WipeOut/WipeOutLevel.h"
#include "devtools/Cheats/CheatTab.h"

namespace Game {

namespace {

class WipeOutCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    if (!CheatsAreOpen(WipeOutSettings::Get().enabled, "Island Quest is Disabled")) return;
    WipeOutData& hop = WipeOutData::Get();
    const bool forgets = Gui::Button("Reset All Data"), wins = Gui::Button("Win Step"),
               loses = Gui::Button("Lose Step");
    if (forgets) hop = {};
    if (wins) HandleWipeOutLevelWin();
    if (loses) TriggerWipeOutLevelLose();
    if (forgets || wins || loses) WipeOutData::Save();
  }
};

}  // namespace

DEVELOPMENT_TAB(WipeOutCheatTab)

}  // namespace Game
