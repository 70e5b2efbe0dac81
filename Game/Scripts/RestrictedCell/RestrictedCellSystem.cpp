/*
 * Builds the walls of a level and takes single ones away during play. Awake enters the walls in
 * the grid and gives each a model piece chosen by which of its neighbours are walls too.
 * BreakRestrictedCell turns one wall back into a plain cell and has the pieces around it chosen
 * again.
 */
#include "Game/Scripts/BoardObject/BoardObject.h"
#include "Game/Scripts/GridCellModel/GridCellModel.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/RestrictedCell/RestrictedCell.h"
#include "core/grid/TileGenerator8.h"

namespace Game {

VES_COMPONENTS(RestrictedCellComp)
SYSTEM_PHASES(RestrictedCellSystem, Awake)

LEVEL_WORDS({.place = kBoard,  // the sign # has it
             .word = "restricted",
             .isSolid = true,
             .make = [](const BoardThing& thing, const Json&, LevelBuilder& builder) -> GameObject& {
               return builder.Place("RestrictedCell", thing.cells.front());
             }})

namespace {

// A piece that goes on where a neighbour is a wall, too.
void showJoined(const GridComp& grid, Vec2i cell) {
  // A neighbour for which the grid has no cell counts as no wall, so pieces at the edge need no
  // special case.
  const auto isWall = [&](Vec2i near) {
    const Entity* holder = grid.gridContainer->TryGetCell(near);
    return holder && holder->HasComponent<RestrictedCellComp>();
  };
  const Tile8 tile = GetTile(PatternAround(cell, isWall));
  auto& wall = grid.GetCell(cell).GetComponent<RestrictedCellComp>();
  // This runs again for a wall when one beside it breaks, so the piece from before has to go
  // first.
  if (wall.modelGo) wall.modelGo->Destroy();
  wall.modelGo = Clone(LevelBuilder::Template("WallTile", {{"kind", tile.kind}}),
                       {.parent = &GetTransform(grid.GetCell(cell)),
                        .position = grid.GridPosToWorldPos(cell),
                        .rotation = AngleAxis(static_cast<float>(-tile.zRotation), kUp)});
}

}  // namespace

void RestrictedCellSystem::Awake() {
  // Must come before the loop: showJoined asks the grid for the wall itself and for its
  // neighbours.
  BoardObject::TakeCells<RestrictedCellComp>(world());
  const GridComp& grid = GameGrid(world());
  Q().Include<RestrictedCellComp>().For(
      [&](const TransformComp& place) { showJoined(grid, grid.WorldPosToGridPos(place.transform->Position())); });
}

void RestrictedCellSystem::BreakRestrictedCell(Vec2i cell) {
  const GridComp& grid = GameGrid(world());
  grid.GetCell(cell).Destroy();
  // The cell is emptied before the neighbours are looked at again; otherwise they would still join
  // up with the broken wall.
  grid.SetEmpty(cell);
  Get<GridCellModelSystem>().CreateTile(cell);
  Instantiate(world(), *GetInjection<PrefabReferences>()->restrictedCellDestroyParticleEntityPrefab,
              {.position = grid.GridPosToWorldPos(cell) + kUp * 0.25f, .rotation = kNoRotation});
  // Only walls are shown again, since showJoined needs the wall component on the cell it is given.
  for (Vec2i near : IterateNeighborPositionsAll(cell))
    if (const Entity* holder = grid.gridContainer->TryGetCell(near);
        holder && holder->HasComponent<RestrictedCellComp>())
      showJoined(grid, near);
}

}  // namespace Game
