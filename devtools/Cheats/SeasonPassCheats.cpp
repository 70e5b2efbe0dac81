/*
 * Draws a tab that activates the season pass, starts a new season and adds pass keys, all on the
 * shared SeasonPassData.
 */
#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "devtools/Cheats/CheatTab.h"

namespace Game {

namespace {

class SeasonPassCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    SeasonPassData& season = SeasonPassData::Get();
    if (Gui::Button("Activate Season Pass")) season.seasonPassActivationType = SeasonPassActivationType::TovriPass;
    // Drawn before the button below, so the month of a season started there appears in the next
    // frame.
    Gui::Label(fmt::format("Current Season: {0}", season.lastSeasonMonth));
    if (Gui::Button("Start New Season")) season.StartNewSeason();
    if (const auto keys = ButtonCheatFieldInt("Add Pass Key", seasonPassKeyAmountString, {1, 10})) {
      SeasonPassData::Key().Increase(*keys, true);
      SeasonPassData::Save();
    }
  }

 private:
  std::string seasonPassKeyAmountString;
};

}  // namespace

DEVELOPMENT_TAB(SeasonPassCheatTab)

}  // namespace Game
