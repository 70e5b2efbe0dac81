#include "Game-Meta/Events/EventsInReports.h"

#include "Game-Meta/AdventurersGift/AdventurersGift.h"

namespace Game {

EventsInReports EventsInReports::Now() {
  return {.adventurersGiftStep = AdventurersGiftData::GetStepIndexForAnalyticsEvent()};
}

}  // namespace Game
