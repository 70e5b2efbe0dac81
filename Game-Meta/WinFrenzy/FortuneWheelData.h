#pragma once
#include "Game-Meta/WinFrenzy/WinFrenzyData.h"
#include "core/Draw.h"

namespace Game {

enum class PrizeStepTypeFortuneWheel {
  None,
  MultiTool,
  FreezeTool,
  ChopChopBooster,
  HammerTool,
  ExtraTimeBooster,
  PickerTool
};
VES_ENUM(PrizeStepTypeFortuneWheel, None, MultiTool, FreezeTool, ChopChopBooster, HammerTool, ExtraTimeBooster,
         PickerTool)

// What the wheel has given for the level that comes. Who leaves before that level has begun finds the same prize again.
struct FortuneWheelData : SaveRecord<FortuneWheelData> {
  PrizeStepTypeFortuneWheel storedPriceType = PrizeStepTypeFortuneWheel::None;
  int storedPriceAmount = 0;

  static const FortuneWheelPrizeSettings& SettingsOf(PrizeStepTypeFortuneWheel);
  static PrizeStepTypeFortuneWheel GetRandomPrizeStepType();
};
VES_FIELDS(FortuneWheelData, storedPriceType, storedPriceAmount)

// How a turning wheel comes to rest: evenly slower, and a little past the angle that was asked for.
struct WheelStop {
  static constexpr float kTooFar = 20;
  float degrees = 0, seconds = 0;
};
WheelStop PlanWheelStop(float angle, float wantedAngle, float degreesPerSecond, Vesko::FloatRange seconds);

}  // namespace Game
