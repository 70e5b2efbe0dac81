/*
 * Plays sixty days of menu visits on a moving clock and counts how many deals and prizes turn up.
 * Each visit adds some finished levels, opens a fresh menu at the current time and lets CloseAll
 * work through its popups and tasks. The data outlives the menus, which is how one visit affects
 * the next.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Gifts/Gift.h"
#include "Game-Meta/GrandDeal/GrandDealData.h"
#include "Game-Meta/Quests/LevelHistory.h"
#include "Game-Meta/SessionEvent/SessionEventData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/ui/Popups.h"
#include "tests/MenuRun.h"

using namespace Game;
using namespace Vesko;

namespace {

// Until nothing is open and nothing goes on any more.
bool CloseAll(MenuRun& menu) {
  // At 0.1 s a step this waits at most 90 s of game time, and asks for ten calm steps in a row, or
  // 1 s. One busy step sets the count back to 0, so a short gap between two popups doesn't pass
  // for the end.
  constexpr int kLongest = 900, kQuiet = 10;
  for (int step = 0, quiet = 0; step < kLongest && quiet < kQuiet; ++step) {
    FrameLoop::Step(0.1f);
    const Entity popup = UI::PopupStack::Topmost(menu.GetWorld());
    const bool isBusy = popup.IsAlive() || menu.Systems().Get<MainMenuScheduleSystem>().HasRunningTask();
    quiet = isBusy ? 0 : quiet + 1;
    if (quiet == kQuiet) return true;
    // Only the topmost popup is told to close, and only on every tenth step, which leaves it a
    // second to go before the next request.
    if (step % 10 == 0 && popup.IsAlive()) popup.GetComponent<UI::PopupComp>().closePopup = true;
  }
  return false;
}

// Somebody comes twice a day for sixty days, plays a little, and buys a deal now and then.
TEST(SixtyDays, DealsAndLuckyTimesTakeTurns) {
  constexpr int kVisits = 120;
  DateTime now = DateTime::FromDate(2026, 3, 1, 18);
  auto& luck = GlobalSettings<SessionEventRemoteSettings>::Instance();
  // A certain prize takes chance out of the count once its condition is met.
  luck.prizingProbabilityAfterConditionMet = 100;
  luck.enableAfterReachedLevel = GlobalSettings<GrandDealRemoteSettings>::Instance().enableAfterReachedLevel = 1;
  GrandDealData::Get().tutorialShown = true;
  int deals = 0, prizes = 0;
  std::int64_t lastDeal = 0, lastPrize = 0;
  for (int visit = 0; visit < kVisits; ++visit, now = now + TimeSpan::FromHours(12)) {
    for (int level = 0; level < 6; ++level)
      QuestLevelSummary::Get().levelDataList.push_back({.levelWon = level != 3, .tryCount = 1, .levelStarted = true});
    MenuRun menu(now);
    // Buys at visits 10, 50 and 90. The last check of the test wants none of these passes left
    // waiting.
    if (visit % 40 == 10) GiftGroup::SingleGift(GiftType::GrandDeal, 1).Claim(menu.GetWorld(), "shop");
    ASSERT_TRUE(CloseAll(menu)) << "visit " << visit;
    const GrandDealData& deal = GrandDealData::Get();
    // The exchange stores the new end time and returns the old one, so a session seen at several
    // visits counts once. Prizes are told apart in the same way, by their start time.
    if (deal.inActiveSession)
      deals += std::exchange(lastDeal, deal.currentSessionData.eventPeriodTimer.endTimeTicks) !=
               deal.currentSessionData.eventPeriodTimer.endTimeTicks;
    const SessionEventData& event = SessionEventData::Get();
    if (event.HasPrize())
      prizes += std::exchange(lastPrize, event.prizeTimer.startTimeTicks) != event.prizeTimer.startTimeTicks;
  }
  EXPECT_EQ(deals, 5) << "each odd week has one";
  EXPECT_GT(prizes, 20);
  EXPECT_EQ(GrandDealData::Get().unactivatedBoughtPassCount, 0);
}

}  // namespace
