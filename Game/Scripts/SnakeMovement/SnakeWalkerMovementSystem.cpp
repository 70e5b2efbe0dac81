#include <algorithm>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/GameSettings.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "app/CrashReport.h"
#include "engine/Time.h"

namespace Game {

SYSTEM_PHASES(SnakeWalkerMovementSystem, Awake, Update)

void SnakeWalkerMovementSystem::Awake() {
  aStarGridForward.Reset(GameGrid(world()).description.size);
}

void SnakeWalkerMovementSystem::Update() {
  Q().For([this](Entity entity, SnakeWalkerComp& walker) { step(entity, walker); });
}

void SnakeWalkerMovementSystem::ForceCompleteMovement(Entity snake, bool snap) {
  if (!snake.HasComponent<SnakeWalkerFollowerComp>()) return;
  const Entity walker = snake.GetComponent<SnakeWalkerFollowerComp>().snakeWalkerEntity;
  if (walker.IsAlive()) endDrag(walker.GetComponent<SnakeWalkerComp>(), snap);  // it goes in its next step
}

void SnakeWalkerMovementSystem::endDrag(SnakeWalkerComp& walker, bool snap) {
  for (Entity snake : std::exchange(walker.controllingSnakeEntities, {})) {
    if (!snake.IsAlive()) continue;
    snake.RemoveComponent<SnakeWalkerFollowerComp>();
    if (snap) SnakeUtils::SnapSnakeToGrid(snake);
  }
}

void SnakeWalkerMovementSystem::step(Entity walkerEntity, SnakeWalkerComp& walker) {
  const auto& snakes = walker.controllingSnakeEntities;
  const auto follows = [](Entity snake) { return snake.HasComponent<SnakeWalkerFollowerComp>(); };
  if (snakes.empty() || !std::all_of(snakes.begin(), snakes.end(), follows)) {
    endDrag(walker, true);
    walkerEntity.Destroy();
    return;
  }

  const GridComp& grid = GameGrid(world());
  const GridContainer<CellGround>& ground = GameGround(world());
  const Entity front = snakes.front();
  const TovriType type = front.GetComponent<SnakeComp>().type;
  const bool byTail = front.GetComponent<SnakeWalkerFollowerComp>().followReverse;
  const Mover forward = Mover::Snake(type, !byTail), backward = Mover::Snake(type, byTail);
  for (int i = 0; i < grid.description.CellCount(); ++i) {
    const Vec2i cell = grid.description.IdxToGridPos(i);
    aStarGridForward.Set(cell, !CanMoveToCell(grid, ground, cell, forward));
  }
  const Vec2i target = grid.WorldPosToGridPos(walker.body.target);
  if (!grid.description.IsOutOfBounds(target)) {
    const Entity hole = grid.GetCell(target);
    if (hole.HasComponent<HoleComp>() && hole.GetComponent<HoleComp>().type == type)
      aStarGridForward.Set(target, false);  // the way leads towards the hole
  }

  const Vec2i heldCell = walker.body.cells.front();
  const auto canBackInto = [&](Vec2i cell) { return CanMoveToCell(grid, ground, cell, backward); };
  PlanDrag(walker.body, grid, aStarGridForward, FindRetreat(walker.body, grid, canBackInto), plan);
  Advance(walker.body, plan, grid, GameSettings::Get().snakeMovementSpeed * Time::Delta());
  writeBack(walker, grid);
  if (walker.body.cells.front() != heldCell) SDK::CrashReportUtils::SnakeMovement(heldCell, walker.body.cells.front());

  if (walker.body.movementDone && walker.body.inputDone) {
    endDrag(walker, true);
    walkerEntity.Destroy();
  }
}

void SnakeWalkerMovementSystem::writeBack(const SnakeWalkerComp& walker, const GridComp& grid) {
  for (Entity snake : walker.controllingSnakeEntities)
    for (Vec2i cell : snake.GetComponent<SnakeComp>().pointsGrid) Release(grid, snake, cell);

  auto points = walker.body.points.begin();
  for (Entity entity : walker.controllingSnakeEntities) {
    SnakeComp& snake = entity.GetComponent<SnakeComp>();
    const auto& follower = entity.GetComponent<SnakeWalkerFollowerComp>();
    SnakeMovedOnGridThisFrameComp moved{snake.pointsGrid, {}, !follower.followReverse};
    const auto cells = walker.body.cells.begin() + follower.gridPointsStartIdx;
    std::copy_n(cells, snake.pointsGrid.size(), snake.pointsGrid.begin());
    snake.pointsWorld.assign(points, points + snake.snakeWorldPointsCount);
    if (follower.followReverse) {
      std::reverse(snake.pointsGrid.begin(), snake.pointsGrid.end());
      std::reverse(snake.pointsWorld.begin(), snake.pointsWorld.end());
    }
    for (Vec2i cell : snake.pointsGrid) grid.SetCell(entity, cell);
    moved.newGridPoints = snake.pointsGrid;
    entity.AddComponent(std::move(moved));
    // The next one begins a cell further on.
    if (entity != walker.controllingSnakeEntities.back())
      points += snake.snakeWorldPointsCount + SnakeUtils::EdgeCount(1) - 1;
  }
}

}  // namespace Game
