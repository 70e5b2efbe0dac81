/*
 * Copies what the solver needs from a running level into a LevelSnapshot. Snakes are read before
 * holes, because a hole's usefulness depends on which types of snake can still move and enter one.
 * Whatever else occupies a cell of the grid becomes a wall.
 */
#include <set>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Snake/Snake.h"
#include "devtools/Solver/BoardModel.h"

namespace Game::SolverOptimized {

LevelSnapshot LevelSnapshotGenerator::TakeSnapshot(World& world) {
  const GridComp& grid = GameGrid(world);
  LevelSnapshot snapshot{grid.description.size};
  std::set<TovriType> seekHoles;
  world.Q().For([&](const SnakeComp& snake, const SnakeInteractionComp& interaction) {
    const bool canBeMoved = interaction.inputLockers.IsOpen();
    // One open end is enough, be it head or tail.
    const bool canEnterHole = interaction.headEnterHoleLockers.IsOpen() || interaction.tailEnterHoleLockers.IsOpen();
    snapshot.snakes.push_back({std::string(NameOf(snake.type)), canBeMoved, canEnterHole, snake.pointsGrid});
    if (canBeMoved && canEnterHole) seekHoles.insert(snake.type);
  });
  world.Q().For([&](const TransformComp& place, const HoleComp& hole, const HoleInteractionComp& interaction) {
    // The flag needs both: a hole that takes snakes now and a movable snake of its type.
    snapshot.holes.push_back({std::string(NameOf(hole.type)), grid.WorldPosToGridPos(place.transform->Position()),
                              interaction.CanEnterSnake() && seekHoles.contains(hole.type)});
  });
  for (int i = 0; i < grid.description.CellCount(); ++i) {
    const Vec2i cell = grid.description.IdxToGridPos(i);
    const Entity there = grid.GetCell(cell);
    // Snakes and holes may occupy grid cells too, but are already recorded above.
    if (!there.IsNull() && !there.HasComponent<SnakeComp>() && !there.HasComponent<HoleComp>())
      snapshot.walls.push_back(cell);
  }
  return snapshot;
}

}  // namespace Game::SolverOptimized
