/*
 * Keeps the saved progress of the frenzy and checks its settings. IncreaseToken adds tokens up to
 * the cost, and ResetSession clears the session, but leaves tutorialShown alone. The cost lives in
 * the settings and a copy of it in the save, so GetActiveTokenCost can notice a change. Asking for
 * the cost may therefore reset tokens and state.
 */
#include "Game-Meta/WinFrenzy/WinFrenzyData.h"

#include <algorithm>

#include "Game-Meta/Economy/Currency.h"
#include "engine/Log.h"

using namespace Vesko;

namespace Game {

CURRENCY(WinFrenzyToken, &WinFrenzyData::Get().token)

const WinFrenzySettings& WinFrenzySettings::Get() {
  return GlobalSettings<WinFrenzySettings>::Instance();
}

bool WinFrenzySettings::IsPowerBallActive() {
  return WinFrenzyData::Get().IsActiveWith(WinFrenzyType::PowerBall);
}

void WinFrenzySettings::Check() const {
  RefuseNegativeNumbers(*this);
  Refuse(activeTokenCost < 1, "the frenzy must cost a token");
  Refuse(targetFillAmount <= 0, "the ring can't be filled");
  int weights = 0;
  for (const auto* prize : {&multiToolPrizeSettings, &freezeToolPrizeSettings, &chopChopBoosterPrizeSettings,
                            &hammerToolPrizeSettings, &extraTimeBoosterPrizeSettings, &pickerToolPrizeSettings}) {
    Refuse(prize->amount < 1, "a prize of the wheel is empty");
    weights += prize->randomnessIn100;
  }
  // The weights needn't add up to 100: a single prize with weight 5 is enough.
  Refuse(weights < 1, "the wheel has nothing to give");
}

EventVisibility WinFrenzyData::EventState() {
  return VisibilityBy<WinFrenzySettings>();
}

// The kind is read from the settings, not the save, so a changed setting also changes a running
// frenzy.
bool WinFrenzyData::IsActiveWith(WinFrenzyType type) const {
  return IsActive() && WinFrenzySettings::Get().winFrenzyType == type;
}

int WinFrenzyData::GetActiveTokenCost() {
  const int cost = WinFrenzySettings::Get().activeTokenCost;
  if (activeTokenCost != cost) {
    activeTokenCost = cost;
    ResetSession();
  }
  return cost;
}

void WinFrenzyData::IncreaseToken(int amount) {
  if (EventState() != EventVisibility::ShowUnlocked)
    return Log::Error("[WinFrenzy] Can't increase token when event is not unlocked");
  if (IsActive()) return Log::Error("[WinFrenzy] Can't increase token when event is active");
  // What was collected counts on, even if the cost has changed meanwhile.
  const int wanted = token + amount, cost = GetActiveTokenCost();
  // With 5 tokens and a cost that went from 10 to 8, one more gives wanted 6; the reset has made
  // token 0, so added is 6. With a full bar it is 0.
  const int added = std::clamp(wanted, 0, cost) - token;
  GetCurrency(CurrencyType::WinFrenzyToken).Increase(added, true);
  Log::Info("[WinFrenzy] Increased token by {0}. Current token: {1}", added, token);
}

void WinFrenzyData::ResetSession() {
  state = WinFrenzyState::Inactive;
  loseEvent = false;
  token = winCountAfterActive = 0;
  TimeBankData::Get().storedSeconds = 0;
}

}  // namespace Game
