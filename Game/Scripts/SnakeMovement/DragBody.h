#pragma once
#include <optional>
#include <vector>

#include "core/grid/AStar.h"
#include "core/grid/Grid.h"

// How a body that lies on cells follows a finger that holds one of its ends. Snakes, ropes and hoses move by this; what
// they may enter, and what else happens on their way, their systems say.
namespace Game {

using namespace Vesko;

struct DragBody {
  std::vector<Vec2i> cells;  // held end first
  std::vector<Vec3> points;  // the same way, evenly spaced
  int pointCount = 0;
  Vec3 target{0};  // where the finger points; after release the middle of a cell
  bool xMovement = true, yMovement = true;
  bool inputDone = false;     // the finger is gone
  bool movementDone = false;  // the held end is where it can get
};

// Where the body could go: from the cell behind its free end through itself to the target.
struct DragPlan {
  std::vector<Vec2i> cells;
  std::vector<Vec3> line;  // its last two points may be the same
};

// `blocked` is what the held end may not enter, `retreat` the free cell into which the other end may back.
void PlanDrag(const DragBody&, const GridComp&, const BlockedGrid& blocked, std::optional<Vec2i> retreat, DragPlan&);

// As far towards the target as it goes without a detour, along the longer side first. `path` gets the cells after
// `from`.
void FindStraightWay(Vec2i from, Vec2i target, const BlockedGrid& blocked, std::vector<Vec2i>& path);

// Moves the body along its plan, but no further than `maxStep` and always less than a cell.
void Advance(DragBody&, DragPlan&, const GridComp&, float maxStep);
// The same for a body that gets longer and shorter: only tells where its held end is now.
PathWalker AdvanceHeldEnd(DragBody&, const DragPlan&, const GridComp&, float maxStep);

// Where the free end would back into: the cell in which it still lies a little, then straight on, then to the sides.
template <class IsFree>
std::optional<Vec2i> FindRetreat(const DragBody& body, const GridComp& grid, const IsFree& isFree) {
  if (body.cells.size() < 2) return {};
  const Vec2i tail = body.cells.back(), next = body.cells[body.cells.size() - 2], way = tail - next;
  const Vec3 center = grid.GridPosToWorldPos(tail), rest = Normalized(body.points.back() - center);
  const Vec2i left = grid.WorldPosToGridPos(center + rest * grid.description.cellSize.x);
  if (left != next && IsNeighbor(left, tail) && isFree(left)) return left;
  if (isFree(tail + way)) return tail + way;
  if (!body.xMovement || !body.yMovement) return {};
  for (Vec2i side : {VesRotateClockwise90(way), VesRotateCounterClockwise90(way)})
    if (isFree(tail + side)) return tail + side;
  return {};
}

}  // namespace Game
