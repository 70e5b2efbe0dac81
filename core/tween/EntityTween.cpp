#include "core/tween/EntityTween.h"

#include "engine/Time.h"

namespace Vesko {

VES_COMPONENTS(SpringEffectComp, TweenComp)

TweenRunner Tween(Entity entity, Space space) {
  TweenRunner runner = Tween(GetTransform(entity), space);
  // In place if it can be, as an addition within an iteration would come too late for a removal of the old one.
  if (entity.HasComponent<TweenComp>())
    entity.GetComponent<TweenComp>() = {runner, false};
  else
    entity.AddComponent(TweenComp{runner, false});
  return runner;
}

bool HasTween(Entity entity) {
  return entity.HasComponent<TweenComp>() && !entity.GetComponent<TweenComp>().completed;
}

namespace {

// Its callbacks may have given the entity a new movement.
void markCompleted(Entity entity, const TweenRunner& ended) {
  if (!entity.HasComponent<TweenComp>()) return;
  auto& tween = entity.GetComponent<TweenComp>();
  if (tween.tweenRunner.IsSame(ended)) tween.completed = true;
}

}  // namespace

bool ForceCompleteTween(Entity entity) {
  if (!HasTween(entity)) {
    entity.RemoveComponent<TweenComp>();
    return false;
  }
  TweenRunner runner = entity.GetComponent<TweenComp>().tweenRunner;
  runner.ForceToEnd();
  markCompleted(entity, runner);
  return true;
}

void TweenSystem::Update() {
  bool anyEnded = false;
  Q().For([&](Entity entity, const TweenComp& tween) {
    TweenRunner runner = tween.tweenRunner;
    if (!runner.UpdateForward(Time::Delta())) return;
    markCompleted(entity, runner);
    anyEnded = true;
  });
  // Afterwards, so that what the callbacks start on any entity isn't removed along with what has ended.
  if (!anyEnded) return;
  Q().For([](Entity entity, const TweenComp& tween) {
    if (tween.completed) entity.RemoveComponent<TweenComp>();
  });
}

}  // namespace Vesko
