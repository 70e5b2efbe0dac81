// What the player owns.
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/Tool/ToolData.h"
#include "app/ProfileData.h"
#include "app/ProgressData.h"
#include "devtools/Cheats/CheatTab.h"
#include "devtools/Cheats/LevelStartCheats.h"
#include "devtools/Panel/TabText.h"
#include "services/Ads.h"
#include "services/AnalyticsUtils.h"

namespace Game {

namespace {

constexpr std::string_view kSource = "cheat";  // reports tell of each type, and last of None with a count of 0

class GeneralCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    PurchaseData& purchases = PurchaseData::Get();
    if (Gui::Button(fmt::format("Ads Removed {0}", YesNo(purchases.adsRemoved)))) {
      purchases.adsRemoved = !purchases.adsRemoved;
      // There may be no ad service, in which case only the flag changes.
      if (AdService* ads = AdService::Instance()) ads->HideBanner();
      PurchaseData::Save();
    }
    if (Gui::Button("Unlock Next Level")) {
      ProgressData::Get().LevelCompleted();
      ProgressData::Save();
    }
  }
};

class HeartCheatTab : public DevUITabBase {
 public:
  // The buttons that go through isPressed have their save asked for there; only the field for
  // minutes, which isn't such a button, calls Save itself.
  void OnGUI(int, int) override {
    HeartData& hearts = HeartData::Get();
    if (isPressed("Earn 1 Heart")) hearts.Earn(1);
    if (isPressed("Spend 1 Heart")) hearts.Spend(1);
    // Written directly rather than earned, so the result is the maximum whatever the amount was
    // before.
    if (isPressed("Fill Hearts")) hearts.currentAmount = HeartData::GetMaxAmount();
    // Holds a value only when minutes were chosen in this frame; choosing 60 adds an hour of
    // unlimited hearts.
    if (const auto minutes = ButtonCheatFieldInt("Set Unlimited Heart Min", unlimitedHeartTimeString, {5, 10, 60})) {
      hearts.EarnUnlimitedHeart(TimeSpan::FromMinutes(*minutes));
      HeartData::Save();
    }
    // A fresh timer drops whatever unlimited time was left, while currentAmount stays as it is.
    if (isPressed("Reset Unlimited Heart")) hearts.unlimitedTimer = {};
  }

 private:
  // Asks for the save before the caller has changed anything. That is right only as long as Save
  // leaves the writing to the end of the frame; if it wrote at once, the change made after this
  // returns would be missing from the file.
  static bool isPressed(std::string_view button) {
    if (!Gui::Button(button)) return false;
    HeartData::Save();  // at the end of the frame, with what follows
    return true;
  }

  // Kept as a member because OnGUI starts afresh in each frame and a half typed number would
  // otherwise be lost.
  std::string unlimitedHeartTimeString;
};

class CurrencyCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    // Both controls are drawn before either acts, so a press doesn't change what the frame shows.
    const auto amount = ButtonCheatFieldInt("Coin", coinAmountString, {100, 1000});
    const bool reset = Gui::Button("Reset Currency");
    if (amount) GoldCoin::Instance().Increase(*amount, true);
    // Takes away exactly what is owned at this point. As the increase comes first, a frame with
    // both ends at zero: 50 coins plus 100 makes 150, and 150 are taken.
    if (reset) GoldCoin::Instance().Decrease(CurrencyData::Get().goldCoin);
    if (amount || reset) CurrencyData::Save();
  }

 private:
  std::string coinAmountString;
};

class ToolCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    ToolData& tools = ToolData::Get();
    const auto amount = ButtonCheatFieldInt("All Tools", toolAmountString, {1, 10});
    const bool reset = Gui::Button("Reset Tools");
    if (!amount && !reset) return;
    // Here the reset comes before the increase, unlike with the coins. A type with 7 tools that
    // gets both a reset and 10 more in one frame ends at 10.
    for (const ToolType type : {ToolType::Hammer, ToolType::FreezeTime, ToolType::Picker, ToolType::None}) {
      if (reset) tools.DecreaseToolCount(type, tools.GetToolCount(type));
      // A reset alone is not reported; only tools that were given reach the analytics.
      if (!amount) continue;
      tools.IncreaseToolCount(type, *amount);
      // Must follow the increase, since the count sent along is the total after the gift.
      SDK::AnalyticsUtils::BoosterTransaction(LastUnlockedLevel(), NameOf(type), *amount, tools.GetToolCount(type),
                                              kSource);
    }
    ToolData::Save();
  }

 private:
  std::string toolAmountString;
};

class BoosterCheatTab : public DevUITabBase {
 public:
  // Gives a number of each booster, grants unlimited use for some minutes, or sets how many
  // boosters the next levels use. The first two change BoosterData and save it; the last touches
  // only levelStartCheats, which isn't saved here.
  void OnGUI(int, int) override {
    BoosterData& boosters = BoosterData::Get();
    if (const auto amount = ButtonCheatFieldInt("All Boosters", boosterAmountString, {1, 10})) {
      for (const BoosterType type : {BoosterType::TimeBooster, BoosterType::TailCutterBooster, BoosterType::None}) {
        boosters.IncreaseBoosterCount(type, *amount);
        SDK::AnalyticsUtils::PreBoosterTransaction(LastUnlockedLevel(), NameOf(type), *amount,
                                                   boosters.GetBoosterCount(type), kSource);
      }
      BoosterData::Save();
    }
    earnUnlimited("Add Unlimited Time Booster Min", BoosterType::TimeBooster);
    earnUnlimited("Add Unlimited Tail Cutter Booster Min", BoosterType::TailCutterBooster);
    CheatNumber("Using Time Boosters in Next Level: ", levelStartCheats->usingTimeBoosterCount);
    CheatNumber("Using Tail Cutter Boosters in Next Level: ", levelStartCheats->usingTailCutterBoosterCount);
  }

 private:
  // Grants unlimited use of one type for the chosen minutes and saves at once. The typed text is
  // shared with the "All Boosters" field, so a number entered in one of them appears in the others
  // too.
  void earnUnlimited(std::string_view name, BoosterType type) {
    const auto minutes = ButtonCheatFieldInt(name, boosterAmountString, {10});
    if (!minutes) return;
    BoosterData::Get().EarnUnlimitedBooster(type, TimeSpan::FromMinutes(*minutes));
    BoosterData::Save();
  }

  std::string boosterAmountString;  // of all its fields
};

class ProfileCheatTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    if (!Gui::Button("Reset Unlocked Avatars")) return;
    ProfileData::Get().unlockedAvatarIds.clear();
    // Stands between clearing and saving so that whatever the profile sets up after loading is
    // applied to the emptied list and saved with it.
    ProfileData::Get().OnAfterPlayerLoaded();
    ProfileData::Save();
  }
};

}  // namespace

// The classes live in an unnamed namespace, so these lines are their only way out of it: a new tab
// needs its own line here to be reachable.
DEVELOPMENT_TAB(GeneralCheatTab)
DEVELOPMENT_TAB(HeartCheatTab)
DEVELOPMENT_TAB(CurrencyCheatTab)
DEVELOPMENT_TAB(ToolCheatTab)
DEVELOPMENT_TAB(BoosterCheatTab)
DEVELOPMENT_TAB(ProfileCheatTab)

}  // namespace Game
