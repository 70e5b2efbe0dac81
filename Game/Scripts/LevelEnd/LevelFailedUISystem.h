#pragma once
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

// The last screen of a lost level.
struct LevelFailedUIComp {
  Ref<UI::ButtonMono> restartButton, homeButton;
  Ref<GameObject> loseHeartPanel, unlimitedHeartPanel;  // one of them is shown
  Ref<Text> unlimitedHeartTimeText, levelNoText;
};
VES_FIELDS(LevelFailedUIComp, restartButton, homeButton, loseHeartPanel, unlimitedHeartPanel, unlimitedHeartTimeText,
           levelNoText)

class LevelFailedUISystem : public Ecs::SystemBase {
 public:
  void Update();
};

}  // namespace Game
