/*
 * Turns local points into cells and keeps which entity stands on which cell. Bind has to run
 * before cells are read or written, since it sets the transform and creates the container and the
 * signal that the other methods dereference.
 */
#include "core/grid/Grid.h"

#include "engine/Log.h"

namespace Vesko {

VES_COMPONENTS(GridComp, GridPositionComp, GridNodeComp)

Vec2i GridDescription::LocalPosToGridPos(Vec2 point) const {
  // With 3 by 3 cells of size 1 the bottom left centre is (-1, -1), so the point (0.5, 0.5)
  // becomes 1.5 and rounds to the even 2.
  const Vec2 cell = (point - BottomLeftGridCenter()) / cellSize;
  return {RoundToInt(cell.x), RoundToInt(cell.y)};
}

void LogOutOfBoundsCell(Vec2i cell) {
  Log::Error("Trying to access out of bounds cell: ({0}, {1})", cell.x, cell.y);
}

void GridComp::InitializeCells() {
  gridContainer = std::make_shared<GridContainer<Ecs::Entity>>(description, Ecs::Entity::Null);
  onCellChangedEvent = std::make_shared<Signal<const CellChangedEvent&>>();
}

void GridComp::Bind(GridComp& grid, GameObjectEntity& link) {
  grid.gridTransform = &link.transform();
  grid.gridEntity = link.entity;
  grid.InitializeCells();
}

Ecs::Entity GridComp::GetCell(Vec2i cell) const {
  if (const Ecs::Entity* found = gridContainer->TryGetCell(cell)) return *found;
  LogOutOfBoundsCell(cell);
  return Ecs::Entity::Null;
}

void GridComp::SetCell(Ecs::Entity entity, Vec2i cell) const {
  // Outside of the board no event is sent and the container only logs. SetEmpty bypasses this
  // method, so freeing a cell that way tells no listener.
  if (const Ecs::Entity* old = gridContainer->TryGetCell(cell)) (*onCellChangedEvent)({gridEntity, cell, *old, entity});
  gridContainer->SetCell(cell, entity);
}

bool GridComp::RayCast(Vec2i startPos, Vec2i dir, HitInfo& hitInfo, bool ignoreStartPos) const {
  hitInfo = {};
  // Leaving the board ends the loop through the null pointer, so `dir` must not be zero.
  for (Vec2i pos = ignoreStartPos ? startPos + dir : startPos;
       const Ecs::Entity* found = gridContainer->TryGetCell(pos); pos += dir) {
    if (found->IsNull()) continue;
    hitInfo = {*found, pos};
    return true;
  }
  return false;
}

}  // namespace Vesko
