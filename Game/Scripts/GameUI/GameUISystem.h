#pragma once
#include "Game/Scripts/Level/LevelContext.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"

namespace Game {

// What stands around the board. The badges are authored inactive: only the right one is switched on.
struct GameUIComp {
  Ref<Text> levelNoText;
  Ref<GameObject> hardIndicatorGo, mediumIndicatorGo, veryHardIndicatorGo;
};
VES_FIELDS(GameUIComp, levelNoText, hardIndicatorGo, mediumIndicatorGo, veryHardIndicatorGo)

struct RestartButtonComp {
  Ref<UI::ButtonMono> buttonMono;
  Ref<CanvasGroup> buttonCanvasGroup;
};
VES_FIELDS(RestartButtonComp, buttonMono, buttonCanvasGroup)

class GameUISystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
};

}  // namespace Game
