/*
 * Shows the boosters that can be chosen before a level, and hands over the chosen ones. Each
 * update first redraws the buttons from the saved data and then handles clicks, which switch the
 * choice or open the shop when none is owned. TakeChosen turns the choice into activated boosters
 * for the level's intro.
 */
#include <fmt/format.h>

#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/Booster/BoosterPopups.h"
#include "app/ProgressData.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(BoosterButtonComp)
SYSTEM_PHASES(BoosterButtonSystem, PreAwake, Update)

namespace {

void show(BoosterButtonComp& button) {
  const BoosterData& owned = BoosterData::Get();
  const BoosterType type = button.boosterType;
  const int count = owned.GetBoosterCount(type);
  const bool isUnlocked = button.IsUnlocked(), isUnlimited = isUnlocked && owned.IsUnlimitedState(type);
  // Once the unlimited time has ended, nobody has chosen it.
  if (isUnlimited != button.infinityIcon->ActiveSelf()) button.Choose(isUnlimited);

  button.buyImageGameObject->SetActive(count == 0);
  button.toolCountText->Owner().SetActive(count > 0);
  button.toolCountText->text = std::to_string(count);
  button.lockGo->SetActive(!isUnlocked);
  button.unlockText->text = fmt::format("Lv. {0}", BoosterSettings::Get().GetBoosterSettingsData(type).unlockLevel);
  // Shown for a locked booster too, unlike the infinity icon, which also needs it unlocked.
  button.unlimitedState->SetActive(owned.IsUnlimitedState(type));
  button.unlimitedTimerText->text = TimeFormatter::FormatTimeLeft(owned.UnlimitedTimeLeft(type), "d", "h", "m", "s");
  // Has to stay below the comparison above: up to here the icon tells what the last call showed,
  // and so a change is noticed just once.
  button.infinityIcon->SetActive(isUnlimited);
  button.checkIcon->SetActive(button.IsChosen() && !isUnlimited);
}

}  // namespace

bool BoosterButtonComp::IsUnlocked() const {
  return BoosterSettings::Get().IsUnlocked(boosterType);
}

void BoosterButtonComp::Choose(bool chosen) {
  active->SetActive(chosen);
  inactive->SetActive(!chosen);
}

void BoosterButtonSystem::PreAwake() {
  C().For([](BoosterButtonComp& button) { show(button); });  // seen before the next update
}

void BoosterButtonSystem::Update() {
  Q().For([](BoosterButtonComp& button) { show(button); });
  Q().Include<UI::ClickedComp>().For([this](BoosterButtonComp& button) {
    const BoosterData& owned = BoosterData::Get();
    // Unlimited boosters are chosen by themselves, so a click can't switch them off.
    if (!button.IsUnlocked() || owned.IsUnlimitedState(button.boosterType)) return;
    if (owned.GetBoosterCount(button.boosterType) > 0)
      button.Choose(!button.IsChosen());
    else
      Instantiate(world(), *button.boosterShopPopupPrefab);
  });
}

// Doesn't clear the choice, so a second call would take the same boosters again; call it once for
// each start.
std::vector<BoosterType> BoosterButtonSystem::TakeChosen(World& world, std::string_view source) {
  std::vector<BoosterType> taken;
  world.Q().For([&](const BoosterButtonComp& button) {
    if (!button.IsChosen()) return;
    const BoosterType type = button.boosterType;
    // An unlimited booster counts as one here too, but nothing is taken from the player's stock
    // for it.
    ActivatedBoosters::Instance().ActivateBoosterWithCount(type, 1);
    // As it was shown: the time may end in this moment.
    if (!button.infinityIcon->ActiveSelf()) BoosterData::Get().TakeForNextLevel(type);
    SDK::AnalyticsUtils::PreBoosterUsed(LastUnlockedLevel(), NameOf(type), source);
    taken.push_back(type);
  });
  return taken;
}

}  // namespace Game
