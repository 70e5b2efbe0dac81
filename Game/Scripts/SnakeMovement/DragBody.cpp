/*
 * Works out where a dragged body can go and moves it there. PlanDrag strings the cell behind the
 * free end, the body and the way to the target into one line that runs from back to front. Advance
 * lets AdvanceHeldEnd move the held end along that line, then takes cells and points from the
 * stretch behind it. Going forward and backing up are thus one walk in two directions.
 */
#include "Game/Scripts/SnakeMovement/DragBody.h"

#include <algorithm>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameSettings.h"
#include "Game/Scripts/Snake/Snake.h"

namespace Game {

namespace {

int signOf(int value) {
  return value < 0 ? -1 : 1;
}

bool hasHole(const GridComp& grid, Vec2i cell) {
  return grid.GetCell(cell).HasComponent<HoleComp>();
}

// Within the cell under it the held end leans towards the finger.
void leanToTarget(const DragBody& body, const GridComp& grid, std::vector<Vec3>& line) {
  const float cellWidth = grid.description.cellSize.x;
  // The held cell's middle is dropped if the target is less than a cell from the point before it:
  // the line would otherwise run to the middle and turn back to the leaning point.
  if (glm::distance(body.target, line[line.size() - 2]) < cellWidth) line.pop_back();
  const Vec3 center = grid.GridPosToWorldPos(body.cells.front());
  const Vec3 way = body.target - center;
  // Cut just short of the cell's edge: with cells 1 wide, at 0.49 from the middle.
  Vec3 lean = center + Normalized(way) * std::min(glm::length(way), 0.5f * cellWidth - 0.01f);
  if (!body.yMovement) lean.z = center.z;
  if (!body.xMovement) lean.x = center.x;
  line.push_back(lean);
}

// Back along the line, unless the finger is really somewhere else: beside a body that winds, the nearest place of the
// line may lie far behind.
bool mayWalkBack(const std::vector<Vec3>& line, const PathWalker& front, Vec3 target, float distance) {
  if (distance < 2 || std::abs(glm::distance(front.currentPosition, target) - distance) < 0.2f) return true;
  // A short step back shows which way the line runs here. A negative dot product means that the
  // finger lies behind the held end.
  PathWalker probe = front;
  PathMath::WalkBack(line, probe, 0.1f);
  return glm::dot(target - front.currentPosition, front.currentPosition - probe.currentPosition) < 0;
}

}  // namespace

void FindStraightWay(Vec2i from, Vec2i target, const BlockedGrid& blocked, std::vector<Vec2i>& path) {
  Vec2i at = from, left = target - from;
  const auto step = [&](int axis) {
    if (left[axis] == 0) return false;
    Vec2i next = at;
    next[axis] += signOf(left[axis]);
    if (blocked.IsBlocked(next)) return false;
    left[axis] -= signOf(left[axis]);
    at = next;
    path.push_back(at);
    return true;
  };
  while (left != Vec2i(0)) {
    // From 0,0 to 3,1 the x side leads: 1,0, 2,0, 3,0, then 3,1. With 1,0 blocked the y step is
    // tried instead, and the way goes on from 0,1.
    const int first = std::abs(left.x) < std::abs(left.y) ? 1 : 0;
    if (!step(first) && !step(1 - first)) return;
  }
}

void PlanDrag(const DragBody& body, const GridComp& grid, const BlockedGrid& blocked, std::optional<Vec2i> retreat,
              DragPlan& plan) {
  static std::vector<Vec2i> forward;
  forward.clear();
  const Vec2i target = grid.WorldPosToGridPos(body.target);
  if (body.xMovement && body.yMovement) {
    AStar::GetGridPath(body.cells.front(), target, blocked, forward);
    if (!forward.empty()) forward.erase(forward.begin());
  }
  // Without a path, or with an axis locked, it goes straight as far as it can. A locked axis keeps
  // the held end's own coordinate.
  const Vec2i from = body.cells.front();
  if (forward.empty())
    FindStraightWay(from, {body.xMovement ? target.x : from.x, body.yMovement ? target.y : from.y}, blocked, forward);

  plan.cells.clear();
  // A retreat cell that the way forward also uses would stand in the plan twice.
  if (retreat && std::find(forward.begin(), forward.end(), *retreat) == forward.end()) plan.cells.push_back(*retreat);
  plan.cells.insert(plan.cells.end(), body.cells.rbegin(), body.cells.rend());
  plan.cells.insert(plan.cells.end(), forward.begin(), forward.end());
  if (hasHole(grid, plan.cells.back())) plan.cells.pop_back();  // holes are entered from beside them

  plan.line.clear();
  for (Vec2i cell : plan.cells) plan.line.push_back(grid.GridPosToWorldPos(cell));
  if (target == body.cells.front() && plan.line.size() > 1) leanToTarget(body, grid, plan.line);
}

PathWalker AdvanceHeldEnd(DragBody& body, const DragPlan& plan, const GridComp& grid, float maxStep) {
  const std::vector<Vec3>& line = plan.line;
  const Vec3 target = body.inputDone ? grid.SnapWorldPos(line.back()) : body.target;

  PathWalker front = PathMath::GetClosestPointOnPath(line, body.points.front());
  const float distance = PathMath::GetSignedDistance(line, PathMath::GetClosestPointOnPath(line, target), front);
  const float step = std::min({maxStep, std::abs(distance), grid.description.cellSize.x - 0.1f});
  // Stays true if the held end is level with the target or may not walk back.
  body.movementDone = true;
  if (distance > 0)
    body.movementDone = PathMath::Walk(line, front, step);
  else if (distance < 0 && mayWalkBack(line, front, target, -distance))
    body.movementDone = PathMath::WalkBack(line, front, step);
  return front;
}

void Advance(DragBody& body, DragPlan& plan, const GridComp& grid, float maxStep) {
  const std::vector<Vec3>& line = plan.line;
  const float spacing = GameSettings::Get().snakePointSampleDistance;
  const PathWalker front = AdvanceHeldEnd(body, plan, grid, maxStep);

  // With less than its length behind the held end the body stays on its cells.
  const auto under = std::find(plan.cells.begin(), plan.cells.end(), grid.WorldPosToGridPos(front.currentPosition));
  const auto behind = under - plan.cells.begin() + 1;
  const auto length = static_cast<std::ptrdiff_t>(body.cells.size());
  using SnakeUtils::Direction, SnakeUtils::LayAlong;
  if (under != plan.cells.end() && behind >= length) {
    // With six plan cells, a length of 3 and the held end over index 4, indices 2 to 4 are copied
    // in reverse, as the body keeps its held end first.
    std::reverse_copy(under + 1 - length, under + 1, body.cells.begin());
    LayAlong(line, front, body.pointCount, spacing, Direction::Back, body.points);
  }
  // Reached when pointCount has changed while the body stayed on its cells: the points are laid
  // anew from the middle of the held cell.
  if (static_cast<int>(body.points.size()) != body.pointCount) {
    const Vec3 head = grid.GridPosToWorldPos(body.cells.front());
    LayAlong(line, PathMath::GetClosestPointOnPath(line, head), body.pointCount, spacing, Direction::Back, body.points);
  }
}

}  // namespace Game
