/*
 * Runs the daily session event, in which a player who meets a condition may win a prize for a
 * limited time. StartNewDay clears the old prize and sets up the conditions from the settings;
 * once the state is Prize, TryToGivePrize rolls for success, draws from the prizes that can be
 * used now, and starts the timer. Other code asks IsActivePrize or PrizeAmount for the effect.
 * Changes to the player's data are saved before the method that made them returns.
 */
#include "Game-Meta/SessionEvent/SessionEventData.h"

#include <algorithm>

#include "Game-Meta/AdventurersGift/AdventurersGift.h"
#include "Game-Meta/AppleHunt/AppleHuntData.h"
#include "Game-Meta/Collection/CollectionData.h"
#include "Game-Meta/Economy/Heart.h"
#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "app/ProgressData.h"
#include "engine/Random.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

namespace {

// Fits at any time, since IsPrizeValid sets no condition for a CoinMultiplier.
constexpr PrizeSettings kWhenNothingElseFits{PrizeType::CoinMultiplier, 2, 10, 100};

// By weight.
PrizeSettings draw(const std::vector<PrizeSettings>& prizes) {
  // Weights need not add up to 100. With 30 and 70, a draw of 29 falls below zero at the first
  // prize; 30 leaves 0 there and goes on to the second. The caller has already removed weights
  // below 1.
  int sum = 0;
  for (const PrizeSettings& prize : prizes) sum += prize.probability;
  int rest = Random::Range(0, sum);
  for (const PrizeSettings& prize : prizes)
    if ((rest -= prize.probability) < 0) return prize;
  return kWhenNothingElseFits;
}

}  // namespace

bool SessionEventData::IsUnlocked() {
  const SessionEventRemoteSettings& settings = SessionEventRemoteSettings::Get();
  return settings.enabled && LastUnlockedLevel() >= settings.enableAfterReachedLevel;
}

bool SessionEventData::IsActivePrize(PrizeType type) {
  const SessionEventData& data = Get();
  return data.HasPrize() && data.activePrizeSettings->prizeType == type;
}

// The caller passes the value that holds without the prize, and so needs no check of its own.
int SessionEventData::PrizeAmount(PrizeType type, int otherwise) {
  return IsActivePrize(type) ? Get().activePrizeSettings->amount : otherwise;
}

bool SessionEventData::IsPrizeValid(PrizeType type) {
  switch (type) {
    case PrizeType::AdventurersGiftAutoFill:
    case PrizeType::MoreBoosterWhileAdventurersGiftActive:
    case PrizeType::EffectiveToolsWhileAdventurersGiftActive:
      return AdventurersGiftData::IsOpen();
    // One running event is enough, as the prize multiplies the currency of both.
    case PrizeType::TovriPassKeyAndAppleMultiplier:
      return AppleHuntData::EventState() == EventVisibility::ShowUnlocked ||
             SeasonPassData::EventState() == EventVisibility::ShowUnlocked;
    case PrizeType::ExtraPieceInPiecePack:
      return CollectionData::IsRunning();
    default:
      return true;
  }
}

bool SessionEventData::TryToGivePrize(ConditionGroup group) {
  if (state != SessionEventState::Prize) return false;
  const SessionEventRemoteSettings& settings = SessionEventRemoteSettings::Get();
  const int level = LastUnlockedLevel();
  // With a probability of 30, a roll of 29 wins and a roll of 30 is a miss. The miss is counted
  // before it is reported, so the first one after a prize is number 1.
  if (Random::Range(0, 100) >= settings.prizingProbabilityAfterConditionMet) {
    SDK::AnalyticsUtils::SessionEventMissed(level, ++prizeMissCount);
    Save();
    return false;
  }
  const auto found = settings.prizeSettingsGroupMap.find(group);
  std::vector<PrizeSettings> prizes;
  // A copy, so that the prizes which do not fit now are removed from this draw and not from the
  // settings.
  if (found != settings.prizeSettingsGroupMap.end()) prizes = found->second.prizeSettingsList;
  std::erase_if(prizes,
                [](const PrizeSettings& prize) { return prize.probability < 1 || !IsPrizeValid(prize.prizeType); });
  const PrizeSettings prize = prizes.empty() ? kWhenNothingElseFits : draw(prizes);

  const TimeSpan duration = TimeSpan::FromMinutes(prize.minute);
  activePrizeSettings = prize;
  prizeTimer.Start(duration);
  prizeMissCount = 0;
  // These two kinds are handed to the hearts and boosters at once, for the same duration as the
  // prize's own timer.
  if (prize.prizeType == PrizeType::UnlimitedHeart) Heart::Instance().EarnUnlimitedHeart(duration);
  if (prize.prizeType == PrizeType::UnlimitedBoosters)
    for (const BoosterType booster : {BoosterType::TailCutterBooster, BoosterType::TimeBooster})
      BoosterData::Get().EarnUnlimitedBooster(booster, duration);
  Save();
  SDK::AnalyticsUtils::SessionEventStarted(level, NameOf(prize.prizeType));
  return true;
}

void SessionEventData::ReInitializeConditions() {
  const SessionEventRemoteSettings& settings = SessionEventRemoteSettings::Get();
  // Both lists are filled in step, so a condition and its group share an index. The reference is
  // used only before the next emplace_back, which may move the elements.
  activeConditions.clear();
  conditionGroups.clear();
  for (const ConditionConfigRemoteSessionEvent& asked : settings.conditionConfigs) {
    const Condition& condition = activeConditions.emplace_back(*asked.conditionConfig);
    conditionGroups.push_back(settings.GetConditionGroup(condition));
  }
}

void SessionEventData::StartNewDay() {
  activePrizeSettings.reset();
  state = SessionEventState::CheckConditions;
  cooldownTimer = {};
  eventPeriodTimer.StartDaily(TimeProvider::Now(), 0, 0, 0);
  ReInitializeConditions();
  Save();
}

const SessionEventRemoteSettings& SessionEventRemoteSettings::Get() {
  return GlobalSettings<SessionEventRemoteSettings>::Instance();
}

ConditionGroup SessionEventRemoteSettings::GetConditionGroup(const Condition& condition) const {
  const auto found = std::ranges::find_if(conditionConfigs,
                                          [&](const auto& asked) { return asked.conditionConfig->id == condition.id; });
  return found == conditionConfigs.end() ? ConditionGroup::None : found->conditionGroup;
}

void SessionEventRemoteSettings::Check() const {
  RefuseNegativeNumbers(*this);
  // The pointer is tested before the id is read through it. ReInitializeConditions relies on this
  // and dereferences it unchecked.
  for (const ConditionConfigRemoteSessionEvent& asked : conditionConfigs)
    Refuse(!asked.conditionConfig || !GetConditionScriptable(asked.conditionConfig->id),
           "a condition is of no known kind");
  for (const ConditionGroup group : {ConditionGroup::Win, ConditionGroup::Lose}) {
    const auto found = prizeSettingsGroupMap.find(group);
    Refuse(found == prizeSettingsGroupMap.end() || found->second.prizeSettingsList.empty(),
           fmt::format("there are no prizes for the group {}", NameOf(group)));
  }
}

}  // namespace Game
