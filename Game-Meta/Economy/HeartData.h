#pragma once
#include "app/SaveRecord.h"
#include "services/Clock.h"

namespace Game {

enum class HeartState { Limited, Unlimited };
VES_ENUM(HeartState, Limited, Unlimited)

// The lives that levels cost.
struct HeartData : SaveRecord<HeartData> {
  int currentAmount = 0;
  bool loseHeartOnNewSession = false;  // from a level's start to its end: left unfinished, it costs a heart
  Vesko::DateTimeTimer renewalTimer;
  Vesko::DateTimeTimer unlimitedTimer;
  int unclaimedUnlimitedHeartByMinutes = 0;  // becomes unlimited time at the next update
  HeartState heartStateInLastCheck = HeartState::Limited;
};
VES_FIELDS(HeartData, currentAmount, loseHeartOnNewSession, renewalTimer, unlimitedTimer,
           unclaimedUnlimitedHeartByMinutes, heartStateInLastCheck)

}  // namespace Game
