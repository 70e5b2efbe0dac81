/*
 * Marks the blocked cells of a grid once, then looks at each update for a path between two markers
 * and keeps it as cells and as world positions.
 */
#include "devtools/Trials/PathExample.h"

#include "engine/Log.h"

namespace Game {

VES_COMPONENTS(GridElementComp)
VES_BEHAVIOURS(AStarLevelController)

void AStarExampleSystem::Awake() {
  const auto& board = Q().Singleton<GridComp>().Get<GridComp>();
  // Filled only here, so a blocker that moves later is not noticed.
  grid.Reset(board.description.size);
  Q().Include<GridElementComp>().For(
      [&](const TransformComp& at) { grid.Set(board.WorldPosToGridPos(at.transform->Position()), true); });
}

void AStarExampleSystem::Update() {
  const auto& board = Q().Singleton<GridComp>().Get<GridComp>();
  const auto& markers = *GetInjection<AStarTestData>();
  const auto cellOf = [&](const GameObject& marker) { return board.WorldPosToGridPos(marker.transform.Position()); };
  AStar::GetGridPath(cellOf(*markers.start), cellOf(*markers.target), grid, foundedPathGrid);
  foundedPathWorld.clear();
  for (const Vec2i cell : foundedPathGrid) foundedPathWorld.push_back(board.GridPosToWorldPos(cell));
  if (foundedPathGrid.empty()) Log::Info("No path found");
}

void AStarLevelController::Awake() {
  // The order matters: the system's Awake queries entities, so binding comes first, and its Update
  // needs the injected markers.
  BindNewGameObjectsToEntities(world);
  world.Inject(aStarTestData);
  System().Awake();
}

}  // namespace Game
