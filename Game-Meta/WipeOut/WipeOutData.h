#pragma once
#include <optional>
#include <vector>

#include "Game-Meta/Events/Event.h"
#include "app/SaveRecord.h"
#include "engine/Random.h"
#include "services/Clock.h"

// The pond hop: seven wins in a row, against others who drop out at every step.
namespace Game {

enum class WipeOutVersion {
  Default,
  ExtraCoins  // joined for coins, and each prize is multiplied
};
VES_ENUM(WipeOutVersion, Default, ExtraCoins)

struct WipeOutSettings {
  bool enabled = true;
  int showAfterReachedLevel = 10, unlockReachedLevel = 30;
  float eventFailResetInMinute = 30;  // until somebody who lost may join again
  int competingPlayerCount = 30;      // with the player
  WipeOutVersion wipeOutVersion = WipeOutVersion::Default;
  int entranceCoinCost = 50, coinMultiplier = 2;  // of ExtraCoins
  // For each step, from the first:
  std::vector<Vesko::Vec2i> remainingOtherPlayerCountPerStep{{25, 30}, {20, 25}, {15, 20}, {10, 15},
                                                             {5, 10},  {3, 5},   {1, 3}};  // the second is never drawn
  std::vector<int> prizeArray{0, 200, 0, 200, 0, 0, 1000};                                 // coins, for all together

  static const WipeOutSettings& Get();
  void Check() const;
};
VES_FIELDS(WipeOutSettings, enabled, showAfterReachedLevel, unlockReachedLevel, eventFailResetInMinute,
           competingPlayerCount, wipeOutVersion, entranceCoinCost, coinMultiplier, remainingOtherPlayerCountPerStep,
           prizeArray)

struct WipeOutSession {
  static constexpr int MaxStepCount = 7;
  enum class PopupAnimationState { None, Initial, StepWin, Fail };  // what its popup has still to show

  PopupAnimationState popupAnimationState = PopupAnimationState::None;
  Vesko::DateTimeTimer sessionTimer;  // its start decides who the others are, and how many drop out
  int currentStep = 0;                // how many are won
  bool sessionFailed = false;
  bool failOnNewGameSession = false;  // a level was begun, and is not won
  WipeOutVersion wipeOutVersion = WipeOutVersion::Default;

  bool IsSessionWin() const { return currentStep == MaxStepCount; }
  bool IsSessionConcluded() const { return IsSessionWin() || sessionFailed; }

  // The same each time, and never more than at the step before.
  int GetRemainingOtherPlayerCount(int step) const;
  int GetOtherPlayerProfileIdx(int player) const;  // the avatar of the other with that number

  int Prize(int step) const;  // coins, for all who get there
  int PrizeShare(int step) const { return Prize(step) / (GetRemainingOtherPlayerCount(step) + 1); }

 private:
  Vesko::RandomGenerator generatorFor(int number) const;
};
VES_ENUM(WipeOutSession::PopupAnimationState, None, Initial, StepWin, Fail)
VES_FIELDS(WipeOutSession, popupAnimationState, sessionTimer, currentStep, sessionFailed, failOnNewGameSession,
           wipeOutVersion)

struct WipeOutData : SaveRecord<WipeOutData> {
  enum class DailyQuotaState { Available, Won, Lose, InUse };

  std::optional<WipeOutSession> activeSession;  // or the last one
  Vesko::DateTimeTimer sessionFailedTimer;      // until it is done, nobody who lost can join
  DailyQuotaState dailyQuotaState = DailyQuotaState::Available;
  Vesko::PeriodTimer periodTimer;             // the day of the quota
  Vesko::PeriodTimer joinPopupReminderTimer;  // the day in which the player was reminded
  bool tutorialShown = false;
  bool inActiveSession = false;  // until its popup has shown how it ended

  static EventVisibility EventState() { return VisibilityBy<WipeOutSettings>(); }

  void OnAfterPlayerLoaded();  // rules rely on what this leaves
  void StartNewSession(WipeOutVersion);
  bool IsWipeOutCurrentlyBeingPlayed() const { return inActiveSession && !activeSession->IsSessionConcluded(); }
  int StepForReports() const;
  void StepWin();
  void StepFail();
  int PayStep();  // a won one whose prize is still due; returns the player's share
  void ResetSession();
  void FollowTheClock();  // a new day, the end of a pause or of the session
};
VES_ENUM(WipeOutData::DailyQuotaState, Available, Won, Lose, InUse)
VES_FIELDS(WipeOutData, activeSession, sessionFailedTimer, dailyQuotaState, periodTimer, joinPopupReminderTimer,
           tutorialShown, inActiveSession)

}  // namespace Game
