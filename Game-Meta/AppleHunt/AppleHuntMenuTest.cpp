/*
 * Plays the hunt through a running main menu: frames pass, buttons are tapped, popups are closed,
 * and the tests look at what is on screen and in the player's data. The fixture begins a session
 * at kStart on the shared hunt, and a test then bends that session before it opens a MenuRun. The
 * time given to the MenuRun decides whether the one-day session still runs or is over.
 */
#include <gtest/gtest.h>

#include "Game-Meta/AppleHunt/AppleHuntMainMenuSystem.h"
#include "Game-Meta/AppleHunt/AppleHuntPopup.h"
#include "Game-Meta/Collection/AutoPiecePackGiveLock.h"
#include "Game-Meta/Collection/TestSeason.h"
#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Events/EventButton.h"
#include "Game-Meta/Events/Leaderboard.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "core/ui/Popups.h"
#include "services/Settings.h"
#include "tests/MenuRun.h"

using namespace Vesko;

namespace Game {
namespace {

const DateTime kStart = DateTime::FromDate(2026, 3, 10, 12);

// The player is in a hunt, and at a level at which there is nothing else yet.
struct AppleHuntMenu : testing::Test {
  // The clock is set first, because StartNewSession starts the timer from it. The member hunt is
  // already bound when this body runs, though it is declared below.
  AppleHuntMenu() {
    TestTimeProvider::SetDateTime(kStart);
    OpenAlone<AppleHuntSettings>();
    hunt.tutorialShown = true;
    hunt.StartNewSession();
    hunt.OnAfterPlayerLoaded();
  }
  static void CloseTopmost(MenuRun& menu) {
    UI::PopupStack::Topmost(menu.GetWorld()).GetComponent<UI::PopupComp>().closePopup = true;
    menu.Frames(60);
  }
  const EventButtonComp& Button(MenuRun& menu) {
    return menu.GetWorld().Q().Include<EventButtonCompAppleHunt>().Singleton().GetComponent<EventButtonComp>();
  }
  AppleHuntData& hunt = AppleHuntData::Get();
};

TEST_F(AppleHuntMenu, PaysReachedGiftsOnceAndShowsThemAfterwards) {
  auto& settings = GlobalSettings<AppleHuntSettings>::Instance();
  settings.giftSteps = {{1, 10, GiftGroup::SingleGift(GiftType::Coin, 5)},
                        {2, 20, GiftGroup::SingleGift(GiftType::Coin, 7)},
                        {3, 30, GiftGroup::SingleGift(GiftType::Coin, 9)}};
  // The first two steps take 10 and 20 of the 35 apples and pay 5 + 7 = 12 coins; the remaining 5
  // stand against the 30 of the third.
  hunt.sessionData.collectedApple = 35;
  MenuRun menu(kStart);
  EXPECT_EQ(Button(menu).timerText->text, "1d 0h");
  EXPECT_TRUE(Button(menu).exclamationMarkGO->ActiveSelf());
  const int coins = CurrencyData::Get().goldCoin;
  const AutoPiecePackGiveLock& packs = *menu.GetWorld().GetInjection<AutoPiecePackGiveLock>();
  // The second opening finds nothing new: the coins stay at 12 more than before, and no gift popup
  // follows.
  for (const int reward : {12, 0}) {
    EXPECT_TRUE(packs.IsOpen());
    StartCoroutine(menu.GetWorld(), AppleHuntPopupSystem::ShowLeaderboard(menu.GetWorld()));
    menu.Frames(2);
    EXPECT_FALSE(packs.IsOpen()) << "they would open before the leaderboard";
    // Checked after two frames, long before the bar has filled: the coins are paid when the popup
    // opens, not when the animation gets there.
    EXPECT_EQ(CurrencyData::Get().goldCoin, coins + 12);
    menu.Frames(240);
    EXPECT_EQ(menu.The<AppleHuntPopupComp>().giftProgressText->text, "5/30");
    // The 19 rivals and the player.
    EXPECT_EQ(menu.GetWorld().Q().Include<PlayerCardComp>().NumberOfEntities(), 20);
    CloseTopmost(menu);
    EXPECT_EQ(menu.Has<UnclaimedGiftPopupComp>(), reward > 0);
    if (reward > 0) CloseTopmost(menu);
  }
  EXPECT_FALSE(Button(menu).exclamationMarkGO->ActiveSelf());
}

TEST_F(AppleHuntMenu, ASessionEndsWithTheGiftOfThePlace) {
  for (const int place : {1, 5}) {
    hunt.StartNewSession();
    hunt.completedSessionRanks.clear();
    auto& rivals = hunt.sessionData.otherPlayers;
    rivals.resize(5);
    // Finished rivals collect no more, so the places set up here hold when the menu lets them play
    // on.
    for (OtherPlayerAppleHunt& rival : rivals) rival.state = OtherPlayerStateAppleHunt::Finished;
    hunt.sessionData.collectedApple = 10;
    // Ties stand ahead of the player: four rivals with 10 apples put him fifth, four with 9 leave
    // him first. The rival with none is behind him both times.
    for (int i = 0; i < 4; ++i) rivals[static_cast<std::size_t>(i)].collectedApple = place == 1 ? 9 : 10;
    rivals[4].collectedApple = 0;

    MenuRun menu(kStart.AddDays(1));
    menu.Frames(60);
    UI::PopupStack::Topmost(menu.GetWorld()).GetComponent<UI::PopupComp>().closePopup = true;  // that it is over
    menu.Frames(3);
    TapOn("EventButtonAppleHunt");  // what it would open comes by itself
    menu.Frames(60);
    ASSERT_EQ(menu.GetWorld().Q().Include<AppleHuntPopupComp>().NumberOfEntities(), 1);
    EXPECT_TRUE(menu.The<AppleHuntPopupComp>().finishState->ActiveSelf());
    // The rank is recorded only after the leaderboard is closed.
    EXPECT_TRUE(hunt.completedSessionRanks.empty());
    CloseTopmost(menu);
    EXPECT_EQ(hunt.completedSessionRanks, std::vector{place});
    EXPECT_EQ(menu.Has<ChestGiftPopupComp>(), place == 1);
    EXPECT_EQ(menu.Has<UnclaimedGiftPopupComp>(), place == 5);
    EXPECT_NE(menu.The<CongratsGiftPopupCompAppleHunt>().rankText->text.find(std::to_string(place)), std::string::npos);
    EXPECT_EQ(hunt.sessionData.collectedApple, 1) << "the next one is on";
    CloseTopmost(menu);
    CloseTopmost(menu);  // that a new one begins
    EXPECT_FALSE(hunt.IsSessionOver());
    EXPECT_FALSE(menu.Systems().Get<MainMenuScheduleSystem>().HasRunningTask());
    // The next round begins its session at kStart again; begun a day later, it would not be over
    // when the menu opens.
    TestTimeProvider::SetDateTime(kStart);
  }
}

// The next gift is made where nobody sees it: the finished hunt shows the place in its stead.
TEST_F(AppleHuntMenu, ALessonMayLastLongerThanTheHunt) {
  hunt.tutorialShown = false;
  MenuRun menu(kStart);
  menu.Frames(180);
  // The lesson has begun a session of one day, so after two days it is over while the lesson still
  // waits for the tap. The leaderboard must open all the same, or the lesson would never go on.
  TestTimeProvider::SetDateTime(kStart.AddDays(2));
  menu.Frames(2);
  TapOn("EventButtonAppleHunt");
  menu.Frames(60);
  EXPECT_TRUE(menu.Has<AppleHuntPopupComp>());
}

TEST_F(AppleHuntMenu, APackMayBeTheNextGiftOrThatOfThePlace) {
  BeginTestSeason();
  auto& settings = GlobalSettings<AppleHuntSettings>::Instance();
  const GiftGroup pack = GiftGroup::SingleGift(GiftType::CommonPiecePackCollection, 1);
  for (auto& step : settings.giftSteps) step.gift = pack;
  for (auto& place : settings.rankGifts) place.gift = pack;
  // Exactly enough for the first step, so opening the leaderboard on the first day pays one pack.
  hunt.sessionData.collectedApple = settings.giftSteps.front().necessaryAppleCount;
  for (const int day : {0, 1}) {
    MenuRun menu(kStart.AddDays(day));
    if (day == 0)
      StartCoroutine(menu.GetWorld(), AppleHuntPopupSystem::ShowLeaderboard(menu.GetWorld()));
    else
      menu.Frames(60), CloseTopmost(menu);  // that it is over
    menu.Frames(240);
    ASSERT_TRUE(menu.Has<AppleHuntPopupComp>());
    CloseTopmost(menu);
    EXPECT_TRUE(menu.Has<UnclaimedGiftPopupComp>()) << "what was reached, or the gift of the place";
  }
}

TEST_F(AppleHuntMenu, ALostStreakIsShownOnce) {
  hunt.sessionData.streakIdx = hunt.lastShownStreakIdxOnMainMenu = 3;
  hunt.sessionData.resetStreakOnNewSession = true;
  MenuRun menu(kStart);
  menu.Frames(2);
  EXPECT_EQ(hunt.sessionData.streakIdx, 0);
  // The streak is gone at once, but the button keeps the old multiplier, index 3, until the
  // animation hides the text.
  EXPECT_EQ(menu.The<EventButtonCompAppleHunt>().multiplierText->text, "x20");
  menu.Frames(60);
  EXPECT_EQ(menu.The<EventButtonCompAppleHunt>().multiplierText->text, "x1");
  // No task is left, so the change is not played a second time.
  EXPECT_FALSE(menu.Systems().Get<MainMenuScheduleSystem>().HasRunningTask());
}

}  // namespace
}  // namespace Game
