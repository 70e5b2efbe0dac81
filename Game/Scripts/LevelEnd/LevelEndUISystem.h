#pragma once
#include "Game/Scripts/Level/LevelContext.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/ui/Text.h"

namespace Game {

// The question before a started level is left.
struct LevelExitPopupComp {
  enum class LevelExitAction { Retry, LoadMainMenu };

  Ref<Text> actionButtonText;
  Ref<GameObject> loseHeartPanel, unlimitedHeartPanel;  // what leaving costs
  LevelExitAction levelExitAction = LevelExitAction::Retry;
};
VES_ENUM(LevelExitPopupComp::LevelExitAction, Retry, LoadMainMenu)
VES_FIELDS(LevelExitPopupComp, actionButtonText, loseHeartPanel, unlimitedHeartPanel)

// Drives all popups that end a level, in a fixed order.
class LevelEndUISystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Update();

  static Entity InstantiateLevelExitPopup(World&, LevelExitPopupComp::LevelExitAction);
};

}  // namespace Game
