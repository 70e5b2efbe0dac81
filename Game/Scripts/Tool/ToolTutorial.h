#pragma once
#include "Game/Scripts/Tool/ToolTypes.h"
#include "core/ui/Buttons.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/Routine.h"

namespace Game {

using namespace Vesko;

// A moving picture shows what a tool does, and the player gets his first ones. Only once: later the level begins at
// once.
struct GifTutorialCanvasComp {
  ToolType toolType = ToolType::None;
  Ref<Animator> picture;
  Ref<UI::ButtonMono> continueButton;  // comes when the picture has been seen whole
  Ref<Animator> parentAnimator;
};
VES_FIELDS(GifTutorialCanvasComp, toolType, picture, continueButton, parentAnimator)

Routine GifTutorial(Entity canvas);

}  // namespace Game
