/*
 * Keeps the count of bonuses still under way from falling below zero, and logs it when one too
 * many is taken off.
 */
#include "Game/Scripts/Level/LevelContext.h"

#include "engine/Log.h"

namespace Game {

VES_BEHAVIOURS(PrefabReferences)

void LevelState::DecreaseCollectingTime() {
  // From 1 it goes to 0 and returns. From 0 it gets to -1, which is logged and set back.
  if (--collectingTimeCount >= 0) return;
  Log::Error("Collecting time lock count is below zero!");
  collectingTimeCount = 0;
}

}  // namespace Game
