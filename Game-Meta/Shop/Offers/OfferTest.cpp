/*
 * Checks when offers and reminders appear, and how they end, in runs of the main menu. The tests
 * set saved records, settings or the clock directly, let some frames pass so that the systems and
 * the scheduler can act, and then look at the popups, the records or the log. The last test
 * follows an unclaimed purchase through the settings popup.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Shop/Offers/OfferData.h"
#include "Game-Meta/Shop/Offers/Offers.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/Purchases.h"
#include "Game/Scripts/Settings/SettingsSystem.h"
#include "app/AppData.h"
#include "app/MiscData.h"
#include "app/MiscSettings.h"
#include "app/PlayerData.h"
#include "app/ProgressData.h"
#include "engine/RunMode.h"
#include "services/Clock.h"
#include "services/Settings.h"
#include "services/sdk/OutsidePage.h"
#include "services/sdk/SocialNetworks.h"
#include "tests/LogCapture.h"
#include "tests/MenuRun.h"

using namespace Game;
using namespace Vesko;

namespace {

TEST(Offer, NoAdsShowsItselfOnceAfterTheFirstAd) {
  {
    MenuRun menu;
    menu.Frames(60);
    EXPECT_FALSE(menu.Has<NoAdsOfferPopupComp>());
    AdData::Get().interCounter = 1;
    menu.Frames(60);
    ASSERT_TRUE(menu.Has<NoAdsOfferPopupComp>());
    PurchaseData::Get().adsRemoved = true;
    menu.Frames(60);
    EXPECT_FALSE(menu.Has<NoAdsOfferPopupComp>() || menu.Has<NoAdsOfferButtonComp>());
    // Taken back so that ads are no reason to hide the offer in the second run; there only the
    // saved mark may stop it from showing itself.
    PurchaseData::Get().adsRemoved = false;
    ASSERT_TRUE(PlayerData::SaveImmediately());
  }
  App::Reset();
  MenuRun menu;
  menu.Frames(60);
  EXPECT_FALSE(menu.Has<NoAdsOfferPopupComp>());
  // The mark stops only the showing by itself, not the button.
  menu.Click(*FindObject("NoAdsOfferButton")->Get<Button>());
  menu.Frames(2);
  EXPECT_TRUE(menu.Has<NoAdsOfferPopupComp>());
}

TEST(Offer, IsReportedAsAcceptedOrRejected) {
  runMode = RunMode::Development;  // events are written into the log
  // The log counts are compared with the flag: without a purchase 0 accepted and 1 rejected, with
  // one the reverse.
  for (const bool buys : {false, true}) {
    MenuRun menu;
    LogCapture log;
    const Entity popup = NoAdsOfferSystem::InstantiateNoAdsOfferPopup(menu.GetWorld());
    menu.Frames(2);
    EXPECT_EQ(log.Count("offer_shown"), 1);
    // The purchase and the end of the popup fall between the same two frames, so this also checks
    // that acceptance is looked at before rejection.
    if (buys) PurchaseData::Get().AddHistoryEntry("tovrifen_remove_ads_bundle_consumable");
    popup.Destroy();
    menu.Frames(3);
    EXPECT_EQ(log.Count("offer_accepted"), buys);
    EXPECT_EQ(log.Count("offer_rejected"), !buys);
  }
}

TEST(Offer, AsksForARatingAgainAfterAWhile) {
  const DateTime start = DateTime::FromDate(2026, 3, 1, 12);
  const MiscSettings& settings = GlobalSettings<MiscSettings>::Instance();
  struct Case {
    int level, lastDay, today;
    bool asks;
  };
  const int first = settings.showRateUsLevel, interval = settings.showRateUsIntervalInDays;
  // One step on either side of each limit: a level too low, never asked, one day short of the
  // interval, and the interval just reached. With a last day of 3, today = 2 + interval makes
  // interval - 1 days.
  for (const auto& [level, lastDay, today, asks] : {Case{first - 1, -1, 9, false},
                                                    {first, -1, 9, true},
                                                    {first, 3, 2 + interval, false},
                                                    {first, 3, 3 + interval, true}}) {
    InstallInformation::Get().installDateTicks = start.ticks;
    ProgressData::Get().lastUnlockedLevel = level;
    OfferData::Get().lastRateUsShowDay = lastDay;
    MenuRun menu(start + TimeSpan::FromDays(today));
    menu.Frames(10);
    // The stored day moves to today only if the player was asked.
    EXPECT_EQ(OfferData::Get().lastRateUsShowDay, asks ? today : lastDay) << level << " " << lastDay << " " << today;
    EXPECT_EQ(SDK::OutsidePage::IsAnyOpen(), asks);
    // Removes the page, or the next case would find it still open.
    if (asks) FindBehaviour<SDK::OutsidePage>()->Owner().Destroy();
    menu.Frames(1);
  }
}

TEST(Offer, RemindsOnceThatOneCanFollow) {
  GlobalSettings<SDK::SocialSettings>::Instance().rewardAmounts = {0, 0, 30, 0, 0};
  MenuRun menu;
  // Keeps the rating request out of this test: a day in the future is pulled back to today, so no
  // days have passed since.
  OfferData::Get().lastRateUsShowDay = 100000;
  int& fromLevel = GlobalSettings<MiscSettings>::Instance().showSocialMediaFollowUsReminderLevel;
  // One level above the player's; lowering it by one below makes the two equal, which is enough.
  fromLevel = ProgressData::Get().lastUnlockedLevel + 1;
  menu.Frames(10);
  EXPECT_FALSE(FindObject("SocialMediaFollowReminderPopup"));
  --fromLevel;
  menu.Frames(10);
  EXPECT_TRUE(FindObject("SocialMediaFollowReminderPopup"));
  EXPECT_TRUE(MiscData::Get().socialMediaFollowUsReminderShown);
}

TEST(SettingsPopup, GivesWhatWaits) {
  MenuRun menu;
  menu.Frames(2);
  const Ref<GameObject> badge = menu.The<UnclaimedIAPNotificationComp>().notificationGo;
  EXPECT_FALSE(badge->ActiveSelf());
  // A purchase that was made but not yet handed over; it should light the badge and offer the
  // collect button.
  UnclaimedIAPList::AddUnclaimedIAP({"tovrifen_remove_ads_consumable", "shop"});
  menu.Tap(*FindObject("Settings"));
  menu.Frames(40);
  EXPECT_TRUE(badge->ActiveSelf());
  // A copy, so its buttons can still be checked after the tap.
  const SettingsPopupComp popup = menu.The<SettingsPopupComp>();
  EXPECT_TRUE(popup.noAdsButton->Owner().ActiveSelf());
  menu.Tap(popup.collectUnclaimedIAPButton->Owner());
  menu.Frames(2);
  EXPECT_TRUE(PurchaseData::Get().adsRemoved);
  EXPECT_TRUE(FindObject("UnclaimedIAPPopup"));
  // With the purchase collected, ads are removed and nothing is left to buy, collect or restore
  // here.
  for (const auto& button : {popup.noAdsButton, popup.collectUnclaimedIAPButton, popup.restorePurchaseButton})
    EXPECT_FALSE(button->Owner().ActiveSelf());
  EXPECT_FALSE(badge->ActiveSelf());
}

}  // namespace
