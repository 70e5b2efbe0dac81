/*
 * Keeps the rules of the event: who is left at a step, what a win pays, and when a session, a
 * pause or a day ends. StartNewSession opens a session, StepWin and StepFail move it on, and
 * FollowTheClock ends what has run out. A won step waits as StepWin in popupAnimationState until
 * PayStep pays it, so StepWin, StepFail and ResetSession call PayStep before they change anything.
 * The others are not stored, but drawn again from the session's start time.
 */
#include "Game-Meta/WipeOut/WipeOutData.h"

#include <algorithm>

#include "Game-Meta/Economy/Currency.h"
#include "app/ProgressData.h"
#include "app/profile/ProfileAvatar.h"
#include "engine/Random.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

const WipeOutSettings& WipeOutSettings::Get() {
  return GlobalSettings<WipeOutSettings>::Instance();
}

// Steps 1 to 7 are looked up with at(step - 1), and the join popup takes the last prize with
// back(), so both tables need their full length.
void WipeOutSettings::Check() const {
  RefuseNegativeNumbers(*this);
  Refuse(competingPlayerCount == 0, "nobody plays");
  Refuse(remainingOtherPlayerCountPerStep.size() != WipeOutSession::MaxStepCount, "not seven steps with players");
  Refuse(prizeArray.size() != WipeOutSession::MaxStepCount, "not seven prizes");
}

int WipeOutSession::GetRemainingOtherPlayerCount(int step) const {
  const WipeOutSettings& settings = WipeOutSettings::Get();
  int remaining = settings.competingPlayerCount - 1;
  // Draws each step up to this one again and keeps the smallest result. With draws of 28 and 20,
  // the 29 others become 28, then 20. Step 0 draws nothing.
  for (int i = 1; i <= step; ++i) {
    const Vec2i range = settings.remainingOtherPlayerCountPerStep.at(static_cast<std::size_t>(i) - 1);
    remaining = std::min(remaining, generatorFor(i).Range(range.x, range.y));
  }
  return remaining;
}

int WipeOutSession::GetOtherPlayerProfileIdx(int player) const {
  RandomGenerator generator = generatorFor(player);
  return ProfileAvatar::GetRandomOtherPlayerAvatarIndex(generator);
}

// One number gives one seed for as long as the start time stands. The product is unsigned because
// it may overflow, which wraps there but is undefined for int.
RandomGenerator WipeOutSession::generatorFor(int number) const {
  return RandomGenerator(
      static_cast<int>(static_cast<std::uint32_t>(sessionTimer.startTimeTicks) * static_cast<std::uint32_t>(number)));
}

// Steps count from 1: step 0 would wrap to a huge index, and at() would throw.
int WipeOutSession::Prize(int step) const {
  const WipeOutSettings& settings = WipeOutSettings::Get();
  return settings.prizeArray.at(static_cast<std::size_t>(step) - 1) *
         (wipeOutVersion == WipeOutVersion::ExtraCoins ? settings.coinMultiplier : 1);
}

void WipeOutData::OnAfterPlayerLoaded() {
  // While inActiveSession is true, activeSession must hold a value, as
  // IsWipeOutCurrentlyBeingPlayed reads it unchecked.
  if (activeSession)
    activeSession->currentStep = std::clamp(activeSession->currentStep, 0, WipeOutSession::MaxStepCount);
  else
    inActiveSession = false;
}

void WipeOutData::StartNewSession(WipeOutVersion version) {
  activeSession =
      WipeOutSession{.popupAnimationState = WipeOutSession::PopupAnimationState::Initial, .wipeOutVersion = version};
  activeSession->sessionTimer.Start({TimeSpan::kDay});
  dailyQuotaState = DailyQuotaState::InUse;
  inActiveSession = true;
}

int WipeOutData::StepForReports() const {
  return inActiveSession && EventState() == EventVisibility::ShowUnlocked ? activeSession->currentStep : 0;
}

// Usually the popup shows it first. But one can play on before the menu has come to that.
int WipeOutData::PayStep() {
  if (!activeSession || activeSession->popupAnimationState != WipeOutSession::PopupAnimationState::StepWin) return 0;
  // Cleared before the payment, so a second call returns 0. Step 7 reached with one other pays
  // 1000 / 2 = 500.
  activeSession->popupAnimationState = WipeOutSession::PopupAnimationState::None;
  const int step = activeSession->currentStep, share = activeSession->PrizeShare(step);
  if (activeSession->Prize(step) > 0) EarnGold(LastUnlockedLevel(), share, "island_quest");
  return share;
}

void WipeOutData::StepWin() {
  PayStep();
  WipeOutSession& session = *activeSession;
  session.popupAnimationState = WipeOutSession::PopupAnimationState::StepWin;
  session.currentStep = std::min(session.currentStep + 1, WipeOutSession::MaxStepCount);
  session.failOnNewGameSession = false;
  if (session.IsSessionWin() && !periodTimer.IsPeriodOver(TimeProvider::Now())) dailyQuotaState = DailyQuotaState::Won;
  Save();
}

void WipeOutData::StepFail() {
  PayStep();
  WipeOutSession& session = *activeSession;
  session.popupAnimationState = WipeOutSession::PopupAnimationState::Fail;
  session.sessionFailed = true;
  session.failOnNewGameSession = false;
  // The pause is cut at the end of the day: 30 minutes as a rule, but 6:23 after a loss at
  // 23:53:37. Once the day is over there is no pause, and the quota stays as it is.
  if (const TimeSpan dayLeft = periodTimer.TimeLeft(TimeProvider::Now()); dayLeft.ticks > 0) {
    const TimeSpan pause = TimeSpan::FromMinutes(WipeOutSettings::Get().eventFailResetInMinute);
    sessionFailedTimer.Start({std::min(pause.ticks, dayLeft.ticks)});
    dailyQuotaState = DailyQuotaState::Lose;
  }
  Save();
}

void WipeOutData::ResetSession() {
  PayStep();
  activeSession.reset();
  inActiveSession = false;
  dailyQuotaState = DailyQuotaState::Available;
}

void WipeOutData::FollowTheClock() {
  // A restart changes the start time and so the others. A concluded session keeps its own, or the
  // share of its prize could change.
  if (IsWipeOutCurrentlyBeingPlayed() && !TimeProvider::IsFrozen() &&
      BeganWhileClockWasAhead({activeSession->sessionTimer.startTimeTicks}))
    activeSession->sessionTimer.Restart();

  // A session whose end is not yet shown holds the new day back.
  if (!inActiveSession && IsEventPeriodOver(periodTimer)) {
    dailyQuotaState = DailyQuotaState::Available;
    periodTimer.StartDaily(TimeProvider::Now(), 0, 0, 0);
    Save();
  }
  if (dailyQuotaState == DailyQuotaState::Lose && sessionFailedTimer.IsDone()) {
    dailyQuotaState = DailyQuotaState::Available;
    Save();
  }
  // A step that was won is shown and paid before anything is lost.
  if (IsWipeOutCurrentlyBeingPlayed() &&
      activeSession->popupAnimationState != WipeOutSession::PopupAnimationState::StepWin &&
      (activeSession->failOnNewGameSession || activeSession->sessionTimer.IsDone()))
    StepFail();
}

}  // namespace Game
