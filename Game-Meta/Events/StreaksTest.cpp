#include <gtest/gtest.h>

#include "Game-Meta/AdventurersGift/AdventurersGift.h"
#include "Game-Meta/AppleHunt/AppleHuntData.h"
#include "Game-Meta/Economy/CurrencyData.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "app/ProgressData.h"
#include "tests/LevelRun.h"
#include "tests/MenuRun.h"

using namespace Vesko;

namespace Game {
namespace {

enum class End { Won, WonAfterPlayingOn, GivenUp, Left };

constexpr auto kOneSnake = R"({ "name": "One snake", "time": 20, "difficulty": "Easy",
  "board": ["..R", "...", "..."], "legend": { "R": {"hole": "Red"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"} ] })";

void Play(End end) {
  LevelRun run(kOneSnake);
  run.Drag("a.head 1,1");
  if (end == End::Left) return;
  if (end != End::Won) {
    LevelEndDetectionSystem::ForceFail(run.GetWorld());
    run.Frames(90);
  }
  if (end == End::WonAfterPlayingOn) {
    run.Click("playOnButton");
    run.Frames(30);
  }
  if (end == End::GivenUp)
    for (int page = 0; page < 5 && FindObject("giveUpButton"); ++page) run.Click("giveUpButton");
  else
    run.Drag("a.head 2,2");
}

// Whatever counts levels won in a row says the same: only who gives up or leaves has lost.
TEST(Streaks, AreLostByGivingUpAndByLeaving) {
  OpenAlone<AppleHuntSettings>();
  GlobalSettings<AdventurersGiftSettings>::Instance().unlockLevel = 1;
  for (const End end : {End::Won, End::WonAfterPlayingOn, End::GivenUp, End::Left}) {
    ProgressData::Get().lastUnlockedLevel = 1;
    CurrencyData::Get().goldCoin = 10000;
    AppleHuntData& hunt = AppleHuntData::Get();
    hunt.tutorialShown = true;
    hunt.StartNewSession();
    hunt.sessionData.streakIdx = 2;
    AdventurersGiftData& gift = AdventurersGiftData::Get();
    gift.tutorialShown = true;
    gift.currentAdventurersGiftStepIndex = 2;

    Play(end);
    const bool isWon = end == End::Won || end == End::WonAfterPlayingOn;
    EXPECT_EQ(hunt.sessionData.collectedApple, isWon ? 11 : 1);
    {
      MenuRun menu(TimeProvider::Now());
      menu.Frames(2);
    }
    const int after = isWon ? 3 : 0;
    EXPECT_EQ(hunt.sessionData.streakIdx, after) << static_cast<int>(end);
    EXPECT_EQ(gift.currentAdventurersGiftStepIndex, after) << static_cast<int>(end);
    EXPECT_FALSE(hunt.sessionData.resetStreakOnNewSession || gift.resetStepsOnNewSession);
  }
}

}  // namespace
}  // namespace Game
