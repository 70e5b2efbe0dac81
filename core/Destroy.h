#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Vesko {

struct DestroyLaterComp {
  float lifeTime = 0;  // seconds left
};
VES_FIELDS(DestroyLaterComp, lifeTime)

// Goes when the main camera doesn't see it any more.
struct DestroyOutOfScreenComp {
  Vec3 boundSize{1};  // along the world's axes, round its position
};
VES_FIELDS(DestroyOutOfScreenComp, boundSize)

struct DestroyTogetherComp {
  Entity entity;  // when this one is gone, so is its owner
};
VES_FIELDS(DestroyTogetherComp, entity)

class DestroySystem : public Ecs::SystemBase {
 public:
  void LateUpdate();
};

}  // namespace Vesko
