/*
 * Copies the steps and the state of two events as they are at the call, so what is taken before a
 * level's result is counted does not follow it afterwards.
 */
#include "Game-Meta/Events/EventsInReports.h"

#include "Game-Meta/AdventurersGift/AdventurersGift.h"
#include "Game-Meta/WipeOut/WipeOutData.h"

namespace Game {

EventsInReports EventsInReports::Now() {
  const WipeOutData& wipeOut = WipeOutData::Get();
  return {.adventurersGiftStep = AdventurersGiftData::GetStepIndexForAnalyticsEvent(),
          .isWipeOutActive = wipeOut.IsWipeOutCurrentlyBeingPlayed(),
          .wipeOutStep = wipeOut.StepForReports()};
}

}  // namespace Game
