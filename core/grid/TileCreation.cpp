/*
 * Replaces a scene's placeholders by joined tile models. The controller binds the scene's objects
 * to its own world first, so that the system's queries can find them; the system then enters the
 * placeholders into the grid and picks a piece for each occupied cell by its eight neighbours. The
 * grid must be filled completely before the first piece is chosen, or it would miss neighbours
 * that come later.
 */
#include "core/grid/TileCreation.h"

#include "engine/graphics/MeshRenderer.h"

namespace Vesko {

VES_COMPONENTS(Tile8PlaceHolderComp)
VES_BEHAVIOURS(Tile8GeneratorLevelController)

void Tile8CreationSystem::Awake() {
  fillGrid();
  placeModels();
}

void Tile8CreationSystem::fillGrid() {
  const auto& grid = Q().Include<TileGeneratorComp>().Singleton<GridComp>().Get<GridComp>();
  Q().Include<Tile8PlaceHolderComp>().For([&](Entity placeHolder, const TransformComp& at) {
    grid.SetCell(placeHolder, grid.WorldPosToGridPos(at.transform->Position()));
    if (auto* renderer = at.transform->gameObject.Get<MeshRenderer>()) renderer->SetEnabled(false);
  });
}

void Tile8CreationSystem::placeModels() {
  Q().For([](const GridComp& grid, const TileGeneratorComp& generator) {
    Transform& parent = GameObject::Create("Tile8 Model Parent").transform;
    const auto isOccupied = [&](Vec2i cell) {
      // Cells at the edge have neighbours outside of the board. TryGetCell answers null for these,
      // where GetCell would log an error.
      const Entity* occupant = grid.gridContainer->TryGetCell(cell);
      return occupant && occupant->IsAlive();
    };
    for (int i = 0; i < grid.description.CellCount(); ++i) {
      const Vec2i cell = grid.description.IdxToGridPos(i);
      if (grid.IsEmpty(cell)) continue;
      const Tile8 tile = GetTile(PatternAround(cell, isOccupied));
      // `at` throws when the list is too short for the kind that the neighbours call for.
      Clone(*generator.tiles.at(static_cast<std::size_t>(tile.kind)),
            {.parent = &parent,
             .position = grid.GridPosToWorldPos(cell),
             .rotation = AngleAxis(static_cast<float>(tile.zRotation), kForward)});
    }
  });
}

void Tile8GeneratorLevelController::Awake() {
  BindNewGameObjectsToEntities(world);
  systems.Get<Tile8CreationSystem>().Awake();
}

}  // namespace Vesko
