#pragma once
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Events/Event.h"
#include "Game-Meta/SeasonPass/SeasonPassSettings.h"
#include "Game/Scripts/Level/LevelData.h"
#include "app/SaveRecord.h"

// Each month has a track of gifts: keys from won levels open it, step by step. At each step lie a gift for everybody,
// and one for those who have the season pass.
namespace Game {

enum class SeasonPassActivationType { None, TovriPass };
VES_ENUM(SeasonPassActivationType, None, TovriPass)

enum class StepGiftType { Free, Premium };
VES_ENUM(StepGiftType, Free, Premium)

struct ProgressSeasonPass {
  bool allGiftStepsAreCompleted = false, allBonusBankLevelsAreCompleted = false;
  int bonusBankCollectedCoinCount = 0;
  int lastUnlockedGiftStepLevel = 1;                                   // how many steps are open
  int currentStepCollectedKeys = 0, currentStepNecessaryKeyCount = 1;  // for the next one, or the purse's next level

  float CurrentStepFillAmount() const {
    return static_cast<float>(currentStepCollectedKeys) / static_cast<float>(currentStepNecessaryKeyCount);
  }
};

struct SeasonPassData : SaveRecord<SeasonPassData> {
  bool tutorialShown = false;  // from then on there are keys
  int collectedKeyCount = 0;   // in this season
  bool lastSeasonSeasonPassBought = false;
  Vesko::PeriodTimer periodTimer;
  SeasonPassActivationType seasonPassActivationType{};
  int lastSeasonMonth = 0;                         // of this season, 1 to 12
  std::vector<GiftGroup> lastSeasonsPremiumGifts;  // missed for want of the pass: the last chance sells them
  std::vector<std::string> giftClaimedMap;         // "Free_3", in the order of the claims
  int lastAnimatedGiftStepLevel = 0;               // open steps that the player has seen
  // The pass came before it was known how late it is: if the season turns out to be over, it is for the next.
  bool passMayBeForNextSeason = false;

  static EventVisibility EventState();
  static bool IsOver() { return IsEventPeriodOver(Get().periodTimer); }  // and the next one has not begun
  static CurrencyBase& Key();
  bool IsSeasonPassActivated() const { return seasonPassActivationType == SeasonPassActivationType::TovriPass; }
  bool IsPassOnOffer() const { return EventState() == EventVisibility::ShowUnlocked && !IsSeasonPassActivated(); }

  const std::vector<SeasonPassGiftStep>& Steps() const;
  ProgressSeasonPass GetProgress() const;        // keys count when they have arrived
  bool IsClaimed(int step, StepGiftType) const;  // steps count from 1
  void ClaimGift(int step, StepGiftType);
  int CountClaimable() const;

  // Those of this season, whose gifts it opens.
  bool HasPassOfThisSeason() const { return IsSeasonPassActivated() && !passMayBeForNextSeason; }

  void StartNewSeason();
  void FollowTheClock();  // one that goes back ends no season
  void HandleSeasonPassLevelWin(LevelDifficulty);
  void OnAfterPlayerLoad();
};
VES_FIELDS(SeasonPassData, tutorialShown, collectedKeyCount, lastSeasonSeasonPassBought, periodTimer,
           seasonPassActivationType, lastSeasonMonth, lastSeasonsPremiumGifts, giftClaimedMap,
           lastAnimatedGiftStepLevel, passMayBeForNextSeason)

std::string DateText(Vesko::DateTime);  // for reports: "03/31/2026 00:00:00"

}  // namespace Game
