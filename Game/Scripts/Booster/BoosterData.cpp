/*
 * Keeps the player's boosters: how many there are, how long they are unlimited and which are on
 * the way into a level. A single table ties each booster type to its fields, so that the methods
 * work alike for all types. A taken booster stays recorded until it is used up, and is given back
 * at the next load otherwise. Unlimited time that can't begin yet is kept as minutes and started
 * later by AddUnclaimedUnlimitedTimes.
 */
#include "Game/Scripts/Booster/BoosterData.h"

#include <algorithm>
#include <cmath>

#include "app/ProgressData.h"
#include "core/Words.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

// Pointers to members: they name a field without an object, and this->*place->count reads it in
// the record at hand.
struct Place {
  BoosterType type;
  int BoosterData::* count;
  bool BoosterData::* tutorialShown;
  DateTimeTimer BoosterData::* unlimited;
  int BoosterData::* unclaimedMinutes;
  int BoosterData::* onTheWay;
  int ActivatedBoosters::* activated;
};
// A new booster type needs a row here; without one its count reads as 0 and changes to it are
// dropped. Check also demands settings for each row.
constexpr Place kPlaces[] = {
    {BoosterType::TimeBooster, &BoosterData::timeBoosterCount, &BoosterData::timeBoosterTutorialShown,
     &BoosterData::unlimitedTimerTimeBooster, &BoosterData::unclaimedUnlimitedByMinutesTimeBooster,
     &BoosterData::timeBoostersOnTheWay, &ActivatedBoosters::timeBoosterCount},
    {BoosterType::TailCutterBooster, &BoosterData::tailCutterBoosterCount, &BoosterData::tailCutterBoosterTutorialShown,
     &BoosterData::unlimitedTimerTailCutterBooster, &BoosterData::unclaimedUnlimitedByMinutesTailCutterBooster,
     &BoosterData::tailCutterBoostersOnTheWay, &ActivatedBoosters::tailCutterBoosterCount},
};

const Place* placeOf(BoosterType type) {
  const auto* found = std::ranges::find(kPlaces, type, &Place::type);
  return found == std::end(kPlaces) ? nullptr : found;
}

// As long as the clock shows when the player left, new time would begin then; and before his first booster it would
// pass unused.
bool mayBegin(BoosterType type) {
  return !TimeProvider::IsFrozen() && BoosterSettings::Get().IsUnlocked(type);
}

}  // namespace

int BoosterData::GetBoosterCount(BoosterType type) const {
  const Place* place = placeOf(type);
  return place ? this->*place->count : 0;
}

void BoosterData::IncreaseBoosterCount(BoosterType type, int amount) {
  Log::Info("[BoosterData] {0} booster increased by {1}", NameOf(type), amount);
  if (const Place* place = placeOf(type)) this->*place->count += amount;
}

void BoosterData::DecreaseBoosterCount(BoosterType type, int amount) {
  Log::Info("{0} tool used", NameOf(type));
  if (const Place* place = placeOf(type)) this->*place->count = std::max(this->*place->count - amount, 0);
}

// Moves one from the stock to those on the way and saves both together: 3 owned become 2 and 1.
// Had the game ended then, the next load would make 3 of them again.
void BoosterData::TakeForNextLevel(BoosterType type) {
  DecreaseBoosterCount(type, 1);
  if (const Place* place = placeOf(type)) ++(this->*place->onTheWay);
  Save();
}

void BoosterData::UseUpTaken() {
  // The exchange clears the number and returns the old one, so a level without taken boosters
  // causes no save.
  for (const Place& place : kPlaces)
    if (std::exchange(this->*place.onTheWay, 0) > 0) Save();
}

void BoosterData::OnAfterPlayerLoad() {
  // Not saved here. Until the next save the stored record still has them on the way, so loading it
  // again gives the same sum.
  for (const Place& place : kPlaces) this->*place.count += std::exchange(this->*place.onTheWay, 0);
}

bool BoosterData::IsUnlimitedState(BoosterType type) const {
  const Place* place = placeOf(type);
  return place && !(this->*place->unlimited).IsDone();
}

void BoosterData::EarnUnlimitedBooster(BoosterType type, TimeSpan time) {
  const Place* place = placeOf(type);
  if (!place) return;
  // The rest is added before the restart: 10 minutes left and 30 earned make 40. Time that can't
  // begin is rounded up to whole minutes, so 90 seconds are kept as 2.
  if (mayBegin(type))
    (this->*place->unlimited).Start((this->*place->unlimited).GetTimeLeftOfFirst() + time);
  else
    this->*place->unclaimedMinutes += static_cast<int>(std::ceil(time.TotalMinutes()));
}

TimeSpan BoosterData::UnlimitedTimeLeft(BoosterType type) const {
  const Place* place = placeOf(type);
  if (!place) return {};
  return (this->*place->unlimited).GetTimeLeftOfFirst() + TimeSpan::FromMinutes(this->*place->unclaimedMinutes);
}

bool BoosterData::IsTutorialShown(BoosterType type) const {
  const Place* place = placeOf(type);
  return place && this->*place->tutorialShown;
}

void BoosterData::SetTutorialShown(BoosterType type, bool shown) {
  if (const Place* place = placeOf(type)) this->*place->tutorialShown = shown;
}

void BoosterData::AddUnclaimedUnlimitedTimes() {
  for (const Place& place : kPlaces) {
    int& minutes = this->*place.unclaimedMinutes;
    if (minutes <= 0 || !mayBegin(place.type)) continue;
    // The minutes are cleared before they are passed on, so they can't count twice. As mayBegin
    // has just been checked, they start the timer instead of returning to the unclaimed ones.
    EarnUnlimitedBooster(place.type, TimeSpan::FromMinutes(std::exchange(minutes, 0)));
    Save();
  }
}

bool BoosterSettings::IsBoosterUnlocked() const {
  return LastUnlockedLevel() >= showBoosterLevel;
}

bool BoosterSettings::IsUnlocked(BoosterType type) const {
  // The lookup throws for a type without settings, which is why Check refuses a table that lacks
  // one.
  return LastUnlockedLevel() >= GetBoosterSettingsData(type).unlockLevel;
}

std::string BoosterSettings::WithEffectSize(std::string text, BoosterType type) const {
  return WithNumber(std::move(text),
                    type == BoosterType::TimeBooster ? timeBoosterDurationInSeconds : tailCutterCutLength);
}

const BoosterSettings& BoosterSettings::Get() {
  return GlobalSettings<BoosterSettings>::Instance();
}

void BoosterSettings::Check() const {
  RefuseNegativeNumbers(*this);
  for (const Place& place : kPlaces) Refuse(!boosterSettingsTable.contains(place.type), "a booster is missing");
}

ActivatedBoosters& ActivatedBoosters::Instance() {
  static ProcessState<ActivatedBoosters> instance;
  return *instance;
}

void ActivatedBoosters::ActivateBoosterWithCount(BoosterType type, int count) {
  // Adds to what is already activated, so several calls for one type sum up until the intro takes
  // them.
  if (const Place* place = placeOf(type))
    this->*place->activated += count;
  else
    Log::Error("Unknown booster type: {0}", NameOf(type));
}

}  // namespace Game
