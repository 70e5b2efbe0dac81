#include "core/Coroutines.h"

#include "engine/Log.h"

namespace Vesko {

namespace {

Routine RunAndDestroy(Ecs::Entity host, Routine routine) {
  struct End {
    Ecs::Entity host;
    ~End() { host.Destroy(); }
  } whateverHappens{host};
  co_await std::move(routine);
}

}  // namespace

Ecs::Entity CoroutineSystem::StartCoroutine(Routine routine) {
  return Vesko::StartCoroutine(world(), std::move(routine));
}

Ecs::Entity StartCoroutine(Ecs::World& world, Routine routine) {
  const Ecs::Entity host = world.CreateEntity();
  host.AddComponent(CoroutineComp{RunAndDestroy(host, std::move(routine))});
  return host;
}

void StartCoroutine(Ecs::Entity entity, Routine routine) {
  // In place, so that a routine may start its successor in its last step.
  if (entity.HasComponent<CoroutineComp>())
    entity.GetComponent<CoroutineComp>().routine = std::move(routine);
  else
    entity.AddComponent(CoroutineComp{std::move(routine)});
}

void CoroutineSystem::Update() {
  bool anyEnded = false;
  Q().For([&](CoroutineComp& host) {
    try {
      host.routine.Step();
    } catch (const std::exception& error) {
      Log::Exception(error, "a routine");
    }
    anyEnded |= host.routine.IsDone();
  });
  // Afterwards, so that what begins on an entity isn't removed along with what has just ended there.
  if (!anyEnded) return;
  Q().For([](Ecs::Entity entity, const CoroutineComp& host) {
    if (host.routine.IsDone()) entity.RemoveComponent<CoroutineComp>();
  });
}

Routine UntilGone(Ecs::Entity entity) {
  while (entity.IsAlive()) co_await Frame();
}

}  // namespace Vesko
