#include "core/Destroy.h"

#include "engine/Time.h"

namespace Vesko {

void DestroySystem::LateUpdate() {
  Q().For([](Entity entity, DestroyLaterComp& later) {
    if (later.lifeTime <= 0)
      entity.Destroy();
    else
      later.lifeTime -= Time::Delta();
  });
  Q().For([](Entity entity, const DestroyTogetherComp& together) {
    if (!together.entity.IsAlive()) entity.Destroy();
  });
}

}  // namespace Vesko
