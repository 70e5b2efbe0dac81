#pragma once
#include "Game-Meta/Events/Event.h"
#include "Game-Meta/GrandDeal/GrandDealSettings.h"
#include "app/SaveRecord.h"
#include "services/Clock.h"

// The grand deal that the player has now: steps that count from its first day, and pay coins once it was bought.
namespace Game {

struct GrandDealSessionData {
  Vesko::PeriodTimer eventPeriodTimer;
  bool grandDealPassActivated = false;    // it was bought
  std::vector<ActiveQuest> activeQuests;  // the steps, in the order of the settings
  bool unlockAnimationShown = false;      // the player saw how the coins became his
  std::string activeProductId, discount;
  std::vector<int> coinPrizes;  // of each step

  bool CanClaim(std::size_t step) const {
    return grandDealPassActivated && activeQuests[step].runState == QuestRunState::Completed &&
           !activeQuests[step].claimed;
  }
  double DaysLeft() const;  // for reports
};
VES_FIELDS(GrandDealSessionData, eventPeriodTimer, grandDealPassActivated, activeQuests, unlockAnimationShown,
           activeProductId, discount, coinPrizes)

struct GrandDealData : SaveRecord<GrandDealData> {
  int unactivatedBoughtPassCount = 0;  // paid, and for the next deal if none runs now
  bool tutorialShown = false;
  GrandDealSessionData currentSessionData;
  bool inActiveSession = false;

  static bool IsUnlocked();
  static std::optional<DealWindow> GetStartAndEndDate() {
    return GrandDealRemoteSettings::Get().GetStartAndEndDate(Vesko::TimeProvider::Now());
  }

  static bool IsSessionOver();
  bool IsOnOffer() const { return inActiveSession && !IsSessionOver() && !currentSessionData.grandDealPassActivated; }
  void StartNewSession(const DealWindow&);  // one that begins anew stays bought
  void EndSession();
  bool HasOtherSteps() const;  // than the settings have now: it must begin anew
  void RenewChangedSteps();    // what is done stays done
};
VES_FIELDS(GrandDealData, unactivatedBoughtPassCount, tutorialShown, currentSessionData, inActiveSession)

}  // namespace Game
