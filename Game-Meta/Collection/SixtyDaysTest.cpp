/*
 * Plays sixty days of two seasons that follow each other, with a simulated player who presses what
 * the menu offers, and compares the coins gained with what the season data says was earned.
 * pressNext does one step per call, and pressAll repeats it until the menu has been quiet for a
 * while. paidBy works out the sum due for one season from its records. The test runs these in each
 * session and checks the balance afterwards.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Collection/AlbumPopup.h"
#include "Game-Meta/Collection/MainMenuSystemCollection.h"
#include "Game-Meta/Collection/PiecePackOpenSystem.h"
#include "Game-Meta/Collection/TestSeason.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "core/tutorial/Highlight.h"
#include "core/ui/Popups.h"
#include "tests/MenuRun.h"

namespace Game {
namespace {

// What a player does who presses all that can be pressed. False: nothing is left.
bool pressNext(MenuRun& menu) {
  if (menu.Has<PiecePackOpenPopupComp>()) {
    const Ref<UI::ButtonMono> claim = menu.The<PiecePackOpenPopupComp>().claimButtonMono;
    // While the button is hidden the pack still counts as something to do, so the result below
    // keeps pressAll waiting for it.
    if (claim->Owner().ActiveInHierarchy()) menu.Click(claim);
    return true;
  }
  const bool isLesson = menu.Has<Tutorial::HighlightUIComp>();
  const Entity top = UI::PopupStack::Topmost(menu.GetWorld());
  if (!top.IsAlive()) {
    const CollectionPopupButtonComp tab = menu.The<CollectionPopupButtonComp>();
    // In a lesson the tab is pressed even without its notification.
    if (!isLesson && !tab.notificationGo->ActiveSelf()) return false;
    menu.Click(tab.buttonMono);
    menu.Frames(60);  // its bar catches up
    return true;
  }
  if (top.HasComponent<GiftBoxOpenPopupComp>()) {
    menu.Tap(GetGameObject(top));
    return true;
  }
  if (top.HasComponent<CollectionPopupComp>()) {
    const CollectionPopupComp album = top.GetComponent<CollectionPopupComp>();
    // Order of choice: the info button in a lesson, else the first card that can be claimed, else
    // evolving. With none of them the album is closed below, as other popups are.
    Ref<UI::ButtonMono> next = isLesson ? album.infoButton : nullptr;
    menu.GetWorld().Q().For([&](const CardUICompCollection& card) {
      if (!next && card.claimButtonGo->ActiveSelf()) next = card.buttonMono;
    });
    if (!next && album.evolveGo->ActiveSelf()) next = album.evolveButton;
    if (next) {
      menu.Click(next);
      menu.Frames(20);
      return true;
    }
  }
  top.GetComponent<UI::PopupComp>().closePopup = true;
  return true;
}

void pressAll(MenuRun& menu) {
  // Quiet frames in a row. One press sets the count back to 0, so something that appears after 59
  // of them is still dealt with.
  int quietFrames = 0;
  for (int frame = 0; quietFrames < 60; ++frame) {
    ASSERT_LT(frame, 20000) << "the menu never comes to rest";
    quietFrames = pressNext(menu) ? 0 : quietFrames + 1;
    menu.Frames(1);
  }
}

// As the records say it.
int paidBy(const SeasonSettings& settings, const SeasonData& data) {
  constexpr int kCards = 2, kCardCoins = 100;
  // Each form left behind stands for its grand prize and both cards. With currentMascotIdx 1 and
  // one claimed card that is the grand prize and 2 * 100 coins, multiplied for level 0, and 100
  // coins multiplied for level 1.
  int coins = 0;
  for (int level = 0; level < data.currentMascotIdx; ++level)
    coins += settings.Multiplied(settings.coinGrandPrize, level) + kCards * settings.Multiplied(kCardCoins, level);
  if (data.finalFormGiftClaimed) return coins;
  for (const auto& [id, card] : data.cardDataDict)
    if (card.giftClaimed) coins += settings.Multiplied(kCardCoins, data.currentMascotIdx);
  return coins;
}

// Sessions at any hour, a clock that is turned back twice, and a list that loses its season for some days.
TEST(CollectionSeason, SixtyDaysPayAllAndNothingTwice) {
  const DateTime start = DateTime::FromDate(2026, 6, 1);
  BeginTestSeason();
  auto& info = GlobalSettings<CollectionSettings>::Instance().seasons;
  auto& list = GlobalSettings<CollectionRemoteSettings>::Instance().seasonSettingsList;
  info.push_back(info[0]);
  info[1].seasonId = "second";
  list.push_back(list[0]);
  list[1].seasonId = "second";
  for (int i = 0; i < 2; ++i) {
    // The first season runs from day 0 to day 29, the second from day 30 to day 59, which leaves a
    // day without a season between them.
    list[static_cast<std::size_t>(i)].startTimeDateTick = start.AddDays(i * 30).ticks;
    list[static_cast<std::size_t>(i)].endTimeDateTick = start.AddDays(i * 30 + 29).ticks;
  }
  const auto all = list;
  CollectionData& data = CollectionData::Get();
  data = {.collectionDataResetFlag = true};
  const int before = GoldCoin::Instance().RealValue();

  SharedRandom().Seed(7);
  double day = 0.4;
  for (int session = 0; day < 60; ++session, day += Random::Range(0.1f, 1.9f)) {
    if (session == 9 || session == 40) day -= 2;
    // This empties the settings themselves, as list is a reference to them; the copy in all brings
    // the seasons back from day 15 on.
    list = 12 <= day && day < 15 ? std::vector<SeasonSettings>() : all;
    data.AddUnclaimedPiecePack(
        session % 3 == 0 ? GiftType::EpicPiecePackCollection : GiftType::CommonPiecePackCollection, 1, "test");
    MenuRun menu(start + TimeSpan::FromDays(day));
    pressAll(menu);
    // An ASSERT that fails in pressAll leaves only pressAll, so the test has to stop itself.
    if (testing::Test::HasFatalFailure()) return;
    const std::string now = CollectionRemoteSettings::Get().GetCurrentPeriodSeasonId();
    EXPECT_TRUE(data.activeSeasonId == now || now.empty()) << "day " << day;
    EXPECT_EQ(data.HasUnclaimedPacks(), !data.IsInActiveSeason()) << "day " << day;
    int paid = 0;
    for (const SeasonSettings& season : all)
      if (data.seasonDataDict.contains(season.seasonId))
        paid += paidBy(season, data.seasonDataDict.at(season.seasonId));
    // A running total, so a gift paid twice or not at all shows in the session where it happens.
    ASSERT_EQ(GoldCoin::Instance().RealValue() - before, paid) << "day " << day;
  }
  EXPECT_GT(data.seasonDataDict.at("second").currentMascotIdx, 0) << "or this test has tried little";
}

}  // namespace
}  // namespace Game
