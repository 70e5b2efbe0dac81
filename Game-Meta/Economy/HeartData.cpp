#include "Game-Meta/Economy/HeartData.h"

#include <algorithm>

#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "app/ProgressData.h"
#include "ecs/System.h"
#include "engine/Log.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

int levelNo() {
  return ProgressData::Get().lastUnlockedLevel;
}

}  // namespace

// Steps of a level
void HeartIsAtStake(Ecs::SystemManager&) {
  HeartData::Get().loseHeartOnNewSession = true;
}
void HeartIsSafe(Ecs::SystemManager&) {
  HeartData::Get().loseHeartOnNewSession = false;
}
void SpendHeart(Ecs::SystemManager&) {
  HeartData::Get().Spend(1);
}

int HeartData::GetMaxAmount() {
  return SeasonPassData::Get().IsSeasonPassActivated() ? SeasonPassSettings::Get().maxHealth
                                                       : GlobalSettings<HeartSettings>::Instance().maxAmount;
}

void HeartData::Earn(int amount) {
  currentAmount = std::min(currentAmount + amount, GetMaxAmount());
}

void HeartData::Spend(int amount) {
  loseHeartOnNewSession = false;
  currentAmount = std::max(currentAmount - amount, 0);
  LevelData::Get().forceEnterToLevelFlag = false;
}

void HeartData::EarnUnlimitedHeart(TimeSpan time) {
  const TimeSpan left = UnlimitedTimeLeft();
  SDK::AnalyticsUtils::UnlimitedHeartEarned(levelNo(), time.TotalMinutes(), left.TotalMinutes());
  unlimitedTimer.Start(left + time);
}

HeartState HeartData::State() {
  const HeartState state = unlimitedTimer.IsDone() ? HeartState::Limited : HeartState::Unlimited;
  if (state == heartStateInLastCheck) return state;
  heartStateInLastCheck = state;
  if (state == HeartState::Unlimited)
    SDK::AnalyticsUtils::UnlimitedHeartBegin(levelNo());
  else
    SDK::AnalyticsUtils::UnlimitedHeartEnd(levelNo());
  Save();
  return state;
}

void HeartData::Update(TimeSpan renewalInterval) {
  // After a crash a frozen clock is older than the timers: lives would be given away.
  if (TimeProvider::IsFrozen()) return;
  // The clock was turned back, or the player travelled west: no life would come until it has caught up.
  for (DateTimeTimer* timer : {&renewalTimer, &unlimitedTimer})
    if (timer->startTimeTicks > TimeProvider::Now().ticks) timer->Restart();

  if (unclaimedUnlimitedHeartByMinutes > 0) {
    EarnUnlimitedHeart(TimeSpan::FromMinutes(unclaimedUnlimitedHeartByMinutes));
    unclaimedUnlimitedHeartByMinutes = 0;
  }
  if (renewalTimer.durationTicks != renewalInterval.ticks) {
    Log::Info("[HeartData] HeartRenewalTimer is not set or changed, setting to {0}", renewalInterval.TotalSeconds());
    renewalTimer.Start(renewalInterval);
  }

  const int max = GetMaxAmount();
  const bool isUnlimited = !unlimitedTimer.IsDone();
  if (isUnlimited || currentAmount >= max) {  // no renewal time piles up
    currentAmount = max;
    renewalTimer.Restart();
  } else if (const int renewed = renewalTimer.GetTimePassed().numberOfTimesCompleted; renewed > 0) {
    renewalTimer.ResetCompleteNumber();
    Earn(renewed);
  }
}

void HeartSettings::Check() const {
  RefuseNegativeNumbers(*this);
  Refuse(maxAmount == 0, "nobody could play without a life");
}

void HeartData::FreshInstall() {
  const HeartSettings& settings = GlobalSettings<HeartSettings>::Instance();
  currentAmount = settings.maxAmount;
  EarnUnlimitedHeart(TimeSpan::FromMinutes(settings.initialInfiniteHeartTimeInMinutes));
}

void HeartData::OnAfterPlayerLoad() {
  if (loseHeartOnNewSession) Spend(1);
  Update(TimeSpan::FromMinutes(GlobalSettings<HeartSettings>::Instance().renewalTimeInMinutes));
}

}  // namespace Game
