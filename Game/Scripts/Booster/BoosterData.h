#pragma once
#include <map>
#include <string>

#include "Game/Scripts/Tool/ToolTypes.h"
#include "app/SaveRecord.h"
#include "services/Clock.h"

namespace Game {

// The boosters that the player has; for some time one may be unlimited. Who changes them saves it.
struct BoosterData : SaveRecord<BoosterData> {
  int timeBoosterCount = 0, tailCutterBoosterCount = 0;
  bool timeBoosterTutorialShown = false, tailCutterBoosterTutorialShown = false;
  Vesko::DateTimeTimer unlimitedTimerTimeBooster, unlimitedTimerTailCutterBooster;
  int unclaimedUnlimitedByMinutesTimeBooster = 0;  // become unlimited time once that can begin
  int unclaimedUnlimitedByMinutesTailCutterBooster = 0;
  int timeBoostersOnTheWay = 0, tailCutterBoostersOnTheWay = 0;  // taken, but not used yet

  int GetBoosterCount(BoosterType) const;  // 0 for what is no booster
  void IncreaseBoosterCount(BoosterType, int amount);
  void DecreaseBoosterCount(BoosterType, int amount);  // to 0 at the least
  void TakeForNextLevel(BoosterType);                  // one: it comes back if the game ends before it has acted there
  void UseUpTaken();
  bool IsUnlimitedState(BoosterType) const;
  void EarnUnlimitedBooster(BoosterType, Vesko::TimeSpan);  // unlimited times add up
  Vesko::TimeSpan UnlimitedTimeLeft(BoosterType) const;     // also what has yet to begin
  bool IsTutorialShown(BoosterType) const;
  void SetTutorialShown(BoosterType, bool shown = true);

  void AddUnclaimedUnlimitedTimes();
  void OnAfterPlayerLoad();
};
VES_FIELDS(BoosterData, timeBoosterCount, tailCutterBoosterCount, timeBoosterTutorialShown,
           tailCutterBoosterTutorialShown, unlimitedTimerTimeBooster, unlimitedTimerTailCutterBooster,
           unclaimedUnlimitedByMinutesTimeBooster, unclaimedUnlimitedByMinutesTailCutterBooster, timeBoostersOnTheWay,
           tailCutterBoostersOnTheWay)

struct BoosterSettingsData {
  int unlockLevel = 0;
  int price = 0;       // gold, for boosterCountPerPurchase of them
  int freeAmount = 0;  // with its lesson
};
VES_FIELDS(BoosterSettingsData, unlockLevel, price, freeAmount)

struct BoosterSettings {
  static constexpr int SnakeMinLengthForTailCutter = 3;  // no cut leaves a shorter one

  std::map<BoosterType, BoosterSettingsData> boosterSettingsTable;
  int showBoosterLevel = 0;  // from this last unlocked level on, boosters are offered before a level
  int timeBoosterDurationInSeconds = 0;
  int tailCutterCutLength = 0;  // cells
  int boosterCountPerPurchase = 0;

  const BoosterSettingsData& GetBoosterSettingsData(BoosterType type) const { return boosterSettingsTable.at(type); }
  bool IsBoosterUnlocked() const;
  bool IsUnlocked(BoosterType) const;
  std::string WithEffectSize(std::string text, BoosterType) const;  // in place of "{x}"

  static const BoosterSettings& Get();
  void Check() const;
};
VES_FIELDS(BoosterSettings, boosterSettingsTable, showBoosterLevel, timeBoosterDurationInSeconds, tailCutterCutLength,
           boosterCountPerPurchase)

// Those chosen for the next level, from its popup to its intro.
struct ActivatedBoosters {
  int timeBoosterCount = 0, tailCutterBoosterCount = 0;

  static ActivatedBoosters& Instance();
  void ActivateBoosterWithCount(BoosterType, int count);
  void Reset() { *this = {}; }
};

}  // namespace Game
