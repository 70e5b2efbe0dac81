/*
 * Decides whether a mover may enter a cell, from two grids of the same size: one of who holds each
 * cell, one of what lies on the ground. The single check also serves to fill a whole map of
 * blocked cells.
 */
#include "Game/Scripts/Level/GameGrid.h"

#include "Game/Scripts/RestrictedCell/RestrictedCell.h"

namespace Game {

VES_COMPONENTS(GameGridComp)

void GameGridComp::Bind(GameGridComp& board, GameObjectEntity& link) {
  // The ground takes its size from the grid on the same object, so both answer to the same cells.
  board.ground = GridContainer<CellGround>(link.Find<GridComp>()->description);
}

bool CanMoveToCell(const GridComp& grid, const GridContainer<CellGround>& ground, Vec2i cell, const Mover& who) {
  const CellGround* below = ground.TryGetCell(cell);
  // Outside the board there is no ground. This has to come first, as the checks below read the
  // grid at that cell.
  if (!below) return false;
  const auto stops = [&](Mover::Obstacle what) { return (who.stoppedBy & what) != 0; };
  if (stops(Mover::Others) && !grid.IsEmpty(cell)) return false;
  if (stops(Mover::Walls) && grid.GetCell(cell).HasComponent<RestrictedCellComp>()) return false;
  if (stops(Mover::Floors) && below->floor != TovriType::None && below->floor != who.type) return false;
  // A red apple lets a red snake in head first, but stops the same snake when it comes with its
  // tail.
  if (stops(Mover::Apples) && below->apple.IsAlive() && !(who.headFirst && below->appleType == who.type)) return false;
  return !stops(Mover::Smoke) || !below->smoke.IsAlive();
}

void FindBlockedCells(World& world, const Mover& who, BlockedGrid& blocked) {
  const GridComp& grid = GameGrid(world);
  const GridContainer<CellGround>& ground = GameGround(world);
  blocked.Reset(grid.description.size);
  for (int i = 0; i < grid.description.CellCount(); ++i) {
    const Vec2i cell = grid.description.IdxToGridPos(i);
    blocked.Set(cell, !CanMoveToCell(grid, ground, cell, who));
  }
}

}  // namespace Game
