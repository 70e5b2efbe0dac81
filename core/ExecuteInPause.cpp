/*
 * Hands the pause marker down from objects to the tweens and routines below them. It looks at the
 * moving entities that lack the marker and climbs from each towards the root.
 */
#include "core/ExecuteInPause.h"

#include "core/Coroutines.h"
#include "core/tween/EntityTween.h"

namespace Vesko {

VES_COMPONENTS(ExecuteInPauseComp, CoroutineComp)

namespace {

bool liesBelowOne(const TransformComp& place) {
  // Begins at the parent; ancestors without an entity are passed over, not taken as the end.
  for (const Transform* at = place.transform->Parent(); at; at = at->Parent())
    if (const auto* link = at->gameObject.Get<GameObjectEntity>();
        link && link->entity.HasComponent<ExecuteInPauseComp>())
      return true;
  return false;
}

template <class Moving>
void spreadTo(World& world) {
  world.Q().Include<Moving>().template Exclude<ExecuteInPauseComp>().For([](Entity entity, const TransformComp& place) {
    if (liesBelowOne(place)) entity.AddComponent<ExecuteInPauseComp>();
  });
}

}  // namespace

void SpreadExecuteInPause(World& world) {
  spreadTo<TweenComp>(world);
  spreadTo<CoroutineComp>(world);
}

}  // namespace Vesko
