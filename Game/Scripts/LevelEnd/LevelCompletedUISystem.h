#pragma once
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

// The screen of a won level.
struct LevelCompletedUIComp {
  Ref<Text> rewardText;
  Ref<UI::ButtonMono> continueButton;
};
VES_COMPONENT(LevelCompletedUIComp, rewardText, continueButton)

class LevelCompletedUISystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Update();
  static void LoadNextScene();
};

}  // namespace Game
