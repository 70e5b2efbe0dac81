/*
 * Turns the course of a level into apples and streak. A flag in the session marks the streak as at
 * stake; a win clears it, and if it is still set in the main menu, the streak is lost there.
 * Giving up takes the streak at once.
 */
#include "Game-Meta/AppleHunt/AppleHuntData.h"
#include "app/ProgressData.h"
#include "ecs/System.h"
#include "engine/Routine.h"
#include "services/AnalyticsUtils.h"

// What a level's start, its win and giving up mean to the hunt.
namespace Game {

using namespace Vesko;

void AppleStreakIsAtStake(Ecs::SystemManager&) {
  if (AppleHuntData::EventState() == EventVisibility::ShowUnlocked)
    AppleHuntData::Get().sessionData.resetStreakOnNewSession = true;
}

void CollectApples(Ecs::SystemManager&) {
  if (!AppleHuntData::IsCounting()) return;
  AppleHuntSessionData& session = AppleHuntData::Get().sessionData;
  const int before = session.collectedApple, oldStreak = session.streakIdx;
  // Apples are given before the streak rises, so a win is paid at the index the level was played
  // with. If the index does not rise afterwards, the win is reported as a protected tier.
  session.GiveAppleByStreak();
  session.IncreaseStreak();
  session.resetStreakOnNewSession = false;

  const int level = LastUnlockedLevel(), gained = session.collectedApple - before;
  const int streak = session.streakIdx, total = session.collectedApple, order = session.GetPlayerOrder();
  SDK::AnalyticsUtils::AppleHuntAppleCollected(level, gained, streak, total, order);
  if (streak == oldStreak)
    SDK::AnalyticsUtils::AppleHuntTierProtected(level, gained, streak, total, order);
  else
    SDK::AnalyticsUtils::AppleHuntTierUp(level, gained, streak, total, order);
}

bool IsAppleStreakAtStake() {
  return AppleHuntData::IsCounting() && AppleHuntData::Get().sessionData.streakIdx > 0;
}

Routine LoseAppleStreak(Ecs::World&) {
  AppleHuntSessionData& session = AppleHuntData::Get().sessionData;
  SDK::AnalyticsUtils::AppleHuntTierReset(LastUnlockedLevel(), session.collectedApple, session.GetPlayerOrder());
  session.LoseStreak();
  co_return;
}

}  // namespace Game
