/*
 * Checks the gift in a running menu, from the days away to the popup and the amounts received, and
 * then the rules by themselves, with days put straight into the tier lookup and the cooldown.
 * Settings and saved data are shared, so they are set before the code that reads them runs.
 */
#include "Game-Meta/WelcomeBackGift/WelcomeBackGift.h"

#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game/Scripts/Tool/ToolData.h"
#include "app/AppData.h"
#include "app/TimeManager.h"
#include "core/ui/Popups.h"
#include "services/Clock.h"
#include "services/Settings.h"
#include "tests/MenuRun.h"

using namespace Vesko;

namespace Game {
namespace {

TEST(WelcomeBackGift, ComesOnceAndWithAllThatItPromises) {
  auto& settings = GlobalSettings<WelcomeBackGiftSettings>::Instance();
  settings.tiers = {{1, 3, "short", {{GiftType::Hammer, 9}}},
                    {3, -1, "long", {{GiftType::Coin, 100}, {GiftType::Hammer, 1}, {GiftType::Coin, 50}}}};
  // Four days away fit the second tier, so one hammer comes and not nine.
  UserData::Get().lastSavedSessionTimeTickUtc = DateTime::SystemUtc().AddDays(-4).ticks;
  CurrencyData::Get().goldCoin = 10;
  const int hammers = ToolData::Get().hammerToolCount;
  MenuRun menu;
  while (!TimeManager::TryGetSessionInfo()) menu.Frames(1);
  menu.Frames(2);
  EXPECT_EQ(CurrencyData::Get().goldCoin, 160);
  EXPECT_EQ(ToolData::Get().hammerToolCount, hammers + 1);
  EXPECT_EQ(menu.The<UnclaimedGiftPopupComp>().giftContainer->transform.ChildCount(), 2) << "one for each kind";

  menu.The<UI::PopupComp>().closePopup = true;
  // With no cooldown to hold it back, the mark that this run of the game has had its gift is what
  // stops a second one.
  settings.cooldownDay = 0;
  menu.Frames(120);
  EXPECT_FALSE(menu.Has<UnclaimedGiftPopupComp>());
  EXPECT_EQ(CurrencyData::Get().goldCoin, 160);
}

TEST(WelcomeBackGift, TheDaysDecide) {
  WelcomeBackGiftSettings settings;
  // The range from 5 to 7 lies wholly inside the medium one before it, and the first that fits
  // wins.
  settings.tiers = {{1, 3, "short", {}}, {3, 7, "medium", {}}, {5, 7, "never", {}}, {7, -1, "long", {}}};
  const std::pair<int, std::string> cases[] = {{0, ""}, {2, "short"}, {3, "medium"}, {6, "medium"}, {30, "long"}};
  for (const auto& [days, name] : cases) {
    const auto* tier = settings.GetTierByInactiveDay(days);
    EXPECT_EQ(tier ? tier->tierName : "", name) << days;
  }

  const DateTime now = DateTime::FromDate(2026, 3, 10, 12);
  const struct {
    int claimedDaysAgo, left;
  } waits[] = {{5, 2}, {7, 0}, {8, -1}, {-400, 7}};  // the last with a clock that was a year ahead
  for (const auto& [daysAgo, left] : waits) {
    WelcomeBackGiftData::Get().claimLatestTimeTick = now.AddDays(-daysAgo).ticks;
    EXPECT_EQ(WelcomeBackGiftData::Get().CooldownDaysLeft(now), left) << daysAgo;
  }
  // Builds on the last case of the loop, which moved the claim to now: 7 days less 8 leaves -1.
  EXPECT_EQ(WelcomeBackGiftData::Get().CooldownDaysLeft(now.AddDays(8)), -1) << "the time goes on again";
  WelcomeBackGiftData::Get().claimLatestTimeTick = 0;
  EXPECT_LE(WelcomeBackGiftData::Get().CooldownDaysLeft(now), 0);
}

}  // namespace
}  // namespace Game
