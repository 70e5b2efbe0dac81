#pragma once
#include <optional>
#include <vector>

#include "Game/Scripts/Level/LevelData.h"
#include "Game/Scripts/Look/ModelParts.h"
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// On a hole for one snake: takes one of each colour, each from its own side.
struct TwoSidedHoleComp {
  Vec2i firstHoleEnterSide{0, -1};  // seen from the hole; the second colour comes from across
  TovriType firstHoleType = TovriType::None, secondHoleType = TovriType::None;
  std::vector<Ref<MeshCut>> firstCuts, secondCuts;  // of what shows the colours; both end at one line
  Ref<GameObject> pegs;                             // where no way leads in

  // Of the snakes that may enter by such a step; None from the other sides.
  TovriType GetTypeFromEnterDirection(Vec2i step) const {
    return step == firstHoleEnterSide ? secondHoleType : step == -firstHoleEnterSide ? firstHoleType : TovriType::None;
  }
  // Where snakes of that colour come from, seen from the hole; none: it isn't theirs.
  std::optional<Vec2i> EnterSideOf(TovriType type) const {
    if (type == firstHoleType) return firstHoleEnterSide;
    return type == secondHoleType ? std::optional(-firstHoleEnterSide) : std::nullopt;
  }
};
VES_FIELDS(TwoSidedHoleComp, firstHoleEnterSide, firstHoleType, secondHoleType, firstCuts, secondCuts, pegs)

struct TwoSidedHoleEnteringHoleEventComp {
  Vec2i enterDirectionGrid{0};
};
struct TwoSidedHoleEnteringFinishedComp {
  Vec2i enterDirectionGrid{0};
};

// The colour that has been served gives way to the other one.
struct TwoSideToNormalHoleRoutineComp {
  Timer animTimer{0.75f};
  float linePositionEndValue = 0;  // of the line between them: 0.5 when the first is left, -0.5 when the second is
  std::vector<Ref<MeshCut>> firstCuts, secondCuts;
  Ref<GameObject> pegs;
};

class TwoSidedHoleSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnEnteringHoleEvent();
  void OnEnteringHoleFinishedEvent();
  void Update();
};

}  // namespace Game
