#include "Game-Meta/Economy/HeartData.h"

#include <algorithm>
#include <cmath>

#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "app/ProgressData.h"
#include "ecs/System.h"
#include "engine/Log.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

void beginUnlimitedHeart(HeartData& data, TimeSpan time) {
  const TimeSpan left = data.UnlimitedTimeLeft();
  SDK::AnalyticsUtils::UnlimitedHeartEarned(LastUnlockedLevel(), time.TotalMinutes(), left.TotalMinutes());
  data.unlimitedTimer.Start(left + time);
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

// As long as the clock shows when the player left, new time would begin then.
void HeartData::EarnUnlimitedHeart(TimeSpan time) {
  if (TimeProvider::IsFrozen())
    unclaimedUnlimitedHeartByMinutes += static_cast<int>(std::ceil(time.TotalMinutes()));
  else
    beginUnlimitedHeart(*this, time);
}

HeartState HeartData::State() {
  const HeartState state = unlimitedTimer.IsDone() ? HeartState::Limited : HeartState::Unlimited;
  if (state == heartStateInLastCheck) return state;
  heartStateInLastCheck = state;
  if (state == HeartState::Unlimited)
    SDK::AnalyticsUtils::UnlimitedHeartBegin(LastUnlockedLevel());
  else
    SDK::AnalyticsUtils::UnlimitedHeartEnd(LastUnlockedLevel());
  Save();
  return state;
}

void HeartData::Update(TimeSpan renewalInterval) {
  // After a crash a frozen clock is older than the timers: lives would be given away.
  if (TimeProvider::IsFrozen()) return;
  if (unclaimedUnlimitedHeartByMinutes > 0)
    beginUnlimitedHeart(*this, TimeSpan::FromMinutes(std::exchange(unclaimedUnlimitedHeartByMinutes, 0)));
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
  Refuse(heartRequiredToPlay > maxAmount, "a level needs more lives than anybody can have");
}

// The first time begins at once: a new player has left at no other.
void HeartData::FreshInstall() {
  const HeartSettings& settings = GlobalSettings<HeartSettings>::Instance();
  currentAmount = settings.maxAmount;
  beginUnlimitedHeart(*this, TimeSpan::FromMinutes(settings.initialInfiniteHeartTimeInMinutes));
}

void HeartData::OnAfterPlayerLoad() {
  // Who leaves a level while lives are unlimited loses none, also if that time is over when he returns.
  if (loseHeartOnNewSession) Spend(heartStateInLastCheck == HeartState::Unlimited ? 0 : 1);
  Update(TimeSpan::FromMinutes(GlobalSettings<HeartSettings>::Instance().renewalTimeInMinutes));
}

}  // namespace Game
