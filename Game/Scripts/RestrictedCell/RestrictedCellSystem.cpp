#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/RestrictedCell/RestrictedCell.h"

namespace Game {

void RestrictedCellSystem::Awake() {
  const GridComp& grid = GameGrid(world());
  Q().Include<RestrictedCellComp>().For([&](Entity cell, const TransformComp& place) {
    grid.SetCell(cell, grid.WorldPosToGridPos(place.transform->Position()));
  });
}

}  // namespace Game
