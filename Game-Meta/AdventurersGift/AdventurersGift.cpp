/*
 * Keeps the number of levels won in a row, which decides the boosters for the next one. While
 * there is a streak, putting a level at stake raises resetStepsOnNewSession; a win lowers it and
 * adds a step, and an auto-fill prize lowers it without adding one. A flag that is still up when
 * the menu's banner system awakes costs the player the streak, as LoseSuitcase does directly.
 */
#include "Game-Meta/AdventurersGift/AdventurersGift.h"

#include <algorithm>

#include "Game-Meta/SessionEvent/SessionEventData.h"
#include "app/ProgressData.h"
#include "ecs/System.h"
#include "engine/Routine.h"
#include "services/AnalyticsUtils.h"

using namespace Vesko;

namespace Game {

const AdventurersGiftSettings& AdventurersGiftSettings::Get() {
  return GlobalSettings<AdventurersGiftSettings>::Instance();
}

AdventurersGiftStep AdventurersGiftSettings::Step(int step) const {
  // Steps count from 1 and the array from 0. With four steps, 1 to 4 are found, while 0, 5 or a
  // negative number gives a step without boosters.
  return step > 0 && step <= TotalStepCount() ? adventurersGiftStepArray[static_cast<std::size_t>(step) - 1]
                                              : AdventurersGiftStep();
}

int AdventurersGiftSettings::MoreOfEach(int step) {
  return step > 0 ? SessionEventData::PrizeAmount(PrizeType::MoreBoosterWhileAdventurersGiftActive, 0) : 0;
}

void AdventurersGiftSettings::Check() const {
  RefuseNegativeNumbers(*this);
  Refuse(adventurersGiftStepArray.empty(), "there are no steps");
}

EventVisibility AdventurersGiftData::EventState() {
  const AdventurersGiftSettings& settings = AdventurersGiftSettings::Get();
  return VisibilityAt(settings.enable, 0, settings.unlockLevel);
}

int AdventurersGiftData::GetStepIndexForAnalyticsEvent() {
  return IsOpen() ? Get().currentAdventurersGiftStepIndex : 0;
}

void AdventurersGiftData::IncreaseStepIndex() {
  // With four steps, a fifth win in a row leaves the index at 4, so the player keeps the last
  // step's gift.
  currentAdventurersGiftStepIndex =
      std::min(currentAdventurersGiftStepIndex + 1, AdventurersGiftSettings::Get().TotalStepCount());
}

void AdventurersGiftData::ResetStep() {
  // The step last shown goes back too. If it stayed at 1, the first win of a new streak could
  // appear as a stitch that was already full.
  currentAdventurersGiftStepIndex = oldStepIdxToProgressAnimation = 0;
  resetStepsOnNewSession = false;
}

void AdventurersGiftData::LoseStreak() {
  // Reported before the reset, which would turn the lost count into 0.
  SDK::AnalyticsUtils::AdventurersGiftStreakLost(LastUnlockedLevel(), currentAdventurersGiftStepIndex);
  ResetStep();
}

// What a level's start, its win and giving up mean to the streak.
void SuitcaseIsAtStake(Ecs::SystemManager&) {
  AdventurersGiftData& gift = AdventurersGiftData::Get();
  // Without a streak there is nothing to lose, and a raised flag would later report a lost streak
  // of 0.
  if (gift.HasStreak()) gift.resetStepsOnNewSession = true;
}

void FillSuitcase(Ecs::SystemManager&) {
  AdventurersGiftData& gift = AdventurersGiftData::Get();
  // Before the lesson, or while the event isn't open, a win adds no step and leaves the flag
  // alone.
  if (!gift.tutorialShown || !gift.IsOpen()) return;
  gift.resetStepsOnNewSession = false;
  gift.IncreaseStepIndex();
  SDK::AnalyticsUtils::AdventurersGiftStepReached(LastUnlockedLevel(), gift.currentAdventurersGiftStepIndex);
}

bool IsSuitcaseAtStake() {
  return AdventurersGiftData::Get().HasStreak() && !SessionEventData::IsActivePrize(PrizeType::AdventurersGiftAutoFill);
}

// A prize that fills it outlasts a lost level.
void KeepFilledSuitcase(Ecs::SystemManager&) {
  if (SessionEventData::IsActivePrize(PrizeType::AdventurersGiftAutoFill))
    AdventurersGiftData::Get().resetStepsOnNewSession = false;
}

Routine LoseSuitcase(Ecs::World&) {
  AdventurersGiftData::Get().LoseStreak();
  co_return;
}

}  // namespace Game
