#include "Game/Scripts/GridCellModel/GridCellModel.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/RestrictedCell/RestrictedCell.h"

namespace Game {

VES_COMPONENTS(RestrictedCellComp)
SYSTEM_PHASES(RestrictedCellSystem, Awake)

LEVEL_WORDS({.place = kBoard,  // the sign # has it
             .word = "restricted",
             .isSolid = true,
             .make = [](const BoardThing& thing, const Json&, LevelBuilder& builder) -> GameObject& {
               return builder.Place("RestrictedCell", thing.cells.front());
             }})

void RestrictedCellSystem::Awake() {
  const GridComp& grid = GameGrid(world());
  Q().Include<RestrictedCellComp>().For([&](Entity cell, const TransformComp& place) {
    grid.SetCell(cell, grid.WorldPosToGridPos(place.transform->Position()));
  });
}

void RestrictedCellSystem::BreakRestrictedCell(Vec2i cell) {
  const GridComp& grid = GameGrid(world());
  grid.GetCell(cell).Destroy();
  grid.SetEmpty(cell);
  Get<GridCellModelSystem>().CreateTile(cell);
  Instantiate(world(), *GetInjection<PrefabReferences>()->restrictedCellDestroyParticleEntityPrefab,
              {.position = grid.GridPosToWorldPos(cell) + kUp * 0.25f, .rotation = kNoRotation});
}

}  // namespace Game
