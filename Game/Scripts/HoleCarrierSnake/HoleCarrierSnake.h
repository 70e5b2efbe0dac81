#pragma once
#include <vector>

#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// The last cell of its body is a hole for others. It lets go of it when all of them are home.
struct HoleCarrierSnakeComp {
  Ref<GameObject> holeCarrierModelEntityPrefab;
  Ref<GameObject> holeGoe;
  bool snakeOnMovementState = false;  // from the start of a drag until it is let go
  Entity holeCarrierModelEntity;
};
VES_FIELDS(HoleCarrierSnakeComp, holeCarrierModelEntityPrefab, holeGoe)

struct HoleCarrierModelComp {
  Ref<GameObject> snakeSideBone, holeSideBone, midBone;
};
VES_FIELDS(HoleCarrierModelComp, snakeSideBone, holeSideBone, midBone)

class HoleCarrierSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void SnakeMovementStartedThisFrameUpdate();
  void AfterSnakeMovementDone();
  void OnEnteringHoleEvent();
  void BeforeSnakeRender();
  void AfterRender();
};

}  // namespace Game
