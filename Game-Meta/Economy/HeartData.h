#pragma once
#include "app/SaveRecord.h"
#include "services/Clock.h"

namespace Game {

enum class HeartState { Limited, Unlimited };
VES_ENUM(HeartState, Limited, Unlimited)

// The lives that levels cost. They come back one after the other; for some time they may be unlimited. Only `State`
// marks the document by itself.
struct HeartData : SaveRecord<HeartData> {
  int currentAmount = 0;
  bool loseHeartOnNewSession = false;  // from a level's start to its end: left unfinished, it costs a heart
  Vesko::DateTimeTimer renewalTimer;
  Vesko::DateTimeTimer unlimitedTimer;
  int unclaimedUnlimitedHeartByMinutes = 0;  // becomes unlimited time at the first update that knows how late it is
  HeartState heartStateInLastCheck = HeartState::Limited;

  static int GetMaxAmount();
  bool IsMaxed() const { return currentAmount == GetMaxAmount(); }
  bool CanPlay(int required) { return currentAmount >= required || State() == HeartState::Unlimited; }
  void Earn(int amount);
  void Spend(int amount);
  void EarnUnlimitedHeart(Vesko::TimeSpan);  // unlimited times add up
  HeartState State();                        // reports a change, once
  Vesko::TimeSpan RenewalTimeLeft() const { return renewalTimer.GetTimeLeft().time; }
  Vesko::TimeSpan UnlimitedTimeLeft() const { return unlimitedTimer.GetTimeLeftOfFirst(); }
  void Update(Vesko::TimeSpan renewalInterval);

  void FreshInstall();
  void OnAfterPlayerLoad();
};
VES_FIELDS(HeartData, currentAmount, loseHeartOnNewSession, renewalTimer, unlimitedTimer,
           unclaimedUnlimitedHeartByMinutes, heartStateInLastCheck)

struct HeartSettings {
  int maxAmount = 0;
  int heartRequiredToPlay = 0;  // also what one rewarded ad gives
  int renewalTimeInMinutes = 0;
  int initialInfiniteHeartTimeInMinutes = 0;
  int heartWithMoneyPriceInGold = 0;  // of a full refill

  void Check() const;
};
VES_FIELDS(HeartSettings, maxAmount, heartRequiredToPlay, renewalTimeInMinutes, initialInfiniteHeartTimeInMinutes,
           heartWithMoneyPriceInGold)

}  // namespace Game
