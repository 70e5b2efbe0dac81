#pragma once
#include <map>
#include <vector>

#include "Game-Meta/WinFrenzy/FortuneWheelData.h"
#include "Game/Scripts/Tool/ToolTypes.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/Routine.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

// Before each level a wheel gives tools or boosters for it.
namespace Game {

using namespace Vesko;

// What lies on a sector.
struct PrizeStepCompFortuneWheel {
  struct Item {
    Ref<GameObject> picture;
    ToolType tool = ToolType::None;  // whose button it flies to
  };
  PrizeStepTypeFortuneWheel prizeStepType = PrizeStepTypeFortuneWheel::None;
  std::vector<Item> items;
  Ref<Text> amountText;

  static void Bind(PrizeStepCompFortuneWheel&, GameObjectEntity&);
};
VES_FIELDS(PrizeStepCompFortuneWheel::Item, picture, tool)
VES_FIELDS(PrizeStepCompFortuneWheel, prizeStepType, items, amountText)

struct FortuneWheelCompWinFrenzy {
  Ref<RectTransform> wheelRect;
  Ref<UI::ButtonMono> spinButton, claimButton;
  std::vector<Ref<GameObject>> prizeStepEntities;  // clockwise; the first is at the pointer
  Ref<Animator> indicatorAnimator, lightAnimator, highlightAnimator;
  Ref<GameObject> wheelModel;  // all but the title and the buttons
  float angle = 0;             // degrees, against the clock
  int lastTriggeredSector = -1;

  void TurnTo(float newAngle);
};
VES_FIELDS(FortuneWheelCompWinFrenzy, wheelRect, spinButton, claimButton, prizeStepEntities, indicatorAnimator,
           lightAnimator, highlightAnimator, wheelModel)

class FortuneWheelLevelSystem : public Ecs::SystemBase {
 public:
  void AddIntro();
  void LateUpdate();

 private:
  Routine FortuneWheelIntroR();
  Routine spin(Entity wheel, float wantedAngle);
  Routine reveal(Entity wheel, Entity prize);
  Routine useForFree(ToolType);
  Routine ToolUseRoutine();
  void takeTool(const PrizeStepCompFortuneWheel::Item&);
  bool hasTarget(ToolType);
  Entity buttonOf(ToolType);

  std::map<ToolType, int> toolCounts;  // won in this level, and not yet used
};

}  // namespace Game
