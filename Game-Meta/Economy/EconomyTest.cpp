/*
 * Checks the rules of lives, gold and prices without any scene. The Hearts tests drive a fake
 * clock through Pass, which moves the time, lets the player data follow and then updates the lives
 * with a 30 minute interval. The remaining tests follow amounts through earning, launching and
 * arriving, and look at the limits at both ends.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/Heart.h"
#include "Game-Meta/Economy/HeartData.h"
#include "app/PlayerData.h"
#include "app/ProgressData.h"
#include "app/TimeManager.h"
#include "engine/Preferences.h"
#include "services/Settings.h"

using namespace Game;
using namespace Vesko;

namespace {

class Hearts : public testing::Test {
 protected:
  Hearts() {
    GlobalSettings<HeartSettings>::Instance() = {.maxAmount = 5, .renewalTimeInMinutes = 30};
    TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, 1, 12));
    hearts = {};
    // The record was just emptied, so its renewal timer has no duration yet. This first update
    // starts it at noon, and the tests count their minutes from there.
    Pass(0);
  }
  void Pass(double minutes) {
    TestTimeProvider::AddDateTime(TimeSpan::FromMinutes(minutes));
    PlayerData::FollowTheClock();
    hearts.Update(TimeSpan::FromMinutes(30));
  }
  HeartData& hearts = HeartData::Get();
};

TEST_F(Hearts, ComeBackOneByOne) {
  hearts.currentAmount = 2;
  // 75 minutes hold two full intervals of 30, so 2 lives become 4. The 15 minutes left over count
  // towards the next, which leaves 15 to wait.
  Pass(75);
  EXPECT_EQ(hearts.currentAmount, 4);
  EXPECT_DOUBLE_EQ(hearts.RenewalTimeLeft().TotalMinutes(), 15);
  Pass(6000);
  EXPECT_EQ(hearts.currentAmount, 5);
  // The update that filled the lives left part of an interval on the timer. This one finds them
  // full and restarts it, so the life spent next takes the whole 30 minutes.
  Pass(0);
  hearts.Spend(1);
  Pass(29);
  EXPECT_EQ(hearts.currentAmount, 4) << "no time piles up while they are full";
  Pass(1);
  EXPECT_EQ(hearts.currentAmount, 5);
  hearts.Spend(9);
  EXPECT_EQ(hearts.currentAmount, 0);
}

TEST_F(Hearts, AreUnlimitedForAWhile) {
  hearts.EarnUnlimitedHeart(TimeSpan::FromMinutes(20));
  hearts.EarnUnlimitedHeart(TimeSpan::FromMinutes(60));
  // The second gift is added to what is left of the first: 20 + 60 = 80.
  EXPECT_DOUBLE_EQ(hearts.UnlimitedTimeLeft().TotalMinutes(), 80);
  EXPECT_TRUE(hearts.CanPlay(1)) << "with none in hand";
  Pass(79);
  // Each update during unlimited time fills the lives up to the maximum and restarts the renewal
  // timer.
  EXPECT_EQ(hearts.currentAmount, 5);
  hearts.currentAmount = 0;
  // Minute 80 ends the unlimited time. Only one minute of renewal has passed since the last
  // restart, so no life has come back.
  Pass(1);
  EXPECT_FALSE(hearts.CanPlay(1));
  Pass(500);
  hearts.EarnUnlimitedHeart(TimeSpan::FromMinutes(60));
  // Time that ran out long ago must not be subtracted from the new gift.
  EXPECT_DOUBLE_EQ(hearts.UnlimitedTimeLeft().TotalMinutes(), 60);
}

TEST_F(Hearts, AnUnfinishedLevelCostsOne) {
  hearts.currentAmount = 3;
  hearts.loseHeartOnNewSession = true;
  hearts.OnAfterPlayerLoad();
  EXPECT_EQ(hearts.currentAmount, 2);
  EXPECT_FALSE(hearts.loseHeartOnNewSession);
  EXPECT_FALSE(LevelData::Get().forceEnterToLevelFlag);
}

TEST_F(Hearts, ALevelThatWasLeftInUnlimitedTimeCostsNone) {
  hearts.EarnUnlimitedHeart(TimeSpan::FromMinutes(10));
  Pass(0);
  // This check does more than assert: State records Unlimited as the last state seen, and
  // OnAfterPlayerLoad reads that record to decide whether the level costs a life.
  ASSERT_EQ(hearts.State(), HeartState::Unlimited);
  hearts.loseHeartOnNewSession = true;
  TimeManager::Freeze();
  hearts.OnAfterPlayerLoad();
  // By 12:15 the ten minutes are over, but the life at stake was already settled on loading, at a
  // cost of 0.
  TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, 1, 12, 15));
  Pass(0);
  EXPECT_EQ(hearts.State(), HeartState::Limited);
  EXPECT_EQ(hearts.currentAmount, 5);
}

TEST_F(Hearts, ComeInTimeAfterTheClockWasTurnedBack) {
  for (const double minutesBack : {10.0, 24 * 60.0, 365 * 24 * 60.0, 56 * 365 * 24 * 60.0}) {
    hearts = {.currentAmount = 2};
    Pass(0);
    // The renewal timer now began in the future. The wait may still be no longer than one
    // interval, and 30 more minutes must bring exactly one life.
    Pass(-minutesBack);
    EXPECT_LE(hearts.RenewalTimeLeft().TotalMinutes(), 30) << minutesBack;
    Pass(30);
    EXPECT_EQ(hearts.currentAmount, 3) << minutesBack;
    hearts.EarnUnlimitedHeart(TimeSpan::FromMinutes(20));
    Pass(-minutesBack);
    EXPECT_DOUBLE_EQ(hearts.UnlimitedTimeLeft().TotalMinutes(), 20) << minutesBack;
  }
}

// The game crashed at noon, and was last left at ten: there its clock stands until the server has answered.
TEST_F(Hearts, AreNotGivenAwayAfterACrash) {
  hearts.EarnUnlimitedHeart(TimeSpan::FromMinutes(10));
  Pass(15);
  hearts.currentAmount = 1;
  const DateTime noon = TimeProvider::Now();
  TestTimeProvider::AddDateTime(TimeSpan::FromHours(-2));
  Preferences::SetText("TimeSyncManager.LastSavedFrozenDateNow", std::to_string(TimeProvider::Now().ticks));
  TimeManager::Freeze();
  // The clock stands at 10:15, before the unlimited time began at 12:00. Update returns early
  // while it is frozen, so neither lives nor timers change.
  hearts.OnAfterPlayerLoad();
  TestTimeProvider::SetDateTime(noon);
  // At 12:16 only 16 of the 30 renewal minutes have passed, so the single life stays single.
  Pass(1);
  EXPECT_EQ(hearts.currentAmount, 1);
}

TEST_F(Hearts, FlyToTheirCounter) {
  hearts.currentAmount = 4;
  Heart& heart = Heart::Instance();
  heart.Earn(3);
  EXPECT_EQ(heart.RealValue(), 5);
  // 4 + 3 is capped at 5 with an overflow of 2, so the counter shows 5 + 2 - 3 = 4 until lives
  // arrive.
  EXPECT_EQ(heart.DisplayValue(), 4);
  for (int left = heart.StartAnimateAll(); left > 0; --left) heart.EndAnimate(1);
  EXPECT_EQ(heart.DisplayValue(), 5);
  EXPECT_TRUE(heart.AllAnimated());
}

TEST(GoldCoin, IsOwnedBeforeItIsShown) {
  CurrencyBase& gold = GoldCoin::Instance();
  gold.RealValue() = 50;
  gold.Increase(100, true);
  EXPECT_EQ(CurrencyData::Get().goldCoin, 150);
  EXPECT_EQ(gold.DisplayValue(), 50);
  EXPECT_EQ(gold.StartAnimateAll(), 100);
  gold.EndAnimate(40);
  // Of the 100 launched, 60 are still in the air: 150 - 60 = 90.
  EXPECT_EQ(gold.DisplayValue(), 90);
  gold.Decrease(800);
  EXPECT_EQ(gold.RealValue(), 0);
}

TEST(FlyingAmount, ThatIsForgottenOnItsWayHoldsUpNothing) {
  FlyingAmount keys{.notAnimatedPart = 3};
  keys.StartAnimateAll();
  keys.ForgetFlights();
  // A late arrival after the flights were forgotten must not push the flying amount below zero.
  keys.EndAnimate(3);
  EXPECT_TRUE(keys.AllAnimated());
}

TEST(EconomySettings, TheLastPriceStays) {
  const EconomySettings settings{.revivePrices = {200, 350}};
  // Fail counts start at 1, and counts beyond the list keep its last price, so the ninth costs
  // 350.
  for (const auto& [failCount, price] : {std::pair(1, 200), {2, 350}, {9, 350}})
    EXPECT_EQ(settings.GetRevivePrice(failCount), price);
}

}  // namespace
