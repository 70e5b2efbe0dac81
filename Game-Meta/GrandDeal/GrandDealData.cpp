#include "Game-Meta/GrandDeal/GrandDealData.h"

#include <algorithm>

#include "app/ProgressData.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

double GrandDealSessionData::DaysLeft() const {
  return eventPeriodTimer.TimeLeft(TimeProvider::Now()).TotalMinutes() / (24 * 60);
}

bool GrandDealData::IsUnlocked() {
  const GrandDealRemoteSettings& settings = GrandDealRemoteSettings::Get();
  return settings.enabled && LastUnlockedLevel() >= settings.enableAfterReachedLevel;
}

// A clock that is some weeks behind will be right again before a deal that was paid for has ended. If that ended now,
// the next one would begin in those weeks, and be over with them.
bool GrandDealData::IsSessionOver() {
  constexpr std::int64_t kMostWeeks = 5 * 7 * TimeSpan::kDay;
  const GrandDealSessionData& session = Get().currentSessionData;
  const std::int64_t ahead = (session.eventPeriodTimer.GetStartTime() - TimeProvider::Now()).ticks;
  if (session.grandDealPassActivated && 0 < ahead && ahead <= kMostWeeks) return false;
  return IsEventPeriodOver(session.eventPeriodTimer);
}

void GrandDealData::StartNewSession(const DealWindow& window) {
  const GrandDealRemoteSettings& settings = GrandDealRemoteSettings::Get();
  const GrandDealGroup& group = settings.ChooseGroup(QuestLevelSummary::Get().StartedLevels());
  currentSessionData = {.grandDealPassActivated = currentSessionData.grandDealPassActivated,
                        .activeProductId = group.productId,
                        .discount = group.discount,
                        .coinPrizes = group.coinPrizes};
  for (const auto& [config] : settings.questConfigArray)
    currentSessionData.activeQuests.emplace_back(*config, QuestRunState::Locked);
  currentSessionData.eventPeriodTimer.Start(window.start, window.end - window.start);
  inActiveSession = true;
  SDK::AnalyticsUtils::GrandDealStarted(LastUnlockedLevel(), group.productId, currentSessionData.DaysLeft());
}

// One that ends early, as the clock is behind its start or deals were switched off, has not given all that it was paid
// for. Then the next one is paid, too.
void GrandDealData::EndSession() {
  const GrandDealSessionData& deal = currentSessionData;
  const bool isEarly = TimeProvider::Now() < deal.eventPeriodTimer.GetEndTime();
  const bool hasGivenAll = std::ranges::all_of(deal.activeQuests, &ActiveQuest::claimed);
  if (deal.grandDealPassActivated && isEarly && !hasGivenAll) ++unactivatedBoughtPassCount;
  currentSessionData = {};
  inActiveSession = false;
}

bool GrandDealData::HasOtherSteps() const {
  const std::size_t steps = currentSessionData.activeQuests.size();
  return steps != GrandDealRemoteSettings::Get().questConfigArray.size() ||
         steps > currentSessionData.coinPrizes.size();
}

void GrandDealData::RenewChangedSteps() {
  for (std::size_t i = 0; i < currentSessionData.activeQuests.size(); ++i) {
    ActiveQuest& step = currentSessionData.activeQuests[i];
    ActiveQuest fresh(*GrandDealRemoteSettings::Get().questConfigArray.at(i).questConfig, QuestRunState::Locked);
    if (fresh.questOrderID == step.questOrderID && fresh.questHash == step.questHash) continue;
    if (step.runState == QuestRunState::Completed) {
      fresh.runState = step.runState;
      fresh.claimed = step.claimed;
    }
    step = std::move(fresh);
  }
}

}  // namespace Game
