#pragma once
#include <map>

#include "Game/Scripts/Tool/ToolTypes.h"
#include "app/SaveRecord.h"

namespace Game {

// The tools that the player has. Who changes them saves it.
struct ToolData : SaveRecord<ToolData> {
  int hammerToolCount = 0, freezeTimeToolCount = 0, pickerToolCount = 0;
  bool hammerTutorialShown = false, freezeTimeTutorialShown = false, pickerTutorialShown = false;

  int GetToolCount(ToolType) const;  // 0 for what is no tool
  void IncreaseToolCount(ToolType, int amount);
  void DecreaseToolCount(ToolType, int amount);  // to 0 at the least
  bool IsTutorialShown(ToolType) const;
  void SetTutorialShown(ToolType);
};
VES_FIELDS(ToolData, hammerToolCount, freezeTimeToolCount, pickerToolCount, hammerTutorialShown,
           freezeTimeTutorialShown, pickerTutorialShown)

struct ToolSettingsData {
  int unlockLevel = 0;
  int price = 0;       // gold, for toolCountPerPurchase of them
  int freeAmount = 0;  // with its lesson
};
VES_FIELDS(ToolSettingsData, unlockLevel, price, freeAmount)

struct ToolSettings {
  std::map<ToolType, ToolSettingsData> toolSettingsData;
  int toolCountPerPurchase = 0;
  int showToolLevel = 0;  // levels before it have no tools
  int freezeTimeDurationInSeconds = 0;

  const ToolSettingsData& GetToolSettingsData(ToolType type) const { return toolSettingsData.at(type); }

  static const ToolSettings& Get();
  void Check() const;
};
VES_FIELDS(ToolSettings, toolSettingsData, toolCountPerPurchase, showToolLevel, freezeTimeDurationInSeconds)

}  // namespace Game
