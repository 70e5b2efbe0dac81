#pragma once
#include <span>
#include <vector>

#include "Game/Scripts/Level/LevelSteps.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// On a popup whose button ends the attempt. First it shows, page by page, what that costs.
struct LevelGiveUpPopupComp {
  Ref<UI::ButtonMono> giveUpButton;
  Ref<GameObject> baseContentGO;  // the first page: the popup's own
  Ref<GameObject> lossPages;      // holds the others

  std::vector<const LossPage*> losses;  // at stake when it was opened
  std::size_t currentActiveIndex = 0;   // of the page that is shown: 0 the first, then those of the losses

  bool IsGivenUp() const { return currentActiveIndex > losses.size(); }
  GameObject& Page(std::size_t index) const;
};
VES_FIELDS(LevelGiveUpPopupComp, giveUpButton, baseContentGO, lossPages)

class LevelGiveUpPopupSystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Update();

  std::span<const LossPage> lossPages = LevelSteps::kLossPages;

 private:
  void turnPage(Entity popup, LevelGiveUpPopupComp&);
  Routine giveUp(Entity popup, std::vector<const LossPage*> losses);
  void leave(Entity exitPopup, const struct EventsInReports& beforeLosses);
};

}  // namespace Game
