/*
 * Shows or hides the canvas with the tools; hiding it also resets the picker and the hammer, and
 * showing it sets the timer's freeze effect.
 */
#include "Game/Scripts/Tool/Tool.h"

#include "Game/Scripts/HammerTool/HammerTool.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "Game/Scripts/PickerTool/PickerTool.h"

namespace Game {

VES_COMPONENTS(ToolComp, ToolCanvasComp, ToolDescriptionComp, ToolShopComp, ToolShopPopupComp)
SYSTEM_PHASES(ToolUISystem, Awake, Update)
SYSTEM_PHASES(ToolShopSystem, Update)

void ToolUISystem::Awake() {}
void ToolUISystem::Update() {}

void ToolUISystem::SetToolsActive(bool active) {
  Q().Include<ToolCanvasComp>().For([&](const TransformComp& canvas) { canvas.transform->gameObject.SetActive(active); });
  if (active) {
    Q().For([](const LevelTimerComp& timer) {
      // Played from time 1, its end, so that the effect isn't seen running once more.
      timer.freezeEffectAnimator->Play("Base Layer.TimerFreezingReverseEffect", 0, 1);
    });
  } else {
    // Only on hiding; showing the canvas again does not repeat or undo it.
    Q().For([](PickerToolComp& picker) { PickerToolSystem::ResetPickerTool(picker); });
    Q().For([](HammerToolComp& hammer) { HammerToolSystem::ResetHammerTool(hammer); });
  }
}

void ToolShopSystem::Update() {}

}  // namespace Game
