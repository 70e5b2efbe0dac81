#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// The last cell of its body is a hole for others, open while it rests. The first one who enters sets it free.
struct HoleCarrierSnakeComp {
  Ref<GameObject> holeCarrierModelEntityPrefab;
  Ref<GameObject> holeGoe;
  bool snakeOnMovementState = false;  // from the start of a drag until it is let go
  Entity holeCarrierModelEntity;
};
VES_FIELDS(HoleCarrierSnakeComp, holeCarrierModelEntityPrefab)

// What ties the hole to the body's end.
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

 private:
  void letGo(Entity snake, const HoleCarrierSnakeComp&);
};

}  // namespace Game
