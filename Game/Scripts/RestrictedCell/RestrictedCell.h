#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

// A cell that nothing enters: a wall of the level. Neighbouring ones are joined.
struct RestrictedCellComp {
  Vesko::Ref<Vesko::GameObject> modelGo;  // its piece, by the neighbours that it has
};
VES_FIELDS(RestrictedCellComp)

class RestrictedCellSystem : public Vesko::Ecs::SystemBase {
 public:
  void Awake();
  void BreakRestrictedCell(Vesko::Vec2i);  // it becomes a cell like others
};

}  // namespace Game
