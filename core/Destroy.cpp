/*
 * Removes entities for three reasons, checked one after the other in LateUpdate: out of the
 * camera's sight, time run out, or partner gone.
 */
#include "core/Destroy.h"

#include "engine/Time.h"
#include "engine/graphics/Camera.h"

namespace Vesko {

VES_COMPONENTS(DestroyLaterComp, DestroyOutOfScreenComp, DestroyTogetherComp)

void DestroySystem::LateUpdate() {
  if (const Camera* camera = Camera::Main())
    Q().For([&](Entity entity, const TransformComp& at, const DestroyOutOfScreenComp& bounds) {
      if (!camera->SeesBox(at.transform->Position(), bounds.boundSize)) entity.Destroy();
    });
  Q().For([](Entity entity, DestroyLaterComp& later) {
    // Checked before counting down: with 1 second and frames of 0.5, the entity goes in the third
    // pass.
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
