/*
 * Finds snakes with an end beside a hole that would take them and starts their way in. Update
 * marks each snake that moved on the grid with the end to ask about, and DetectHoleEnter answers
 * the marks; a second round asks the trailing end of single-direction snakes. If the end's lockers
 * are open, BeginEntry builds the path of the slide, locks the hole and counts the snake.
 * Otherwise the snake gets an event that tells of the refusal.
 */
#include <algorithm>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Hole/SnakePathGenerator.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/SingleDirectionSnake/SingleDirectionSnake.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/TwoSidedHole/TwoSidedHole.h"

namespace Game {

SYSTEM_PHASES(SnakeEnterHoleDetectionSystem, Update)

namespace {

// Two-sided holes take another colour from across.
TovriType typeTakenBy(Entity hole, Vec2i enterDirection) {
  // Such a hole has a HoleComp as well, but its one type doesn't decide here.
  if (hole.HasComponent<TwoSidedHoleComp>())
    return hole.GetComponent<TwoSidedHoleComp>().GetTypeFromEnterDirection(enterDirection);
  return hole.GetComponent<HoleComp>().type;
}

}  // namespace

// Only snakes that are being dragged are asked, and only the end that leads. Who moves along one line can't turn: he
// may go in with the other end as well.
void SnakeEnterHoleDetectionSystem::Update() {
  Q().For([](Entity snake, const SnakeMovedOnGridThisFrameComp& moved) {
    snake.AddComponent(DetectSnakeToEnterHoleComp{moved.movementFromHead});
  });
  DetectHoleEnter();
  // Marks of the first round must go, or the second would ask those snakes again about the same
  // end. A snake that got in during the first round is passed over in the second, since it is
  // already moving to a hole.
  Q().Include<DetectSnakeToEnterHoleComp>().RemoveComponentAll<DetectSnakeToEnterHoleComp>();
  Q().Include<SingleDirectionSnakeComp>().For([](Entity snake, const SnakeMovedOnGridThisFrameComp& moved) {
    snake.AddComponent(DetectSnakeToEnterHoleComp{!moved.movementFromHead});
  });
  DetectHoleEnter();
  Q().Include<DetectSnakeToEnterHoleComp>().RemoveComponentAll<DetectSnakeToEnterHoleComp>();
}

Entity SnakeEnterHoleDetectionSystem::GetNeighborHoleEntity(World& world, Vec2i cell, TovriType type) {
  const GridComp& grid = GameGrid(world);
  // The first hole that fits wins, in the order in which the neighbours are visited. A locked one
  // is passed over as if it weren't there, so a busy hole causes no refusal event.
  for (Vec2i neighbor : IterateNeighborPositions(cell)) {
    if (grid.description.IsOutOfBounds(neighbor)) continue;
    const Entity hole = grid.GetCell(neighbor);
    // The difference is the step into the hole: from 1,2 to a hole at 2,2 it is 1,0. HoleComp is
    // tested first because typeTakenBy reads it.
    if (hole.HasComponent<HoleComp>() && typeTakenBy(hole, neighbor - cell) == type &&
        hole.GetComponent<HoleInteractionComp>().CanEnterSnake())
      return hole;
  }
  return Entity::Null;
}

void SnakeEnterHoleDetectionSystem::DetectHoleEnter() {
  const GridComp& grid = GameGrid(world());
  Q().Exclude<SnakeMoveToHoleComp>().For([&](Entity entity, const SnakeComp& snake,
                                             const SnakeInteractionComp& interaction,
                                             const DetectSnakeToEnterHoleComp& detect) {
    const SnakePartType end = detect.movementFromHead ? SnakePartType::Start : SnakePartType::End;
    const Vec2i cell = detect.movementFromHead ? snake.pointsGrid.front() : snake.pointsGrid.back();
    const Entity hole = GetNeighborHoleEntity(world(), cell, snake.type);
    if (!hole.IsAlive()) return;
    // The hole is willing, so what refuses is a lock on this end of the snake itself.
    if (!interaction.EnterHoleLockers(end).IsOpen()) {
      entity.AddComponent<SnakeCouldNotEnterHoleEventComp>();
      return;
    }
    const Vec3 line[] = {grid.GridPosToWorldPos(cell), GetTransform(hole).Position()};
    std::vector<Vec3> approach;
    SnakePathGenerator::CreatePath(line, approach, GameSettings::Get().snakePathGeneratorParameter);
    BeginEntry(entity, hole, end, approach);
    entity.AddComponent<SnakeEnteringHoleEventComp>();
  });
}

void SnakeEnterHoleDetectionSystem::BeginEntry(Entity entity, Entity hole, SnakePartType end,
                                               std::span<const Vec3> approach) {
  const GridComp& grid = GameGrid(entity.world());
  const SnakeComp& snake = entity.GetComponent<SnakeComp>();
  SnakeMoveToHoleComp move{.holeEntity = hole, .enterWithTail = end == SnakePartType::End};

  std::vector<Vec3>& path = move.movementPath;
  for (Vec2i cell : snake.pointsGrid) path.push_back(grid.GridPosToWorldPos(cell));
  // The cells are listed from head to tail, and the path must finish with the end that goes first.
  // For a head at 2,1 and a tail at 1,1, entering by the head gives 1,1 then 2,1; entering by the
  // tail keeps the listed order.
  if (end == SnakePartType::Start) std::reverse(path.begin(), path.end());
  // Taken before the approach is added, so that it marks the entering end of the body. Taken
  // later, it would start at the hole.
  move.pathWalker = PathMath::GetEndWalker(path);
  path.insert(path.end(), approach.begin(), approach.end());
  const Vec2i endCell = end == SnakePartType::Start ? snake.pointsGrid.front() : snake.pointsGrid.back();
  move.enterDirection = grid.WorldPosToGridPos(GetTransform(hole).Position()) - endCell;
  if (hole.HasComponent<TwoSidedHoleComp>()) hole.AddComponent(TwoSidedHoleEnteringHoleEventComp{move.enterDirection});
  // Deeper than the snake has to sink before it is removed.
  const float depth = static_cast<float>(snake.pointsGrid.size()) * grid.description.cellSize.y + 5;
  // With three cells and a cell height of 1 this point lies 3 + 5 = 8 below the hole.
  path.push_back(GetTransform(hole).Position() - kUp * depth);

  entity.AddComponent(std::move(move));
  // Set at once, so another snake checked later in the same round finds the hole taken.
  hole.GetComponent<HoleInteractionComp>().holeLockers.Set(LockConstants::SnakeEnterHoleKey, true);
  // Counts entries that have begun; completedSnakeCount is kept apart for snakes that are wholly
  // in.
  ++entity.world().GetInjection<LevelState>()->instantCompletedSnakeCount;
}

}  // namespace Game
