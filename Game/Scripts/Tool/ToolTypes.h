#pragma once
#include "engine/Fields.h"

namespace Game {

// Their numbers are saved, and their names reported.
enum class ToolType { None = -1, Hammer, FreezeTime, Picker };
VES_ENUM(ToolType, None, Hammer, FreezeTime, Picker)

enum class ToolUseType {
  NormalUse,
  FortuneWheelUse,       // costs nothing
  DoubleUseOneDecrease,  // two uses for one tool
};
VES_ENUM(ToolUseType, NormalUse, FortuneWheelUse, DoubleUseOneDecrease)

enum class BoosterType { None = -1, TimeBooster, TailCutterBooster };
VES_ENUM(BoosterType, None, TimeBooster, TailCutterBooster)

}  // namespace Game
