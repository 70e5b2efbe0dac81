/*
 * Holds a stick's data: VES_FIELDS lists what a template may set, while input, the assigned finger
 * and the resting place stay out of it as run-time state.
 */
#pragma once
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/ui/RectTransform.h"

namespace Vesko {

enum class JoystickType { Static, Dynamic, DynamicAndFloating, DynamicAndStaticWhenNotUsed };
VES_ENUM(JoystickType, Static, Dynamic, DynamicAndFloating, DynamicAndStaticWhenNotUsed)

struct JoystickInput {
  bool inputStarted = false, inputStartedThisFrame = false, inputEndedThisFrame = false;
  float inputAngle = 0;
  Vec2 inputDirection{0};
};

// A stick drawn on the screen. This game needs none yet.
struct JoyStickComp {
  Ref<RectTransform> knobContainerContainer, knobContainer, knob;
  JoystickInput input;
  JoystickType joystickType = JoystickType::Static;
  bool fingerAssigned = false;
  // Counts only while fingerAssigned is true, since 0 is itself the id of a finger.
  int assignedFingerId = 0;
  Vec2 knobContainerRestLocalPosition{0};
  bool screenSpaceOverlay = true;

  static void Bind(JoyStickComp&, GameObjectEntity&);
};
VES_FIELDS(JoyStickComp, knobContainerContainer, knobContainer, knob, joystickType, screenSpaceOverlay)

}  // namespace Vesko
