/*
 * Moves dragged snakes over the grid. A walker entity stands for one drag: it has a body of cells
 * and points that starts at the held end, and a list of the snakes that make up this body. In each
 * update the walker marks blocked cells, plans a way, advances its body and copies the result back
 * into the snakes and the grid. Snakes keep their lists from the head on, the body from the held
 * end on, so followReverse says when a list has to be turned round. A drag ends by emptying the
 * list of snakes, and a walker without snakes is destroyed in its next step.
 */
#include <algorithm>

#include "Game/Scripts/Apple/Apple.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/HollowSnake/HollowSnake.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/GameSettings.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/TiedSnake/TiedSnake.h"
#include "Game/Scripts/TwoSidedHole/TwoSidedHole.h"
#include "Game/Scripts/WorkerSnake/WorkerSnake.h"
#include "app/CrashReport.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(SnakeWalkerComp, SnakeWalkerFollowerComp, SnakeMovementStartedThisFrameComp,
               SnakeMovedOnGridThisFrameComp)
SYSTEM_PHASES(SnakeWalkerMovementSystem, Update)

void SnakeWalkerMovementSystem::Update() {
  Q().For([this](Entity entity, SnakeWalkerComp& walker) { step(entity, walker); });
}

// Ends the drag for all snakes of the walker, not just for the one given. A snake that nobody
// drags is left as it is.
void SnakeWalkerMovementSystem::ForceCompleteMovement(Entity snake, bool snap) {
  if (!snake.HasComponent<SnakeWalkerFollowerComp>()) return;
  const Entity walker = snake.GetComponent<SnakeWalkerFollowerComp>().snakeWalkerEntity;
  if (walker.IsAlive()) endDrag(walker.GetComponent<SnakeWalkerComp>(), snap);  // it goes in its next step
}

// Makes a snake one cell longer, even in the middle of a drag. The walker has its own copy of the
// cells and points, so that copy must grow too, or the next writeBack would read past its end.
void SnakeWalkerMovementSystem::GrowAtTail(Entity entity, Vec2i cell) {
  const GridComp& grid = GameGrid(entity.world());
  SnakeComp& snake = entity.GetComponent<SnakeComp>();
  snake.pointsGrid.push_back(cell);
  grid.SetCell(entity, cell);
  // A new cell adds one edge's worth of points. The count has to be right before the walker's body
  // takes it over below, as writeBack cuts the body up by it.
  snake.snakeWorldPointsCount += SnakeUtils::EdgeCount(grid.description.cellSize.x);
  SnakeUtils::SnapSnakeToGrid(entity);
  const std::vector<Vec3>& points = snake.pointsWorld;
  std::vector<Vec3>& drawn = snake.interpolatedPointsWorld;
  // The points already drawn keep their smoothed places and just the missing ones at the tail are
  // added, so the visible body doesn't jump.
  drawn.insert(drawn.end(), points.begin() + static_cast<std::ptrdiff_t>(drawn.size()), points.end());

  if (!entity.HasComponent<SnakeWalkerFollowerComp>()) return;
  const auto& follower = entity.GetComponent<SnakeWalkerFollowerComp>();
  // The whole body is replaced by this one snake, which fits a walker that controls no others.
  DragBody& body = follower.snakeWalkerEntity.GetComponent<SnakeWalkerComp>().body;
  body.cells = snake.pointsGrid;
  body.points = points;
  body.pointCount = snake.snakeWorldPointsCount;
  if (!follower.followReverse) return;
  // Held by the tail, the body has to begin with the tail, so the new cell comes to its front.
  std::ranges::reverse(body.cells);
  std::ranges::reverse(body.points);
}

void SnakeWalkerMovementSystem::endDrag(SnakeWalkerComp& walker, bool snap) {
  // The list is emptied before the loop, so a second call finds nothing to do. Snakes that died
  // during the drag are passed over.
  for (Entity snake : std::exchange(walker.controllingSnakeEntities, {})) {
    if (!snake.IsAlive()) continue;
    snake.RemoveComponent<SnakeWalkerFollowerComp>();
    if (snap) SnakeUtils::SnapSnakeToGrid(snake);
  }
}

namespace {

// Somebody is in one of its gaps.
bool isBlockedInside(Entity snake, const GridComp& grid) {
  if (!snake.HasComponent<HollowSnakeComp>()) return false;
  const std::vector<Vec2i>& cells = snake.GetComponent<SnakeComp>().pointsGrid;
  return std::ranges::any_of(snake.GetComponent<HollowSnakeComp>().spaceIndexList,
                             [&](int gap) { return !grid.IsEmpty(cells[static_cast<std::size_t>(gap)]); });
}

bool isHomeOf(TovriType type, Entity hole) {
  if (!hole.HasComponent<HoleComp>()) return false;
  if (!hole.HasComponent<TwoSidedHoleComp>()) return hole.GetComponent<HoleComp>().type == type;
  return hole.GetComponent<TwoSidedHoleComp>().EnterSideOf(type).has_value();
}

// A chain lies on all cells between the spool and the tail, and is the only way back.
std::optional<Vec2i> lastCellOfChain(const SnakeTiedComp& tied, std::size_t snakeLength) {
  const std::vector<Vec2i>& way = tied.snakeMovedPointsGrid;
  return way.size() > snakeLength ? std::optional(way[way.size() - snakeLength - 1]) : std::nullopt;
}

// Brings the way up to date after a step and lays the chain on what the snake doesn't cover. It
// needs the snake's new cells, so it runs after writeBack.
void payOutChain(SnakeTiedComp& tied, const std::vector<Vec2i>& cells, const GridComp& grid) {
  std::vector<Vec2i>& way = tied.snakeMovedPointsGrid;
  for (Vec2i cell : way) Release(grid, tied.chainEntity, cell);
  // A head on a cell of the way has gone back, and what lay beyond it is dropped. Otherwise the
  // cells ahead of the old head are added, oldest first: a way A B C and a snake D C B from the
  // head give A B C D.
  const auto head = std::ranges::find(way, cells.front());
  if (head != way.end())
    way.erase(head + 1, way.end());
  else
    way.insert(way.end(), std::reverse_iterator(std::ranges::find(cells, way.back())), cells.rend());
  for (std::size_t i = 0; i + cells.size() < way.size(); ++i) grid.SetCell(tied.chainEntity, way[i]);
}

}  // namespace

void SnakeWalkerMovementSystem::step(Entity walkerEntity, SnakeWalkerComp& walker) {
  const GridComp& grid = GameGrid(world());
  const auto& snakes = walker.controllingSnakeEntities;
  // One snake that has lost its follower component or has somebody in a gap ends the drag for all
  // of them.
  const auto goesOn = [&](Entity snake) {
    return snake.HasComponent<SnakeWalkerFollowerComp>() && !isBlockedInside(snake, grid);
  };
  if (snakes.empty() || !std::all_of(snakes.begin(), snakes.end(), goesOn)) {
    endDrag(walker, true);
    walkerEntity.Destroy();
    return;
  }

  const Entity front = snakes.front();
  // The cones are taken up before the blocked cells are looked for and put down again after the
  // snake has its new cells.
  if (front.HasComponent<WorkerSnakeComp>()) WorkerSnakeSystem::CollectTrafficCones(front, grid);
  // Both are copied now, because Advance and writeBack overwrite the lists they come from.
  const Vec2i heldCell = walker.body.cells.front(), tail = front.GetComponent<SnakeComp>().pointsGrid.back();
  block(walker, grid);
  PlanDrag(walker.body, grid, aStarGridForward, findRetreat(walker, grid), plan);
  Advance(walker.body, plan, grid, GameSettings::Get().snakeMovementSpeed * Time::Delta());
  writeBack(walker, grid);
  if (front.HasComponent<SnakeTiedComp>())
    payOutChain(front.GetComponent<SnakeTiedComp>(), front.GetComponent<SnakeComp>().pointsGrid, grid);
  if (front.HasComponent<WorkerSnakeComp>()) WorkerSnakeSystem::PlaceTrafficCones(front, grid);
  eat(front, tail);

  const Vec2i newHeldCell = walker.body.cells.front();
  if (newHeldCell != heldCell) SDK::CrashReportUtils::SnakeMovement(heldCell, newHeldCell);
  // Both are needed: after the finger is lifted the body may still have way to go, and a body that
  // has arrived may still be held.
  if (walker.body.movementDone && walker.body.inputDone) {
    endDrag(walker, true);
    walkerEntity.Destroy();
  }
}

// Describes the front snake as a mover for one direction. Its head leads when she is held by the
// head and goes forward, or is held by the tail and goes backward, which is when followReverse
// equals backward. The list of snakes must not be empty; step sees to that.
Mover SnakeWalkerMovementSystem::MoverOf(const SnakeWalkerComp& walker, bool backward) {
  const Entity front = walker.controllingSnakeEntities.front();
  const bool headFirst = front.GetComponent<SnakeWalkerFollowerComp>().followReverse == backward;
  Mover mover = Mover::Snake(front.GetComponent<SnakeComp>().type, headFirst);
  const bool hasHead = front.GetComponent<SnakeModelComp>().snakeModelActiveness.headInActivators.IsOpen();
  // A cut has no mouth, and one that pulls others would grow into them.
  if (!hasHead || walker.controllingSnakeEntities.size() > 1) mover.headFirst = false;
  return mover;
}

// Fills aStarGridForward for the planning and may move the target. It has to run before PlanDrag,
// which reads both.
void SnakeWalkerMovementSystem::block(SnakeWalkerComp& walker, const GridComp& grid) {
  const Mover mover = MoverOf(walker, false);
  FindBlockedCells(world(), mover, aStarGridForward);
  for (Vec2i cell : walker.body.cells) aStarGridForward.Set(cell, true);  // also where it is hollow
  const Vec2i target = grid.WorldPosToGridPos(walker.body.target);
  // The bounds are tested first, since GetCell is asked for the same cell right after. Holes that
  // aren't home to this type stay blocked like other things.
  if (grid.description.IsOutOfBounds(target) || !isHomeOf(mover.type, grid.GetCell(target))) return;
  // The way leads towards the hole, and to the side that takes her if there are two.
  const Entity hole = grid.GetCell(target);
  const Vec2i side = hole.HasComponent<TwoSidedHoleComp>()
                         ? target + *hole.GetComponent<TwoSidedHoleComp>().EnterSideOf(mover.type)
                         : target;
  // With a free entering side the target itself moves there and the hole stays blocked. With one
  // side, or if that side is taken, the hole's own cell is opened so that a way can end in it.
  if (side != target && !aStarGridForward.IsBlocked(side))
    walker.body.target = grid.GridPosToWorldPos(side);
  else
    aStarGridForward.Set(target, false);
}

// Finds the cell into which the far end may back out. A tied snake can go back just along its
// chain; others need a cell that they may enter and that isn't part of the body.
std::optional<Vec2i> SnakeWalkerMovementSystem::findRetreat(const SnakeWalkerComp& walker, const GridComp& grid) {
  const std::vector<Vec2i>& cells = walker.body.cells;
  const Entity front = walker.controllingSnakeEntities.front();
  if (front.HasComponent<SnakeTiedComp>()) return lastCellOfChain(front.GetComponent<SnakeTiedComp>(), cells.size());
  const GridContainer<CellGround>& ground = GameGround(world());
  const Mover mover = MoverOf(walker, true);
  return FindRetreat(walker.body, grid, [&](Vec2i cell) {
    return CanMoveToCell(grid, ground, cell, mover) && std::ranges::find(cells, cell) == cells.end();
  });
}

// Looks under the head of the front snake, whichever end is held. The cell gives up its apple
// before PickApple runs, so the same apple can't be picked twice.
void SnakeWalkerMovementSystem::eat(Entity snake, Vec2i oldTail) {
  const SnakeComp& body = snake.GetComponent<SnakeComp>();
  CellGround& below = GameGround(world()).At(body.pointsGrid.front());
  if (below.apple.IsAlive() && below.appleType == body.type)
    Get<AppleSystem>().PickApple(std::exchange(below.apple, Entity::Null), snake, oldTail);
}

// Cuts the body up into its snakes, in the order of the list, and takes over their new cells.
void SnakeWalkerMovementSystem::writeBack(const SnakeWalkerComp& walker, const GridComp& grid) {
  // All snakes let go before one of them takes hold, as in a row one snake moves into cells that
  // another has just left.
  for (Entity snake : walker.controllingSnakeEntities)
    for (Vec2i cell : snake.GetComponent<SnakeComp>().pointsGrid) Release(grid, snake, cell);

  auto points = walker.body.points.begin();
  for (Entity entity : walker.controllingSnakeEntities) {
    SnakeComp& snake = entity.GetComponent<SnakeComp>();
    const auto& follower = entity.GetComponent<SnakeWalkerFollowerComp>();
    // Takes the old cells now, before they are overwritten; the new ones are filled in below.
    SnakeMovedOnGridThisFrameComp moved{snake.pointsGrid, {}, !follower.followReverse};
    const auto cells = walker.body.cells.begin() + follower.gridPointsStartIdx;
    std::copy_n(cells, snake.pointsGrid.size(), snake.pointsGrid.begin());
    snake.pointsWorld.assign(points, points + snake.snakeWorldPointsCount);
    if (follower.followReverse) {
      std::reverse(snake.pointsGrid.begin(), snake.pointsGrid.end());
      std::reverse(snake.pointsWorld.begin(), snake.pointsWorld.end());
    }
    SnakeUtils::HoldCells(entity);
    moved.newGridPoints = snake.pointsGrid;
    entity.AddComponent(std::move(moved));
    // The next one begins a cell further on.
    if (entity != walker.controllingSnakeEntities.back())
      points += snake.snakeWorldPointsCount + SnakeUtils::EdgeCount(1) - 1;
  }
}

}  // namespace Game
