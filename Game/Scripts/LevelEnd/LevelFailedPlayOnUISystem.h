#pragma once
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

// Offers to go on with a lost level, for coins. On the same popup lies the way to give it up.
struct LevelFailedPlayOnPopupComp {
  Ref<GameObject> clockGo, bombGo;  // why it was lost
  Ref<GameObject> holdToSeeAreaGo;  // while it is held, the board can be seen through the popup
  Ref<UI::ButtonMono> playOnButton;
  Ref<Text> revivePriceText, extraTimeText, failReasonText, descriptionText;
  Ref<CanvasGroup> canvasGroup;
  int purchasedOfferCount = 0;  // of those that let the player go on, when it was opened
};
VES_FIELDS(LevelFailedPlayOnPopupComp, clockGo, bombGo, holdToSeeAreaGo, playOnButton, revivePriceText, extraTimeText,
           failReasonText, descriptionText, canvasGroup)

class LevelFailedPlayOnUISystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Update();

  void PlayOn(Entity popup);  // it has been paid for: the level goes on with more time

 private:
  void buy(Entity popup);
};

}  // namespace Game
