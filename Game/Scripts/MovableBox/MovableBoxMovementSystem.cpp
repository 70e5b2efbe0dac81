/*
 * Moves a held box after the finger. In each frame follow() takes the box off the grid, lets
 * findWay() look for a free way, walks along it and puts the box back on its new cells. The entity
 * jumps from cell to cell, while the steering target moves smoothly and leanWithinCell() keeps it
 * out of blocked neighbours.
 */
#include <algorithm>

#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/MovableBox/MovableBox.h"
#include "Game/Scripts/SnakeMovement/DragBody.h"
#include "Game/Scripts/SteeringMovement/SteeringMovement.h"
#include "app/CrashReport.h"
#include "core/Sound.h"
#include "engine/Time.h"

namespace Game {

SYSTEM_PHASES(MovableBoxMovementSystem, Update)

void MovableBoxMovementSystem::Update() {
  Q().For([this](Entity entity, const MovableBoxComp& box, MovableBoxMovementComp& movement,
                 SteeringMovementComp& steering) { follow(entity, box, movement, steering.target); });
}

// Its cells follow the finger along a free way; its model leans towards it as far as there is room.
void MovableBoxMovementSystem::follow(Entity entity, const MovableBoxComp& box, MovableBoxMovementComp& movement,
                                      Vec3& modelTarget) {
  const GridComp& grid = GameGrid(world());
  Transform& place = GetTransform(entity);
  const Vec3 toPivot = box.pivotTransform->transform.Position() - place.Position();
  const Vec2i pivot = grid.WorldPosToGridPos(place.Position() + toPivot);
  // Its own cells must be free before findWay() runs, or the box would block itself. They are set
  // again below, at the new place.
  for (Vec2i offset : box.pointOffsets) Release(grid, entity, pivot + offset);

  const Vec3 target = movement.targetPos + movement.fingerToPivot;
  const Vec2i targetCell = grid.WorldPosToGridPos(target);
  findWay(box, pivot, targetCell);
  Vec3& at = movement.currentPivotWorldPos;
  Vec2i newPivot = pivot;
  // Nothing to walk: the finger is in the pivot's cell or no nearer cell can be reached. The lean
  // below still limits the model.
  if (way.size() == 1) {
    at = target;
  } else {
    std::vector<Vec3> line;
    for (Vec2i cell : way) line.push_back(grid.GridPosToWorldPos(cell));
    PathWalker walker = PathMath::GetClosestPointOnPath(line, at);
    PathMath::Walk(line, walker, box.movementSpeed * Time::Delta());
    newPivot = grid.WorldPosToGridPos(walker.currentPosition);
    const Vec3 drawn = modelTarget + toPivot;
    // The walked point lies farther from the model than the finger does, so following it would
    // overshoot.
    const bool isPast = glm::distance(target, drawn) < glm::distance(walker.currentPosition, drawn);
    at = (isPast || way.size() == 2) && newPivot == targetCell ? target : walker.currentPosition;
  }
  modelTarget = leanWithinCell(box, newPivot, at) - toPivot;

  place.SetPosition(grid.GridPosToWorldPos(newPivot) - toPivot);
  for (Vec2i offset : box.pointOffsets) grid.SetCell(entity, newPivot + offset);
  // The sound and the report belong to a change of cell, not to every frame of a drag.
  if (newPivot == pivot) return;
  SDK::CrashReportUtils::MovableBoxMovement(pivot, newPivot);
  if (box.pushSoundPrefab) InstantiateSound(world(), *box.pushSoundPrefab);
}

// From the pivot's cell as near to the target as it gets. Corners on the way are cut, but not the last ones.
void MovableBoxMovementSystem::findWay(const MovableBoxComp& box, Vec2i pivot, Vec2i target) {
  const GridComp& grid = GameGrid(world());
  const GridContainer<CellGround>& ground = GameGround(world());
  blocked.Reset(grid.description.size);
  for (int i = 0; i < grid.description.CellCount(); ++i) {
    const Vec2i cell = grid.description.IdxToGridPos(i);
    // The pivot can't be where any of the box's cells wouldn't fit. With offsets 0,0 and 1,0, a
    // closed cell 3,2 blocks the pivot at 3,2 and at 2,2.
    blocked.Set(cell, std::ranges::any_of(box.pointOffsets, [&](Vec2i offset) {
                  return !CanMoveToCell(grid, ground, cell + offset, Mover::Box());
                }));
  }
  way = {pivot};
  // A direction in which the box can't move keeps the pivot's own coordinate.
  FindStraightWay(pivot, {box.xMovement ? target.x : pivot.x, box.yMovement ? target.y : pivot.y}, blocked, way);
  // Goes backwards, so erasing doesn't shift the cells still to be looked at. From 2,2 over 3,2 to
  // 3,3 the middle cell goes if 2,3 is free too. Ways under 7 cells stay as they are.
  for (std::size_t i = way.size() < 7 ? 0 : way.size() - 5; i > 1; --i) {
    const Vec2i across = way[i + 2] - way[i];
    if (std::abs(across.x) == 1 && std::abs(across.y) == 1 && !blocked.IsBlocked(way[i] + way[i + 2] - way[i + 1]))
      way.erase(way.begin() + static_cast<std::ptrdiff_t>(i) + 1);
  }
}

// Uses `blocked` from this frame's findWay(). World z is the grid's y. With the center at 2,2 and
// 2.3,2.4 wanted, a blocked right side gives 2,2.4; if only the diagonal is blocked, y also wins
// and x goes back to the center.
Vec3 MovableBoxMovementSystem::leanWithinCell(const MovableBoxComp& box, Vec2i pivot, Vec3 wanted) const {
  const Vec3 center = GameGrid(world()).GridPosToWorldPos(pivot);
  const Vec2i dx{wanted.x >= center.x ? 1 : -1, 0}, dy{0, wanted.z >= center.z ? 1 : -1};
  const bool xFree = box.xMovement && !blocked.IsBlocked(pivot + dx);
  const bool yFree = box.yMovement && !blocked.IsBlocked(pivot + dy);
  if (xFree && yFree && !blocked.IsBlocked(pivot + dx + dy)) return wanted;
  if (yFree) return {center.x, wanted.y, wanted.z};
  return {xFree ? wanted.x : center.x, wanted.y, center.z};
}

}  // namespace Game
