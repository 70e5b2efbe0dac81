#pragma once
#include "Game-Meta/Events/Event.h"
#include "app/SaveRecord.h"

// Won levels pay tokens. With enough of them each level has a bonus, until one is lost.
namespace Game {

enum class WinFrenzyType { MagicTimer, TimeBank, PowerBall, FortuneWheel };
VES_ENUM(WinFrenzyType, MagicTimer, TimeBank, PowerBall, FortuneWheel)

enum class FortuneWheelType { ClickToSpin, AutoSpin };
VES_ENUM(FortuneWheelType, ClickToSpin, AutoSpin)

struct FortuneWheelPrizeSettings {
  int amount = 0;
  int randomnessIn100 = 0;  // how likely it is, compared with the others
};
VES_FIELDS(FortuneWheelPrizeSettings, amount, randomnessIn100)

struct WinFrenzySettings {
  bool enabled = true;
  int showAfterReachedLevel = 10;
  int unlockReachedLevel = 30;
  int activeTokenCost = 10;
  WinFrenzyType winFrenzyType = WinFrenzyType::MagicTimer;
  float targetFillAmount = 3;  // the ring's, which loses one a second
  float fillAmountPerSnake = 1;
  int extraTimePerCombo = 10;  // seconds for a full ring
  int maxStoredTime = 60;      // seconds in the jar
  FortuneWheelType fortuneWheelType = FortuneWheelType::ClickToSpin;
  FortuneWheelPrizeSettings multiToolPrizeSettings, freezeToolPrizeSettings, chopChopBoosterPrizeSettings;
  FortuneWheelPrizeSettings hammerToolPrizeSettings, extraTimeBoosterPrizeSettings, pickerToolPrizeSettings;

  static const WinFrenzySettings& Get();
  static bool IsPowerBallActive();  // every tool works twice
  void Check() const;
};
VES_FIELDS(WinFrenzySettings, enabled, showAfterReachedLevel, unlockReachedLevel, activeTokenCost, winFrenzyType,
           targetFillAmount, fillAmountPerSnake, extraTimePerCombo, maxStoredTime, fortuneWheelType,
           multiToolPrizeSettings, freezeToolPrizeSettings, chopChopBoosterPrizeSettings, hammerToolPrizeSettings,
           extraTimeBoosterPrizeSettings, pickerToolPrizeSettings)

struct WinFrenzyData : SaveRecord<WinFrenzyData> {
  enum class WinFrenzyState { Inactive, Active };

  int token = 0;
  int winCountAfterActive = 0;
  WinFrenzyState state = WinFrenzyState::Inactive;
  bool loseEvent = false;  // a level has begun; if the next menu finds it still set, that level was left
  bool tutorialShown = false;
  int activeTokenCost = 0;  // with which this session began

  static EventVisibility EventState();
  bool IsActive() const { return state == WinFrenzyState::Active; }
  bool IsActiveWith(WinFrenzyType) const;

  int GetActiveTokenCost();  // another cost from outside begins a new session
  void IncreaseToken(int amount);
  void ResetSession();
};
VES_ENUM(WinFrenzyData::WinFrenzyState, Inactive, Active)
VES_FIELDS(WinFrenzyData, token, winCountAfterActive, state, loseEvent, tutorialShown, activeTokenCost)

// The seconds that were left of the last won level. Each level of the frenzy begins with them.
struct TimeBankData : SaveRecord<TimeBankData> {
  int storedSeconds = 0;
};
VES_FIELDS(TimeBankData, storedSeconds)

}  // namespace Game
