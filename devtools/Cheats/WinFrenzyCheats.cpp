/*
 * Empties the Win Frenzy data or adds tokens to it, with one save for whatever was pressed.
 */
#include "Game-Meta/WinFrenzy/WinFrenzyData.h"
#include "devtools/Cheats/CheatTab.h"

namespace Game {

namespace {

class WinFrenzyCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    if (!CheatsAreOpen(WinFrenzySettings::Get().enabled, "Win Frenzy is Disabled")) return;
    WinFrenzyData& frenzy = WinFrenzyData::Get();
    const bool forgets = Gui::Button("Reset All Data"), adds = Gui::Button("Add 1 Token"),
               fills = Gui::Button("Full Token");
    if (forgets) frenzy = {};
    // IsActive is asked separately for each button because the step before may have changed it;
    // tokens are added only while it is false.
    if (adds && !frenzy.IsActive()) frenzy.IncreaseToken(1);
    if (fills && !frenzy.IsActive()) frenzy.IncreaseToken(frenzy.GetActiveTokenCost());
    if (forgets || adds || fills) WinFrenzyData::Save();
  }
};

}  // namespace

DEVELOPMENT_TAB(WinFrenzyCheatTab)

}  // namespace Game
