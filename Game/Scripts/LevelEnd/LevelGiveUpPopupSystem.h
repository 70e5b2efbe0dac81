#pragma once
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// On a popup whose button ends the attempt.
struct LevelGiveUpPopupComp {
  Ref<UI::ButtonMono> giveUpButton;
};
VES_FIELDS(LevelGiveUpPopupComp, giveUpButton)

class LevelGiveUpPopupSystem : public Ecs::SystemBase {
 public:
  void Update();

 private:
  void leave(Entity popup);
};

}  // namespace Game
