/*
 * Moves the hose of a vacuum cleaner, and keeps its cells on the grid and its points in the world
 * in step. While the nozzle is held, a drag plans a way for it and lays the hose along that way,
 * or draws it in if the finger goes back over the hose. Once the input component is gone, the hose
 * is drawn in a step each frame until a single cell is left. Both ways end in layHose, so the
 * points have the same form whoever moved them.
 */
#include <algorithm>

#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/GameSettings.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/VacuumCleaner/VacuumCleaner.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(VacuumCleanerComp, VacuumCleanerInputMovementComp, LeafMovementComp)
SYSTEM_PHASES(VacuumCleanerMovementSystem, Awake, InputMovementUpdate, PullVacuumMovement)

LEVEL_WORDS({.place = kBoard,
             .word = "vacuum",
             .mechanic = MechanicType::VacuumCleaner,
             .isSolid = true,
             .make = [](const BoardThing& thing, const Json&, LevelBuilder& builder) -> GameObject& {
               return builder.Place("VacuumCleaner", thing.cells.front());
             }})

namespace {

// The hose comes up from below its vacuum cleaner. Its points are evenly spaced from the nozzle on.
void layHose(VacuumCleanerComp& vacuumCleaner, std::vector<Vec3> line) {
  // Thanks to this extra point even a drawn-in hose has two points, which others rely on when they
  // take a direction from the last two.
  line.insert(line.begin(), line.front() - kUp);
  const float spacing = GameSettings::Get().snakePointSampleDistance;
  std::vector<Vec3>& points = vacuumCleaner.pointsWorld;
  points.clear();
  PathWalker walker = PathMath::GetEndWalker(line);
  do {
    points.push_back(walker.currentPosition);
  } while (!PathMath::WalkBack(line, walker, spacing));
  // What is left over of the spacing falls at the base. With a length of 1 and a spacing of 0.3
  // the points lie 0, 0.3, 0.6 and 0.9 from the nozzle, and the base is added at 1. A base that
  // was already hit isn't added twice.
  if (glm::distance(points.back(), line.front()) > 0.001f) points.push_back(line.front());
  std::ranges::reverse(points);
}

std::vector<Vec3> upTo(const PathWalker& nozzle, const std::vector<Vec3>& line) {
  std::vector<Vec3> part(line.begin(), line.begin() + nozzle.currentIdx + 1);
  part.push_back(nozzle.currentPosition);
  return part;
}

float stepOfFrame() {
  return GameSettings::Get().snakeMovementSpeed * Time::Delta();
}

// Two cells behind the nozzle or more.
bool isBackOnHose(const std::vector<Vec2i>& cells, Vec2i finger) {
  // Of five cells the first three count; the nozzle's cell and the one behind it are left to the
  // normal drag. The size test also keeps end() - 2 inside the vector.
  return cells.size() > 2 && std::find(cells.begin(), cells.end() - 2, finger) != cells.end() - 2;
}

}  // namespace

void VacuumCleanerMovementSystem::Awake() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](Entity entity, VacuumCleanerComp& vacuumCleaner, const TransformComp& place) {
    vacuumCleaner.pointsGrid = {grid.WorldPosToGridPos(place.transform->Position())};
    grid.SetCell(entity, vacuumCleaner.pointsGrid.front());
    layHose(vacuumCleaner, {place.transform->Position()});
  });
}

void VacuumCleanerMovementSystem::InputMovementUpdate() {
  Q().For([](VacuumCleanerComp& vacuumCleaner) {
    // Done for those that nobody holds too, so their nozzles show no movement in this frame.
    vacuumCleaner.oldTipPos = vacuumCleaner.newTipPos = vacuumCleaner.pointsWorld.back();
  });
  Q().For([this](Entity entity, VacuumCleanerComp& vacuumCleaner, VacuumCleanerInputMovementComp& movement) {
    drag(entity, vacuumCleaner, movement.body);
    vacuumCleaner.newTipPos = vacuumCleaner.pointsWorld.back();
    // A lifted finger alone isn't enough: PullVacuumMovement skips whoever has this component, so
    // the nozzle first comes to rest and is then drawn in.
    if (movement.body.movementDone && movement.body.inputDone) entity.RemoveComponent<VacuumCleanerInputMovementComp>();
  });
}

void VacuumCleanerMovementSystem::drag(Entity entity, VacuumCleanerComp& vacuumCleaner, DragBody& body) {
  const GridComp& grid = GameGrid(world());
  std::vector<Vec2i>& cells = vacuumCleaner.pointsGrid;
  if (isBackOnHose(cells, grid.WorldPosToGridPos(body.target))) {
    drawIn(entity, vacuumCleaner);  // however it winds
  } else {
    FindBlockedCells(world(), Mover::Hose(), blocked);
    PlanDrag(body, grid, blocked, {}, plan);
    const PathWalker nozzle = AdvanceHeldEnd(body, plan, grid, stepOfFrame());
    const auto under = std::ranges::find(plan.cells, grid.WorldPosToGridPos(nozzle.currentPosition));
    // A nozzle that is over no planned cell leaves hose, cells and body as they were.
    if (under == plan.cells.end()) return;

    // All old cells are released before the new ones are set. The two lists overlap, and the other
    // order would free cells that the hose still covers.
    for (Vec2i cell : cells) Release(grid, entity, cell);
    cells.assign(plan.cells.begin(), under + 1);
    for (Vec2i cell : cells) grid.SetCell(entity, cell);
    layHose(vacuumCleaner, upTo(nozzle, plan.line));
  }
  // The body is held by its nozzle and so runs the other way round. It is refreshed after drawing
  // in as well, or the next plan would start from a hose that is no longer there.
  body.cells.assign(cells.rbegin(), cells.rend());
  body.points.assign(vacuumCleaner.pointsWorld.rbegin(), vacuumCleaner.pointsWorld.rend());
}

void VacuumCleanerMovementSystem::PullVacuumMovement() {
  Q().Exclude<VacuumCleanerInputMovementComp>().For([this](Entity entity, VacuumCleanerComp& vacuumCleaner) {
    if (!vacuumCleaner.IsDrawnIn()) drawIn(entity, vacuumCleaner);
  });
}

void VacuumCleanerMovementSystem::drawIn(Entity entity, VacuumCleanerComp& vacuumCleaner) {
  const GridComp& grid = GameGrid(world());
  std::vector<Vec2i>& cells = vacuumCleaner.pointsGrid;
  std::vector<Vec3> line;
  for (Vec2i cell : cells) line.push_back(grid.GridPosToWorldPos(cell));
  PathWalker nozzle = PathMath::GetClosestPointOnPath(line, vacuumCleaner.pointsWorld.back());
  // The step stays below one cell, 0.9 for a cell of 1, so a long frame can't carry the nozzle
  // over more than one border.
  const bool isHome = PathMath::WalkBack(line, nozzle, std::min(stepOfFrame(), grid.description.cellSize.x - 0.1f));
  const Vec2i last = isHome ? cells.front() : grid.WorldPosToGridPos(nozzle.currentPosition);
  // Cells behind the nozzle stay taken. The first one is the vacuum cleaner's own and is never
  // released here.
  for (; !vacuumCleaner.IsDrawnIn() && cells.back() != last; cells.pop_back()) Release(grid, entity, cells.back());
  // As soon as the nozzle is over the first cell the hose snaps home, without walking the rest of
  // the way.
  layHose(vacuumCleaner, vacuumCleaner.IsDrawnIn() ? std::vector{line.front()} : upTo(nozzle, line));
}

}  // namespace Game
