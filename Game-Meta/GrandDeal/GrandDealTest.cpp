/*
 * Checks the grand deal from its dates up to whole visits to the menu. The first tests ask the
 * settings directly for a window or a group. The others use a fixture that sets the clock, starts
 * a session in March 2026 and then changes the shared data and settings between visits; a MenuRun
 * is one such visit, in which the real system runs for a number of frames. Expected coins are
 * differences to the balance from before.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/GrandDeal/GrandDealData.h"
#include "Game-Meta/GrandDeal/GrandDealPopup.h"
#include "Game-Meta/Quests/QuestCard.h"
#include "Game-Meta/Shop/Offers/OfferData.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/ShopSettings.h"
#include "core/tutorial/Highlight.h"
#include "core/ui/Popups.h"
#include "engine/Json.h"
#include "services/Settings.h"
#include "tests/MenuRun.h"

using namespace Game;
using namespace Vesko;

namespace {

// The end is printed as it is stored, as the first day that is no longer part of the window: "6.3.
// to 10.3.2026" lasts through the 9th. The year is shown for the end alone.
std::string Written(const std::optional<DealWindow>& window) {
  if (!window) return "none";
  const auto from = window->start.Calendar(), to = window->end.Calendar();
  return fmt::format("{}.{}. to {}.{}.{}", from.day, from.month, to.day, to.month, to.year);
}

TEST(DealWindow, FollowsTheSettings) {
  using enum DayOfWeek;
  constexpr auto kWeeks = GrandDealActivationPeriod::WeeklyOnOff;
  constexpr auto kDays = GrandDealActivationPeriod::SpecifiedDayRange;
  // The first range runs over the new year. The second ends on a day February does not have, which
  // in 2026 becomes the 28th.
  const DateRange christmas{20, 12, 10, 1}, february{10, 2, 30, 2};
  struct Case {
    GrandDealActivationPeriod period;
    DayOfWeek start, end;
    std::vector<DateRange> ranges;
    DateTime now;
    const char* window;
  };
  const auto day = [](int year, int month, int date, int hour = 12) {
    return DateTime::FromDate(year, month, date, hour);
  };
  for (const auto& [period, start, end, ranges, now, window] : {
           // Friday to Monday includes the Monday, so the window ends at midnight before Tuesday
           // the 10th. The next two cases stand on both sides of that midnight.
           Case{kDays, Friday, Monday, {}, day(2026, 3, 7), "6.3. to 10.3.2026"},  // a Saturday
           Case{kDays, Friday, Monday, {}, day(2026, 3, 9, 23), "6.3. to 10.3.2026"},
           Case{kDays, Friday, Monday, {}, day(2026, 3, 10, 0), "none"},
           Case{kDays, Tuesday, Tuesday, {}, day(2026, 3, 10), "10.3. to 11.3.2026"},
           Case{kWeeks, {}, {}, {}, day(2026, 1, 4), "29.12. to 5.1.2026"},  // week 1, from Monday on
           Case{kWeeks, {}, {}, {}, day(2026, 1, 5), "none"},
           Case{kWeeks, {}, {}, {christmas}, day(2026, 1, 5), "20.12. to 10.1.2026"},
           Case{kWeeks, {}, {}, {christmas}, day(2026, 12, 25), "20.12. to 10.1.2027"},
           Case{kWeeks, {}, {}, {christmas}, day(2026, 1, 10), "none"},  // the end day is over at once
           Case{kWeeks, {}, {}, {christmas}, day(2026, 1, 2), "20.12. to 10.1.2026"},
           Case{kWeeks, {}, {}, {february}, day(2026, 2, 27), "10.2. to 2.3.2026"},  // and the week around it
       }) {
    GrandDealRemoteSettings settings;
    settings.activationPeriod = period;
    // Matters for the weekly cases alone. Week 1 of 2026 runs from 29 December to 5 January and is
    // on; the 5th begins week 2, which is off unless a range covers it. On 27 February week 9 is
    // on, and its end on 2 March outlasts the range that began on the 10th.
    settings.inOddWeeksActive = true;
    settings.startDayOfWeek = start;
    settings.endDayOfWeek = end;
    settings.dateRanges = ranges;
    EXPECT_EQ(Written(settings.GetStartAndEndDate(now)), window);
  }
}

TEST(GrandDealSettings, OfferWhatFitsThePlayer) {
  const GrandDealRemoteSettings& settings = GrandDealRemoteSettings::Get();
  settings.Check();
  EXPECT_EQ(settings.ChooseGroup({}).groupId, "small");
  // One purchase of a product worth 500 is enough to move the same player from the small group to
  // the large one.
  GlobalSettings<ShopSettings>::Instance().productIdToSettings["dear"].worth = 500;
  PurchaseData::Get().AddHistoryEntry("dear");
  EXPECT_EQ(settings.ChooseGroup({}).groupId, "large");

  // The first group with that product gives its prizes, whichever of them fits.
  GrandDealRemoteSettings twins = settings;
  // The twin gets an id and a product and nothing else. Its empty list of prizes is what Check
  // throws on. It goes into a copy, so the shared settings keep their groups.
  twins.grandDealGroups.insert(twins.grandDealGroups.begin(), {"twin", "tovrifen_granddeal_offer_3"});
  EXPECT_EQ(twins.ChooseGroup({}).groupId, "twin");
  EXPECT_THROW(twins.Check(), JsonError) << "steps without prizes";
}

class GrandDeal : public testing::Test {
 protected:
  GrandDeal() {
    settings().enableAfterReachedLevel = 1;  // where it has the menu for itself
    // 2 March 2026 begins week 10, an even one. So the deal is on from the 2nd to the 9th, off in
    // the week after, and on again from the 16th.
    settings().inOddWeeksActive = false;
    begin();
    // Without it the menu would ask for the lesson, no step would count and no other popup of the
    // deal would be asked for.
    data.tutorialShown = true;
    OfferData::Get().lastRateUsShowDay = 100000;  // its page would lie over the popup
  }
  static GrandDealRemoteSettings& settings() { return GlobalSettings<GrandDealRemoteSettings>::Instance(); }
  static DateTime March(int day) { return DateTime::FromDate(2026, 3, day, 12); }
  void begin() {  // from the 2nd to the 9th
    // The clock has to be set first, as the window is worked out for the present moment. The date
    // must lie in a week with a deal, or there is no window to start from.
    TestTimeProvider::SetDateTime(March(3));
    data.StartNewSession(*data.GetStartAndEndDate());
  }
  GrandDealSessionData& deal() { return data.currentSessionData; }
  // Sets the state directly and goes past the counting in Update, so the popup is not asked for
  // because of it.
  void Complete(std::size_t step) { deal().activeQuests[step].runState = QuestRunState::Completed; }
  static void ClosePopup(MenuRun& menu) {
    UI::PopupStack::Topmost(menu.GetWorld()).GetComponent<UI::PopupComp>().closePopup = true;
    menu.Frames(60);
  }
  static const QuestCardComp& Card(MenuRun& menu, std::size_t step) {
    return menu.The<GrandDealPopupComp>().cardEntities[step].GetComponent<QuestCardComp>();
  }

  GrandDealData& data = GrandDealData::Get();
  // The balance before the test; what a test expects is added to it.
  const int gold = CurrencyData::Get().goldCoin;
};

TEST_F(GrandDeal, TheFirstOneComesWithALesson) {
  // Throws away the session and the shown lesson that the constructor has set up, as for a player
  // who has never seen the deal.
  data = {};
  MenuRun menu(March(3));
  menu.Frames(5);
  EXPECT_TRUE(menu.Has<Tutorial::HighlightUIComp>());
  // The lesson starts the session before it points at the button, so the deal already runs
  // although nothing has been tapped.
  EXPECT_TRUE(data.inActiveSession);
  // The lesson waits for one open popup and then for a second on top of it. This tap and the one
  // on the info button bring it to its end.
  MenuRun::Tap(GetGameObject(menu.GetWorld().Q().Include<EventButtonCompGrandDeal>().Singleton()));
  menu.Frames(90);
  ASSERT_TRUE(menu.Has<GrandDealPopupComp>());
  MenuRun::Tap(menu.The<GrandDealPopupComp>().infoButton->Owner());
  menu.Frames(2);
  EXPECT_TRUE(data.tutorialShown);
  EXPECT_FALSE(menu.Has<Tutorial::HighlightUIComp>());
}

TEST_F(GrandDeal, PaysItsStepsOnceItIsBought) {
  for (int i = 0; i < 3; ++i)  // the first step
    QuestLevelSummary::Get().levelDataList.push_back({.levelWon = true, .tryCount = 1, .levelStarted = true});
  MenuRun menu(March(3));
  menu.Frames(200);
  // Step 0 is one of those that open the popup, so no tap is needed.
  ASSERT_TRUE(menu.Has<GrandDealPopupComp>()) << "the first step is done";
  EXPECT_TRUE(Card(menu, 0).claimStateGO->ActiveSelf());
  // Without the pass a claim leads to the explanation of how to buy it, and the step stays
  // unclaimed.
  MenuRun::Tap(Card(menu, 0).claimButtonMono->Owner());
  menu.Frames(2);
  EXPECT_TRUE(menu.Has<GrandDealCardBuyInfoComp>());
  EXPECT_FALSE(deal().activeQuests[0].claimed);

  // Two passes arrive during one deal. A session takes one of them, and the other stays in the
  // count.
  for (int i = 0; i < 2; ++i) GiftGroup::SingleGift(GiftType::GrandDeal, 1).Claim(menu.GetWorld(), "shop");
  menu.Frames(2);
  EXPECT_TRUE(deal().grandDealPassActivated);
  EXPECT_EQ(data.unactivatedBoughtPassCount, 1) << "for the next one";
  EXPECT_FALSE(menu.Has<GrandDealCardBuyInfoComp>());
  EXPECT_TRUE(Card(menu, 0).IsLocked()) << "its lock is still falling";
  menu.Frames(260);
  EXPECT_FALSE(Card(menu, 9).IsLocked());
  EXPECT_EQ(menu.The<GrandDealPopupComp>().scrollRect->NormalizedPosition().y, 0);

  menu.Click(Card(menu, 0).claimButtonMono);
  menu.Frames(2);
  EXPECT_EQ(CurrencyData::Get().goldCoin, gold + deal().coinPrizes[0]);
  EXPECT_TRUE(deal().activeQuests[0].claimed);
}

TEST_F(GrandDeal, FinishedStepsArePaidAtItsEnd) {
  for (const bool isBought : {false, true}) {
    begin();
    deal().grandDealPassActivated = isBought;
    for (const std::size_t step : {0, 2, 3}) Complete(step);
    deal().activeQuests[2].claimed = true;
    // Step 2 is finished too, but it was claimed before and must not be paid twice. Without the
    // pass nothing is due, so the first round leaves the balance as the second expects it.
    const int due = isBought ? deal().coinPrizes[0] + deal().coinPrizes[3] : 0;
    // The window ended at midnight, and week 11 has no deal, so no new session can take the place
    // of the old one.
    MenuRun menu(March(9));
    menu.Frames(60);
    EXPECT_FALSE(data.inActiveSession);
    EXPECT_EQ(CurrencyData::Get().goldCoin, gold + due);
    // A buyer sees one popup about the end, the others none. The one with the coins follows when
    // the first is closed.
    EXPECT_EQ(UI::PopupStack::Count(menu.GetWorld()), isBought);
    if (!isBought) continue;
    ClosePopup(menu);
    EXPECT_TRUE(menu.Has<UnclaimedGiftPopupComp>());
  }
}

TEST_F(GrandDeal, WhatIsPaidAtItsEndIsForTheNext) {
  MenuRun menu(DateTime::FromDate(2026, 3, 8, 23, 58));
  menu.Frames(30);
  const Entity popup = GrandDealPopupSystem::Open(menu.GetWorld());
  menu.Frames(30);
  // Three minutes on, the deal has ended under the open popup. It may be gone by now, but if it
  // still stands it must no longer offer the purchase.
  TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, 9, 0, 1));
  menu.Frames(5);
  if (popup.IsAlive()) EXPECT_FALSE(popup.GetComponent<GrandDealPopupComp>().beforeBought->ActiveSelf());
  GiftGroup::SingleGift(GiftType::GrandDeal, 1).Claim(menu.GetWorld(), "grand_deal");
  menu.Frames(300);
  // The purchase came through after the end, so the pass is not spent on the old session. The
  // visit on the 20th falls into the next deal and uses it.
  EXPECT_EQ(data.unactivatedBoughtPassCount, 1);
  MenuRun next(March(20));
  next.Frames(200);
  EXPECT_TRUE(data.inActiveSession && deal().grandDealPassActivated);
}

TEST_F(GrandDeal, AVisitWithAClockThatIsBehindTakesNothingPaid) {
  deal().grandDealPassActivated = true;
  Complete(0);
  // 18 February lies in week 8, an even one with its own deal, twelve days before the session
  // starts. The session must neither end nor take over the days of that week.
  for (const DateTime then : {DateTime::FromDate(2026, 2, 18, 12), March(4)}) {  // also there a deal is due
    MenuRun menu(then);
    menu.Frames(200);
    EXPECT_TRUE(data.inActiveSession && deal().grandDealPassActivated);
    EXPECT_EQ(deal().eventPeriodTimer.GetEndTime(), DateTime::FromDate(2026, 3, 9));
  }
  EXPECT_TRUE(deal().CanClaim(0));
}

TEST_F(GrandDeal, OneFromAWrongYearEndsAndLeavesWhatWasPaid) {
  // The session gets a start a year ahead of the visit. Unlike the twelve days in the test before,
  // this ends it, and the pass goes over to a new session.
  TestTimeProvider::SetDateTime(DateTime::FromDate(2027, 3, 10, 12));
  data.StartNewSession(*data.GetStartAndEndDate());
  deal().grandDealPassActivated = true;
  MenuRun menu(March(3));
  menu.Frames(30);
  UI::PopupStack::Topmost(menu.GetWorld()).GetComponent<UI::PopupComp>().closePopup = true;
  menu.Frames(200);
  EXPECT_TRUE(data.inActiveSession && deal().grandDealPassActivated);
  // From 3 to 9 March it is less than a week, which shows that the days are those of the visit and
  // not of 2027.
  EXPECT_LT(deal().DaysLeft(), 8);
}

// From outside: it is switched off, or gets other steps. What was paid for is not lost.
TEST_F(GrandDeal, ChangesBetweenTwoVisits) {
  deal().grandDealPassActivated = deal().unlockAnimationShown = true;
  Complete(0);
  Complete(1);
  // A copy, because the sessions that follow replace the list.
  const std::vector<int> prizes = deal().coinPrizes;
  const auto end = deal().eventPeriodTimer.endTimeTicks;
  // The number of steps stays the same, so the session goes on. What was finished belongs to the
  // place and not to the quest: step 0 is now another quest and can still be claimed.
  std::swap(settings().questConfigArray[0], settings().questConfigArray[5]);
  {
    MenuRun menu(March(3));
    menu.Frames(10);
    EXPECT_EQ(deal().activeQuests[0].questOrderID, "deal-6");
    EXPECT_TRUE(deal().CanClaim(0));
    EXPECT_EQ(deal().activeQuests[5].questOrderID, "deal-1");
  }
  // Fewer steps cannot be matched to the old ones. Awake pays the two finished steps and starts
  // again with five, on the same days and with the pass still active.
  settings().questConfigArray.resize(5);
  {
    MenuRun menu(March(3));
    menu.Frames(60);
    EXPECT_TRUE(menu.Has<UnclaimedGiftPopupComp>());
    EXPECT_EQ(CurrencyData::Get().goldCoin, gold + prizes[0] + prizes[1]);
    EXPECT_EQ(deal().activeQuests.size(), 5u);
    EXPECT_EQ(deal().eventPeriodTimer.endTimeTicks, end);
    EXPECT_TRUE(deal().grandDealPassActivated);
  }
  Complete(0);
  settings().enabled = false;
  MenuRun menu(March(3));
  menu.Frames(60);
  // The first prize was paid once with the old steps and once with the new ones, hence twice.
  EXPECT_EQ(CurrencyData::Get().goldCoin, gold + 2 * prizes[0] + prizes[1]);
  EXPECT_FALSE(data.inActiveSession || data.tutorialShown);

  settings().enabled = true;
  data.tutorialShown = true;
  // Still in the same week. The pass came back when the deal was switched off, and the new session
  // takes it.
  MenuRun again(March(4));
  again.Frames(60);
  EXPECT_TRUE(deal().grandDealPassActivated) << "most of its steps were still to come";
}

}  // namespace
