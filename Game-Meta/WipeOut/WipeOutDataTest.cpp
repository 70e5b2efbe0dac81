/*
 * Plays sessions against a clock that is set by hand, and checks how many others remain, what is
 * refused, and when the quota opens again. The fixture starts the day with FollowTheClock before
 * it joins, since a loss measures its pause against that day. Tests then move time with Wait, win
 * or lose steps, and stand in for the popups: they set popupAnimationState to None for a step that
 * was shown, and call ShowEnd for a session that was left.
 */
#include "Game-Meta/WipeOut/WipeOutData.h"

#include <gtest/gtest.h>

#include "app/PlayerData.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {
namespace {

using Quota = WipeOutData::DailyQuotaState;
using State = WipeOutSession::PopupAnimationState;

// Somebody joins on the 10th of March at 09:41:37.
struct WipeOutTest : testing::Test {
  WipeOutTest() {
    Wait(0);
    data.FollowTheClock();
    data.StartNewSession(WipeOutVersion::Default);
  }
  // Hours count from the moment of joining, not from the last call: Wait(15) twice stays at
  // 00:41:37 of the next day, and a negative number sets the clock back.
  void Wait(double hours) {
    TestTimeProvider::SetDateTime(joined + TimeSpan::FromMinutes(hours * 60));
    PlayerData::FollowTheClock();
    data.FollowTheClock();
  }
  void WinSteps(int count) {
    // Each win pays the one before it. The last is marked as shown without being paid.
    for (int i = 0; i < count; ++i) data.StepWin();
    data.activeSession->popupAnimationState = State::None;  // shown
  }
  void ShowEnd() { data.inActiveSession = false; }

  const DateTime joined = DateTime::FromDate(2026, 3, 10, 9, 41, 37);
  WipeOutData& data = WipeOutData::Get();
};

TEST_F(WipeOutTest, ItsStartDecidesHowManyDropOut) {
  // The numbers below hold for the default tables, so these are put back first.
  GlobalSettings<WipeOutSettings>::Instance() = {};
  const WipeOutSession& session = *data.activeSession;
  std::vector<int> others;
  for (int step = 0; step <= WipeOutSession::MaxStepCount; ++step)
    others.push_back(session.GetRemainingOtherPlayerCount(step));
  // These follow from the joining time, the seed and the way Range draws. A change to one of them
  // would give running sessions other opponents and other shares.
  EXPECT_EQ(others, (std::vector{29, 28, 20, 19, 10, 5, 4, 1})) << "saved sessions depend on it";
  EXPECT_EQ(session.GetOtherPlayerProfileIdx(3), session.GetOtherPlayerProfileIdx(3));
  EXPECT_EQ(session.PrizeShare(7), 1000 / (others[7] + 1));

  // A later step that could have more players than the one before keeps those who were there.
  GlobalSettings<WipeOutSettings>::Instance().remainingOtherPlayerCountPerStep[4] = {40, 50};
  // Index 4 belongs to step 5. It now draws at least 40, so the 10 of step 4 remain.
  EXPECT_EQ(session.GetRemainingOtherPlayerCount(5), others[4]);
}

TEST_F(WipeOutTest, RefusesTablesThatRulesCannotLiveWith) {
  using Change = void (*)(WipeOutSettings&);
  EXPECT_NO_THROW(WipeOutSettings().Check());
  for (const Change change : {Change([](WipeOutSettings& one) { one.prizeArray.pop_back(); }),
                              Change([](WipeOutSettings& one) { one.remainingOtherPlayerCountPerStep.clear(); }),
                              Change([](WipeOutSettings& one) { one.competingPlayerCount = 0; })}) {
    WipeOutSettings settings;
    change(settings);
    EXPECT_ANY_THROW(settings.Check());
  }
}

TEST_F(WipeOutTest, OneIsWonADay) {
  // One win more than there are steps: the eighth must leave currentStep at 7.
  WinSteps(8);
  EXPECT_EQ(data.activeSession->currentStep, 7);
  EXPECT_EQ(data.dailyQuotaState, Quota::Won);
  Wait(15);  // after midnight, but the player has not seen it
  EXPECT_EQ(data.dailyQuotaState, Quota::Won);
  ShowEnd();
  Wait(15);
  EXPECT_EQ(data.dailyQuotaState, Quota::Available);
}

TEST_F(WipeOutTest, WhoLosesWaitsAWhileOrUntilMidnight) {
  struct Case {
    double hours, pause;
  };
  // A loss at 10:41:37 waits the full half hour. One at 23:53:37 waits until midnight, about 0.106
  // hours. Each is checked 3 minutes before and after the stated pause.
  for (const auto& [hours, pause] : {Case{1, 0.5}, Case{14.2, 0.1}}) {
    data.StartNewSession(WipeOutVersion::Default);
    // The second round starts with the clock at 1.55 hours, so the start is set back to give both
    // rounds the same one.
    data.activeSession->sessionTimer.startTimeTicks = joined.ticks;
    Wait(hours);
    data.StepFail();
    ShowEnd();
    Wait(hours + pause - 0.05);
    EXPECT_EQ(data.dailyQuotaState, Quota::Lose) << hours;
    Wait(hours + pause + 0.05);
    EXPECT_EQ(data.dailyQuotaState, Quota::Available) << hours;
    if (hours > 14) break;
  }
}

TEST_F(WipeOutTest, EndsAfterADayOrWithALevelThatIsLeft) {
  WinSteps(2);
  Wait(23.9);
  EXPECT_FALSE(data.activeSession->sessionFailed);
  data.StepWin();
  Wait(24.1);
  EXPECT_FALSE(data.activeSession->sessionFailed) << "the step was won in time, and is not yet shown and paid";
  data.activeSession->popupAnimationState = State::None;
  // The time is the same as before. What has changed is that no won step is waiting, so the
  // session may now run out.
  Wait(24.1);
  EXPECT_TRUE(data.activeSession->sessionFailed);
  EXPECT_EQ(data.activeSession->popupAnimationState, State::Fail);

  data.StartNewSession(WipeOutVersion::Default);
  // No time passes here, so the flag alone has to end the session.
  data.activeSession->failOnNewGameSession = true;
  data.FollowTheClock();
  EXPECT_TRUE(data.activeSession->sessionFailed);
}

TEST_F(WipeOutTest, AClockThatWasAheadChangesNothingAboutAWonPrize) {
  WinSteps(7);
  const std::int64_t others = data.activeSession->sessionTimer.startTimeTicks;
  // The start must stay, because the share of the seventh prize is worked out from it.
  Wait(-24 * 60);
  EXPECT_EQ(data.activeSession->sessionTimer.startTimeTicks, others);
}

TEST_F(WipeOutTest, AClockThatWasAheadKeepsNobodyOut) {
  data.StepFail();
  ShowEnd();
  Wait(-24 * 60);  // two months back
  // The first call lets the jump be noticed, and the second lets an hour pass, which is longer
  // than the pause of 30 minutes.
  Wait(-24 * 60 + 1);
  EXPECT_EQ(data.dailyQuotaState, Quota::Available);

  data.StartNewSession(WipeOutVersion::Default);
  Wait(-24 * 90);
  // The clock still reads earlier than when this session was joined. It ends because its day was
  // started again at the jump, and 25 hours have passed since.
  Wait(-24 * 90 + 25);
  EXPECT_TRUE(data.activeSession->sessionFailed);
}

// Wins, losses and levels that are left, with a clock that runs, jumps ahead and is set back.
TEST_F(WipeOutTest, NobodyIsEverKeptOutForLong) {
  // The fixed seed makes each run the same, so a failing visit can be found again.
  RandomGenerator random(5);
  double hours = 0;
  for (int visit = 0; visit < 3000; ++visit) {
    // One visit in 50 jumps by up to 2000 hours either way; the others come within 8 hours of the
    // last.
    hours += random.Range(0, 50) == 0 ? random.Range(-2000.0f, 2000.0f) : random.Range(0.0f, 8.0f);
    Wait(hours);
    if (data.dailyQuotaState == Quota::Available && !data.inActiveSession)
      data.StartNewSession(WipeOutVersion::Default);
    else if (data.IsWipeOutCurrentlyBeingPlayed())
      random.Range(0, 8) > 0 ? data.StepWin() : data.StepFail();
    if (!data.inActiveSession) continue;
    WipeOutSession& session = *data.activeSession;
    session.popupAnimationState = State::None;
    if (session.IsSessionConcluded()) ShowEnd();
    if (random.Range(0, 30) > 0) continue;
    // Three days without a level are enough for an open session to run out, be shown and make room
    // for a new day.
    for (int day = 0; day < 3; ++day) {
      Wait(hours += 24);
      session.popupAnimationState = State::None;
      if (session.IsSessionConcluded()) ShowEnd();
    }
    // ShowEnd may have come after the last Wait, and the quota opens only when the clock is
    // followed again.
    Wait(hours);
    ASSERT_EQ(data.dailyQuotaState, Quota::Available) << "after visit " << visit;
  }
}

}  // namespace
}  // namespace Game
