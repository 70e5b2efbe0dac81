/*
 * Plays one small level to each of four ends and checks that all events which count wins in a row
 * agree on whether it was lost. Play brings the level to its end, GiveUp goes through the pages
 * between failing and the final popup, and a short visit to the menu follows. Only then are the
 * events' records compared.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/LevelEnd/LevelFailedPlayOnUISystem.h"
#include "core/ui/Popups.h"
#include "tests/AllEvents.h"
#include "tests/LevelRun.h"

using namespace Vesko;

namespace Game {
namespace {

enum class End { Won, WonAfterPlayingOn, GivenUp, Left };

constexpr auto kOneSnake = R"({ "name": "One snake", "time": 20, "difficulty": "Easy",
  "board": ["..R", "...", "..."], "legend": { "R": {"hole": "Red"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"} ] })";

// Through all pages that tell what is lost, and past what is shown of it.
void GiveUp(LevelRun& run) {
  const auto top = [&] { return UI::PopupStack::Topmost(run.GetWorld()); };
  const auto isOffered = [&] { return top().HasComponent<LevelFailedPlayOnPopupComp>(); };
  // The limit of nine turns an offer that never stops into a failed check below instead of an
  // endless loop.
  for (int page = 0; page < 9 && isOffered(); ++page) {
    run.Click("giveUpButton");
    run.Frames(30);
  }
  EXPECT_EQ(GetGameObject(top()).name, "WipeOutPopup");
  run.Frames(60);
  run.Click("CloseButton");
  // Watches frame by frame, since an offer that came up for a moment and went again would be
  // missed by one look at the end.
  for (int frame = 0; frame < 60; ++frame) {
    EXPECT_FALSE(isOffered()) << "who has given up can't play on";
    run.Frames(1);
  }
  EXPECT_EQ(GetGameObject(top()).name, "LevelFailed");
}

void Play(End end) {
  LevelRun run(kOneSnake);
  // This drag moves the snake without finishing the level. For End::Left the function returns
  // here, and the run is destroyed with the level still open.
  run.Drag("a.head 1,1");
  if (end == End::Left) return;
  if (end != End::Won) {
    LevelEndDetectionSystem::ForceFail(run.GetWorld());
    run.Frames(90);
  }
  if (end == End::GivenUp) return GiveUp(run);
  if (end == End::WonAfterPlayingOn) {
    run.Click("playOnButton");
    run.Frames(30);
  }
  // Won comes here straight from the first drag, WonAfterPlayingOn after a forced failure; the
  // same move wins both.
  run.Drag("a.head 2,2");
}

// Whatever counts levels won in a row says the same: only who gives up or leaves has lost.
TEST(Streaks, AreLostByGivingUpAndByLeaving) {
  for (const End end : {End::Won, End::WonAfterPlayingOn, End::GivenUp, End::Left}) {
    SCOPED_TRACE(static_cast<int>(end));
    // Set again for each end, so that what the previous one won or spent does not carry over.
    ProgressData::Get().lastUnlockedLevel = 1;
    CurrencyData::Get().goldCoin = 10000;
    JoinAllEvents();
    Play(end);
    {
      MenuRun menu(TimeProvider::Now());
      menu.Frames(2);
    }
    const bool isWon = end == End::Won || end == End::WonAfterPlayingOn;
    const AppleHuntSessionData& hunt = AppleHuntData::Get().sessionData;
    EXPECT_EQ(hunt.collectedApple, isWon ? 11 : 1);
    EXPECT_EQ(hunt.streakIdx, isWon ? 3 : 0);
    EXPECT_EQ(AdventurersGiftData::Get().currentAdventurersGiftStepIndex, isWon ? 3 : 0);
    EXPECT_EQ(WinFrenzyData::Get().IsActive(), isWon);
    EXPECT_EQ(WinFrenzyData::Get().winCountAfterActive, isWon ? 3 : 0);
    // Here a loss does not go back to 0 as in the other events: the step stays at 2 and
    // sessionFailed tells of the loss.
    EXPECT_EQ(WipeOutData::Get().activeSession->currentStep, isWon ? 3 : 2);
    EXPECT_EQ(WipeOutData::Get().activeSession->sessionFailed, !isWon);
    // No loss may still be waiting for a later session, or the same level could cost a streak
    // twice.
    EXPECT_FALSE(hunt.resetStreakOnNewSession || AdventurersGiftData::Get().resetStepsOnNewSession ||
                 WinFrenzyData::Get().loseEvent || WipeOutData::Get().activeSession->failOnNewGameSession);
  }
}

}  // namespace
}  // namespace Game
