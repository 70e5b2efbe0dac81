#pragma once
#include <string>
#include <vector>

#include "Game-Meta/Events/Event.h"
#include "app/SaveRecord.h"

// Levels won in a row fill a suitcase with boosters for the next one.
namespace Game {

struct AdventurersGiftStep {
  int timeBoosterCount = 0, tailCutterBoosterCount = 0;
};
VES_FIELDS(AdventurersGiftStep, timeBoosterCount, tailCutterBoosterCount)

struct AdventurersGiftSettings {
  bool enable = false;
  int unlockLevel = 0;
  std::vector<AdventurersGiftStep> adventurersGiftStepArray;  // after one win, after two, and so on

  static const AdventurersGiftSettings& Get();
  int TotalStepCount() const { return static_cast<int>(adventurersGiftStepArray.size()); }
  AdventurersGiftStep Step(int step) const;  // from 1; 0 has nothing
  static int MoreOfEach(int step);           // in lucky time
  void Check() const;
};
VES_FIELDS(AdventurersGiftSettings, enable, unlockLevel, adventurersGiftStepArray)

struct AdventurersGiftData : SaveRecord<AdventurersGiftData> {
  int currentAdventurersGiftStepIndex = 0;  // levels won in a row, up to the number of steps
  bool resetStepsOnNewSession = false;      // a level was started with a streak and is not won yet
  bool tutorialShown = false;               // wins count from then on
  int oldStepIdxToProgressAnimation = 0;    // as the banner showed it last

  static EventVisibility EventState();
  static bool IsOpen() { return EventState() == EventVisibility::ShowUnlocked; }
  static int GetStepIndexForAnalyticsEvent();
  bool HasStreak() const { return currentAdventurersGiftStepIndex > 0; }
  void IncreaseStepIndex();
  void ResetStep();
  void LoseStreak();  // the same, reported
};
VES_FIELDS(AdventurersGiftData, currentAdventurersGiftStepIndex, resetStepsOnNewSession, tutorialShown,
           oldStepIdxToProgressAnimation)

}  // namespace Game
