#pragma once
#include "ecs/System.h"
#include "engine/Routine.h"

namespace Vesko {

struct CoroutineComp {
  Routine routine;
};

// Routines that belong to entities: they take one step a frame and end with their entity.
class CoroutineSystem : public Ecs::SystemBase {
 public:
  Ecs::Entity StartCoroutine(Routine);  // on an entity of its own, which goes when the routine has ended
  void Update();
};

Ecs::Entity StartCoroutine(Ecs::World&, Routine);  // the same, for who has no system at hand

// On an existing entity, in place of the one that it may have; only the component goes at the end.
void StartCoroutine(Ecs::Entity, Routine);

// Until the entity is no more: popups, effects.
Routine UntilGone(Ecs::Entity);

}  // namespace Vesko
