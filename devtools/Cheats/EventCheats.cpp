/*
 * Draws the cheat pages of Apple Hunt, Adventurer's Gift and the welcome back gift. The first two
 * show only a notice when their feature is disabled; otherwise their buttons alter the player's
 * records in place. The third only displays dates and the cooldown and changes nothing.
 */
#include "Game-Meta/AdventurersGift/AdventurersGift.h"
#include "Game-Meta/AdventurersGift/LevelIntroSystemAdventureGift.h"
#include "Game-Meta/AppleHunt/AppleHuntData.h"
#include "Game-Meta/WelcomeBackGift/WelcomeBackGift.h"
#include "app/TimeManager.h"
#include "devtools/Cheats/CheatTab.h"
#include "devtools/Panel/TabText.h"
#include "services/Settings.h"

namespace Game {

namespace {

class AppleHuntCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    if (!CheatsAreOpen(GlobalSettings<AppleHuntSettings>::Instance().enabled, "Apple Hunt is Disabled")) return;
    AppleHuntData& hunt = AppleHuntData::Get();
    CurrencyBase& apples = GetCurrency(CurrencyType::AppleHuntCurrency);
    if (Gui::Button("Reset Tutorial")) hunt.tutorialShown = false;
    if (Gui::Button("Start New Session")) hunt.StartNewSession();
    if (const auto amount = ButtonCheatFieldInt("Add Apple Hunt Currency", appleAmountString, {1, 10}))
      apples.Increase(*amount, true);
    if (Gui::Button("Increase Streak")) {
      hunt.sessionData.IncreaseStreak();
      showStreak(hunt);
    }
    if (Gui::Button("Decrease Streak")) {
      // The index stops at 0: from 0, max(0 - 1, 0) is 0 again.
      hunt.sessionData.streakIdx = std::max(hunt.sessionData.streakIdx - 1, 0);
      showStreak(hunt);
    }
  }

 private:
  // Sets the index last shown on the main menu to the current one, so the two do not differ after
  // a cheat, and saves both.
  static void showStreak(AppleHuntData& hunt) {
    hunt.lastShownStreakIdxOnMainMenu = hunt.sessionData.streakIdx;
    AppleHuntData::Save();
  }

  std::string appleAmountString;
};

class AdventurersGiftCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    if (!CheatsAreOpen(AdventurersGiftSettings::Get().enable, "Adventurer's Gift is Disabled")) return;
    AdventurersGiftData& gift = AdventurersGiftData::Get();
    // The three presses are read first, so each button is drawn on every pass and one Save covers
    // whichever was pressed.
    const bool forgets = Gui::Button("Reset All Data"), resets = Gui::Button("Reset Step"),
               increases = Gui::Button("Increase Step Index");
    if (forgets) gift = {};
    if (resets) gift.ResetStep();
    if (increases) gift.IncreaseStepIndex();
    if (forgets || resets || increases) AdventurersGiftData::Save();
    // CheatNumber writes through a reference straight into the development boosters, which are
    // kept apart from the gift's own record and are not saved here.
    CheatNumber("Using Extra Time Boosters in Next Level: ",
                LevelIntroSystemAdventureGift::DevelopmentBoosters().timeBoosterCount);
    CheatNumber("Using Extra Tail Cutter Boosters in Next Level: ",
                LevelIntroSystemAdventureGift::DevelopmentBoosters().tailCutterBoosterCount);
  }
};

class WelcomeBackGiftCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    const auto session = TimeManager::TryGetSessionInfo();
    // Without session info there are no dates to compare, so the page stays empty.
    if (!session) return;
    WelcomeBackGiftData& data = WelcomeBackGiftData::Get();
    const DateTime start = session->thisSessionStart, end = session->prevSessionEnd;
    Gui::Label("This Session Start Date: " + TimeText(start));
    Gui::Label("Prev Session End Date: " + TimeText(end));
    // Counts from the end of the previous session to the start of this one: an end on day 1 and a
    // start on day 4 at the same hour give 3.
    Gui::Label(fmt::format("Inactive Day Count: {0}", (start - end).Days()));
    Gui::Label("Last Claimed Date: " +
               (data.claimLatestTimeTick ? TimeText({data.claimLatestTimeTick}) : "Never Claimed"));
    // The cooldown is measured at the start of this session, not at the present moment, so it
    // stays the same while the session lasts unless the claim changes.
    const int days = data.CooldownDaysLeft(start);
    Gui::Label("Cooldown Left: " + (days > 0 ? fmt::format("{0} day(s) left", days) : "No Cooldown"));
  }
};

}  // namespace

DEVELOPMENT_TAB(AdventurersGiftCheatTab)
DEVELOPMENT_TAB(AppleHuntCheatTab)
DEVELOPMENT_TAB(WelcomeBackGiftCheatTab)

}  // namespace Game
