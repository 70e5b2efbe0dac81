/*
 * Moves dragged ropes over the grid, counts down the snakes they still wait for, and draws them.
 * MovementUpdate steps the walker entity that holds a rope and copies its cells and points to
 * RopeComp; Update makes finished ropes vanish and lets dropped ones fall; Render builds the tube.
 * pointsGrid holds the cells a rope occupies, pointsWorld its exact line, and
 * interpolatedPointsWorld the softened line that is drawn.
 */
#include <algorithm>

#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/GameSettings.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/RopeCarrierSnake/RopeCarrierSnake.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "core/Sound.h"
#include "engine/Haptics.h"
#include "engine/Time.h"

namespace Game {

VES_COMPONENTS(RopeComp)
SYSTEM_PHASES(RopeSystem, MovementUpdate, Update, Render)

void RopeSystem::MovementUpdate() {
  Q().For([this](Entity drag, RopeWalkerComp& walker) {
    if (!walker.controllingRopeEntity.HasComponent<RopeWalkerFollowerComp>()) return drag.Destroy();  // it has vanished
    step(walker);
    // The body may rest while the input goes on, and the input may end while the body is still on
    // its way, so the walker goes only when both are over.
    if (walker.body.movementDone && walker.body.inputDone) ForceCompleteMovement(walker.controllingRopeEntity, true);
  });
  Q().For([](RopeComp& rope) {
    if (!rope.pointsWorld.empty())
      SnakeUtils::FollowSoftly(rope.pointsWorld, rope.interpolatedPointsWorld, rope.headMovement, rope.tailMovement);
  });
}

void RopeSystem::step(RopeWalkerComp& walker) {
  const GridComp& grid = GameGrid(world());
  const GridContainer<CellGround>& ground = GameGround(world());
  FindBlockedCells(world(), Mover::Rope(), blocked);
  const std::optional<Vec2i> retreat =
      FindRetreat(walker.body, grid, [&](Vec2i cell) { return CanMoveToCell(grid, ground, cell, Mover::Rope()); });
  PlanDrag(walker.body, grid, blocked, retreat, plan);
  Advance(walker.body, plan, grid, GameSettings::Get().snakeMovementSpeed * Time::Delta());

  const Entity entity = walker.controllingRopeEntity;
  RopeComp& rope = entity.GetComponent<RopeComp>();
  const bool followReverse = entity.GetComponent<RopeWalkerFollowerComp>().followReverse;
  RopeMovedOnGridThisFrameComp moved{{rope.pointsGrid, {}, !followReverse}};
  // All old cells are released before the new ones are set, because the two overlap: on the way
  // from 0,2 1,2 2,2 to 1,2 2,2 3,2, a later release would empty 1,2 and 2,2 again.
  for (const Vec2i cell : rope.pointsGrid) Release(grid, entity, cell);
  rope.pointsGrid = walker.body.cells;
  rope.pointsWorld = walker.body.points;
  // The walker's order can run against the rope's own. Turning both lists keeps the rope's first
  // point the same, whichever end is dragged.
  if (followReverse) {
    std::ranges::reverse(rope.pointsGrid);
    std::ranges::reverse(rope.pointsWorld);
  }
  for (const Vec2i cell : rope.pointsGrid) grid.SetCell(entity, cell);
  moved.newGridPoints = rope.pointsGrid;
  entity.AddComponent(std::move(moved));
}

// Ends a drag, and does nothing for a rope that no walker holds. With snap the world points are
// put back in line with the cells; without it they stay where the drag left them.
void RopeSystem::ForceCompleteMovement(Entity entity, bool snap) {
  if (!entity.HasComponent<RopeWalkerFollowerComp>()) return;
  entity.GetComponent<RopeWalkerFollowerComp>().snakeRopeWalkerEntity.Destroy();
  entity.RemoveComponent<RopeWalkerFollowerComp>();
  if (!snap) return;
  RopeComp& rope = entity.GetComponent<RopeComp>();
  SnakeUtils::SnapWorldPointsByGridPoints(GameGrid(entity.world()), rope.worldPointsCount, rope.pointsGrid,
                                          rope.pointsWorld);
}

void RopeSystem::Update() {
  const int completed = GetInjection<LevelState>()->completedSnakeCount;
  Q().For([&](Entity entity, RopeComp& rope) {
    // A step of 0 means that the count has not changed, so the text is written only when there is
    // a new number.
    if (rope.requiredSnakes.Step(completed) == 0) return;
    rope.requiredSnakeText->text = std::to_string(rope.requiredSnakes.left);
    if (rope.requiredSnakes.left == 0) vanish(entity);
  });
  Q().For([this](Entity entity, RopeComp& rope, RopeFallDownComp& falling) { fall(entity, rope, falling); });
}

// Frees the cells, strews effects along the drawn line and removes the rope. Destroy comes last,
// because rope and line refer to the entity's component until then.
void RopeSystem::vanish(Entity entity) {
  constexpr float kBetweenEffects = 0.5f;
  const GridComp& grid = GameGrid(world());
  const RopeComp& rope = entity.GetComponent<RopeComp>();
  for (const Vec2i cell : rope.pointsGrid) Release(grid, entity, cell);
  const std::vector<Vec3>& line = rope.interpolatedPointsWorld;
  PathWalker walker = PathMath::GetStartWalker(line);
  // The first effect comes before the first walk, so even a very short line gets one; the next
  // ones follow at 0.5, 1 and so on.
  do {
    Instantiate(world(), *rope.ropeDestroyEffectPrefab, {.position = walker.currentPosition, .rotation = kNoRotation});
  } while (!PathMath::Walk(line, walker, kBetweenEffects));
  InstantiateSound(world(), *rope.ropeDestroySoundPrefab);
  Haptics::Play(Pulse::Light);
  // The snake may still be carrying the rope. Without its component it goes home like a snake that
  // never had one.
  if (rope.ownerSnakeEntity.IsAlive()) rope.ownerSnakeEntity.RemoveComponent<RopeCarrierSnakeComp>();
  entity.Destroy();
}

// Works in two stages: the line is held at initialPositions until the other snake has slid off,
// then fallTimer takes it to dropPositions. Both lists need a point for each point of line.
void RopeSystem::fall(Entity entity, RopeComp& rope, RopeFallDownComp& falling) {
  std::vector<Vec3>& line = rope.pointsWorld;
  if (!falling.waitOtherSnakeDone) {
    // This reads the drawn line before the end of the method overwrites it. The fall itself begins
    // with the next Update.
    falling.waitOtherSnakeDone = HasSlidOff(falling.waitingSnakeEntity, rope.interpolatedPointsWorld);
    line = falling.initialPositions;
  } else {
    const bool hasLanded = falling.fallTimer.Update(Time::Delta());
    const float part = std::clamp(Easing::BounceOut(falling.fallTimer.NormalizedTime()), 0.0f, 1.0f);
    for (std::size_t i = 0; i < line.size(); ++i)
      line[i] = Lerp(falling.initialPositions[i], falling.dropPositions[i], part);
    if (hasLanded) {
      rope.blockInput = false;
      InstantiateSound(world(), *GetInjection<PrefabReferences>()->snakeReleaseSoundEntityPrefab);
      Haptics::Play(Pulse::Medium);
      entity.RemoveComponent<RopeFallDownComp>();
    }
  }
  // Replaces what FollowSoftly made of the line in this frame, so the bounce is shown without lag.
  rope.interpolatedPointsWorld = line;
}

void RopeSystem::Render() {
  constexpr float kHeight = 0.25f, kBow = 0.3f;
  constexpr float kNearest = 0.0316f;  // of two points that are drawn
  Q().For([this](const RopeComp& rope) {
    SnakeUtils::RoundCorners(rope.interpolatedPointsWorld, kBow, points);
    LineRenderer3D& tube = *rope.ropeRenderer;
    line.clear();
    for (const Vec3 point : points) {
      const Vec3 local = tube.transform().InverseTransformPoint(point + kUp * kHeight);
      // Measured from the last point kept, not from the last one seen: of points at 0, 0.02 and
      // 0.04 the middle one is dropped and 0.04 stays.
      if (line.empty() || glm::distance(line.back(), local) >= kNearest) line.push_back(local);
    }
    std::ranges::reverse(line);
    // The indicator and the end pieces follow from the same points, so an unchanged line spares
    // them as well as the mesh.
    if (line == tube.pathData.positions) return;
    tube.pathData.positions = line;
    tube.UpdateMesh();

    rope.indicatorTransform->transform.SetPosition(points[points.size() / 2] + kUp * 0.5f);
    // Each end piece looks along the line at its neighbour, so at least two points are needed
    // here.
    const std::size_t last = points.size() - 1;
    for (const auto& [end, at, next] : {std::tuple(0, std::size_t{0}, std::size_t{1}), {1, last, last - 1}}) {
      Transform& piece = rope.ropeEndTransforms[static_cast<std::size_t>(end)]->transform;
      piece.SetPosition(points[at] + kUp * kHeight);
      // Two points on one spot give no direction, and the piece then keeps the rotation it had.
      if (const Vec3 inwards = points[next] - points[at]; glm::length(inwards) > 0.00001f)
        piece.SetRotation(LookRotation(inwards));
    }
  });
}

}  // namespace Game
