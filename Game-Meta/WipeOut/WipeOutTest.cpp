/*
 * Plays the event through the menu and through levels: a test sets clock and data, lets frames
 * pass, taps, and then looks at popups, coins and the session. Session and coins live in global
 * data that the game code changes as well, so tests compare coins with an amount read just before,
 * or set it themselves. Where the lesson would be in the way, tutorialShown is set before the menu
 * opens. Animations and popups take time, so the number of frames between a tap and a check
 * matters.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Events/EventButton.h"
#include "Game-Meta/WipeOut/WipeOutMenu.h"
#include "Game-Meta/WipeOut/WipeOutPopup.h"
#include "app/TimeManager.h"
#include "core/ui/Popups.h"
#include "tests/LevelRun.h"
#include "tests/MenuRun.h"

namespace Game {
namespace {

using Quota = WipeOutData::DailyQuotaState;
using State = WipeOutSession::PopupAnimationState;

// A fixed moment, so that no result depends on the clock of the machine. One day later is past the
// end of a session that began here.
const DateTime kNoon = DateTime::FromDate(2026, 3, 10, 12);
constexpr int kEnough = 900;  // frames until any animation has ended

struct WipeOutMenu : testing::Test {
  WipeOutMenu() {
    TestTimeProvider::SetDateTime(kNoon);
    OpenAlone<WipeOutSettings>();
    data.FollowTheClock();
  }
  // Looked up at each call and not kept, as frames and taps in between may change what is in the
  // menu.
  static const EventButtonComp& Button() {
    return MenuRun::GetWorld().Q().Include<EventButtonCompWipeOut>().Singleton().GetComponent<EventButtonComp>();
  }
  WipeOutData& data = WipeOutData::Get();
};

TEST_F(WipeOutMenu, TheLessonLeadsIntoTheFirstSession) {
  MenuRun menu(kNoon);
  menu.Frames(60);
  EXPECT_EQ(Button().timerText->text, "START");
  TapOn("PlayButton");  // lies in the dark
  // During the lesson a tap on the play button does nothing; the event's own button leads on.
  EXPECT_FALSE(menu.Has<JoinPopupCompWipeOut>());
  TapOn("EventButtonWipeOut");
  menu.Frames(60);
  menu.Tap(menu.The<JoinPopupCompWipeOut>().joinButton->Owner());
  EXPECT_TRUE(data.inActiveSession);
  menu.Frames(1);
  // A session lasts a day. Joining counts at once, while the text on the button is checked a frame
  // later.
  EXPECT_EQ(Button().timerText->text, "1d 0h");
  menu.Frames(300);
  // By now the search has counted up to the full number of players.
  EXPECT_EQ(menu.The<SearchPlayerPopupCompWipeOut>().playerCountText->text, "30/30");
  TapOn("TapToContinueTextGo");
  menu.Frames(2);
  EXPECT_TRUE(menu.Has<WipeOutPopupComp>() && menu.Has<InfoPopupCompWipePopup>());
  EXPECT_TRUE(data.tutorialShown);
  EXPECT_FALSE(FindObject("TutorialCanvas"));
}

// The time becomes known while he looks at it.
TEST_F(WipeOutMenu, WhoClosesItAsTheLessonBeginsIsTaughtAfterwards) {
  // The menu is loaded by hand here, not by MenuRun with a time, because it has to begin while the
  // clock is still frozen.
  TimeManager::Freeze();
  ASSERT_TRUE(Scenes::Load("MainMenu"));
  Scenes::EnterLoaded();
  MenuRun::Frames(60);
  TapOn("EventButtonWipeOut");
  MenuRun::Frames(60);
  TestTimeProvider::SetDateTime(kNoon);
  MenuRun::Frames(30);
  TapOn("CloseButton");
  // Long enough for a lesson that went on without its popup to mark itself as shown, which it must
  // not do.
  MenuRun::Frames(600);
  EXPECT_FALSE(data.tutorialShown);
  TapOn("EventButtonWipeOut");
  MenuRun::Frames(60);
  EXPECT_TRUE(MenuRun::Has<JoinPopupCompWipeOut>());
}

TEST_F(WipeOutMenu, AWonStepIsPaidOnceAndShown) {
  data.tutorialShown = true;
  data.StartNewSession(WipeOutVersion::Default);
  data.StepWin();
  data.StepWin();
  // Read after both wins, so whatever they changed is already in it, and just the share of step 2
  // may be added.
  const int coins = CurrencyData::Get().goldCoin, share = data.activeSession->PrizeShare(2);
  ASSERT_GT(share, 0);
  MenuRun menu(kNoon);
  menu.Frames(2);
  // The coins are there after two frames, long before the animation that shows them has ended.
  EXPECT_EQ(CurrencyData::Get().goldCoin, coins + share);
  menu.Frames(kEnough);
  EXPECT_EQ(menu.The<CheckpointReachedPopupCompWipeOut>().earningPrizeText->text, fmt::format("<coin> {}", share));
  TapOn("Confirm");
  menu.Frames(60);
  EXPECT_EQ(UI::PopupStack::Count(menu.GetWorld()), 0);

  // Opened a second time, the popup shows step 2 of 7 and must leave the coins alone.
  TapOn("EventButtonWipeOut");
  menu.Frames(60);
  EXPECT_EQ(menu.The<WipeOutPopupComp>().currentStepTexts[0]->text, "2/7");
  EXPECT_EQ(CurrencyData::Get().goldCoin, coins + share);
}

// Until the time is known the menu shows no step, but one can play on.
TEST_F(WipeOutMenu, ItsEndWaitsForWhatLiesOverThePopup) {
  data.tutorialShown = true;
  data.StartNewSession(WipeOutVersion::Default);
  MenuRun menu(kNoon);
  WipeOutPopupSystem::SpawnWipeOutPopup(menu.GetWorld());
  // The popup doesn't give way to the one that tells the end while its own animation runs, so that
  // has to be over first.
  menu.Frames(kEnough);
  menu.Tap(menu.The<WipeOutPopupComp>().infoButton->Owner());
  menu.Frames(60);
  const Entity rules = UI::PopupStack::Topmost(menu.GetWorld());
  // The session's time is up now, but the rules lie on top, and the popup below them has to wait.
  TestTimeProvider::SetDateTime(kNoon.AddDays(1));
  menu.Frames(60);
  EXPECT_TRUE(UI::PopupStack::IsTopmost(rules));
  rules.GetComponent<UI::PopupComp>().closePopup = true;
  menu.Frames(60);
  // Looked up anew: once the rules were closed, the old popup was destroyed and another spawned in
  // its place.
  EXPECT_TRUE(menu.The<WipeOutPopupComp>().timesUpPanel->ActiveSelf());
}

TEST_F(WipeOutMenu, AStepIsPaidBeforeTheNextTakesItsPlace) {
  const int coins = CurrencyData::Get().goldCoin;
  // Nobody opens a popup between the steps here, so the share of step 2 has to be paid by whatever
  // comes next, be it a win or a loss.
  for (const bool winsNext : {true, false}) {
    data.StartNewSession(WipeOutVersion::Default);
    data.StepWin();
    data.StepWin();
    const int before = CurrencyData::Get().goldCoin;
    if (winsNext)
      data.StepWin();
    else
      data.StepFail();
    EXPECT_EQ(CurrencyData::Get().goldCoin - before, data.activeSession->PrizeShare(2));
  }
  // The check in the loop would also hold for a share of 0. This one makes sure that something was
  // paid at all.
  EXPECT_GT(CurrencyData::Get().goldCoin, coins);
}

// A day may have passed: he would have lost at once, and the entrance fee with it.
TEST_F(WipeOutMenu, NobodyJoinsBeforeTheTimeIsKnown) {
  data.tutorialShown = true;
  MenuRun menu(kNoon);
  menu.Frames(60);  // the reminder of the day
  TimeManager::Freeze();
  menu.Frames(2);
  menu.Tap(menu.The<JoinPopupCompWipeOut>().joinButton->Owner());
  // With the clock frozen the tap is ignored and the popup stays open, so the same button can be
  // tapped again once the time is known.
  EXPECT_FALSE(data.inActiveSession);
  TestTimeProvider::SetDateTime(kNoon.AddDays(1));
  menu.Frames(2);
  menu.Tap(menu.The<JoinPopupCompWipeOut>().joinButton->Owner());
  menu.Frames(2);
  EXPECT_TRUE(data.IsWipeOutCurrentlyBeingPlayed());
}

TEST_F(WipeOutMenu, WhoCannotPayTheWayInSeesTheShop) {
  data.tutorialShown = true;
  GlobalSettings<WipeOutSettings>::Instance().wipeOutVersion = WipeOutVersion::ExtraCoins;
  int& coins = CurrencyData::Get().goldCoin;
  // Joining this version costs 50. With 49 he stays out and keeps 49 % 50 = 49; with 50 he is in
  // and 50 % 50 = 0 are left.
  for (const int owned : {49, 50}) {
    coins = owned;
    MenuRun menu(kNoon);
    menu.Frames(60);  // the reminder of the day
    menu.Click(menu.The<JoinPopupCompWipeOut>().joinExtraCoinButton);
    EXPECT_EQ(data.inActiveSession, owned == 50);
    EXPECT_EQ(coins, owned % 50);
  }
  EXPECT_EQ(data.activeSession->wipeOutVersion, WipeOutVersion::ExtraCoins);
}

TEST_F(WipeOutMenu, InALevelAWinIsAStepAndGivingUpIsTheEnd) {
  // One red snake and one red hole, so that a single drag wins the level.
  constexpr auto kLevel = R"({ "name": "One snake", "time": 20, "difficulty": "Easy", "board": ["..R", "...", "..."],
    "legend": { "R": {"hole": "Red"} }, "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"} ] })";
  data.StartNewSession(WipeOutVersion::Default);
  {
    LevelRun run(kLevel);
    run.Press({1, 0});
    // The first touch already sets this mark, and the win takes it back.
    EXPECT_TRUE(data.activeSession->failOnNewGameSession);
    run.Lift();
    run.Drag("a.head 2,2");
    EXPECT_EQ(data.activeSession->currentStep, 1);
    EXPECT_FALSE(data.activeSession->failOnNewGameSession);
  }
  // No popup has told of the win in this test, so it is cleared by hand before the next level
  // begins.
  data.activeSession->popupAnimationState = State::None;
  LevelRun run(kLevel);
  // A touch without a move: the level has begun, but is not won.
  run.Press({1, 0});
  run.Lift();
  run.Click("Restart");
  run.Frames(60);
  run.Click("GiveUp");  // first the page that tells of it
  run.Frames(30);
  EXPECT_FALSE(data.activeSession->sessionFailed);
  run.Click("GiveUp");
  // Only the second tap, on that page, ends the session.
  EXPECT_TRUE(data.activeSession->sessionFailed);
  run.Frames(kEnough);
  EXPECT_FALSE(run.GetWorld().Q().Include<WipeOutPopupComp>().IsEmpty());
  EXPECT_EQ(data.dailyQuotaState, Quota::Lose);
  TapOn("TapToContinueText");
  run.Frames(60);
  EXPECT_FALSE(FindBehaviour<LevelController>()->State().levelStarted) << "it begins anew";
}

}  // namespace
}  // namespace Game
