#pragma once
#include <array>
#include <vector>

#include "Game/Scripts/LineRenderer3D/TovriLineRenderer3D.h"
#include "core/tween/Spring.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// A cell of the body under which others may pass.
struct HollowSnakeGapPoint {
  int gridIdx = 0;  // in the snake's cells
  Vector3Spring hollowOffsetSpring;
  Entity insideEntity;                             // who is in there
  std::array<Ref<GameObject>, 2> modelTransforms;  // the arches at its ends
};

// Can't be taken while somebody is in one of its gaps.
struct HollowSnakeComp {
  std::vector<int> spaceIndexList;  // its gaps, in rising order: indices of its cells

  Ref<TovriLineRenderer3D> hollowBodyLineRenderer3D;  // draws the bridges over them
  std::vector<HollowSnakeGapPoint> gapPointList;
};
VES_FIELDS(HollowSnakeComp, spaceIndexList)

class HollowSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void SnakeCantTakeInputFeedbackUpdate();
  void BeforeSnakeRender();
  void AfterRender();

  // Opens gaps in a snake, and lets go of their cells.
  static void SetupHollowSnake(Entity snake, std::vector<int> gaps);
};

}  // namespace Game
