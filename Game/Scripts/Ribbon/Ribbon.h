#pragma once
#include <vector>

#include "Game/Scripts/LineRenderer3D/LineRenderer3D.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// A level has two of them, in one row or column, or none.
struct RibbonHolderComp {
  Ref<GameObject> ropeEntityPrefab;
  Ref<GameObject> ribbonConnectPointTransform;
};
VES_FIELDS(RibbonHolderComp, ropeEntityPrefab, ribbonConnectPointTransform)

// Between the holders. Nobody passes until scissors cut it.
struct RibbonComp {
  Ref<LineRenderer3D> lineRenderer3D;
  std::vector<Vec3> points;
  std::vector<Vec2i> gridPoints;  // the cells that it holds, those of its holders too
};
VES_FIELDS(RibbonComp, lineRenderer3D)

class RibbonHolderSystem : public Ecs::SystemBase {
 public:
  void Awake();
};

class RibbonSystem : public Ecs::SystemBase {
 public:
  void Render();
};

}  // namespace Game
