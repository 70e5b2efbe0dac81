/*
 * Readies a stick from its knobContainer: it stores the resting place and hides the container for
 * Dynamic and DynamicAndFloating; the other types keep it visible.
 */
#include "core/input/JoyStick.h"

namespace Vesko {

VES_COMPONENTS(JoyStickComp)

void JoyStickComp::Bind(JoyStickComp& stick, GameObjectEntity&) {
  if (!stick.knobContainer) return;
  GameObject& container = stick.knobContainer->Owner();
  if (stick.joystickType == JoystickType::Dynamic || stick.joystickType == JoystickType::DynamicAndFloating)
    container.SetActive(false);  // comes up under the finger
  stick.knobContainerRestLocalPosition = Vec2(container.transform.LocalPosition());
}

}  // namespace Vesko
