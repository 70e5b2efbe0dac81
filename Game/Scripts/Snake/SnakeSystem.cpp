/*
 * Makes snakes of the level's parts, draws them and starts their way into a hole. The points go
 * through three stages: pointsWorld is where the body is, interpolatedPointsWorld follows it
 * softly, and the model's render points are those with round corners, raised to lie on the board.
 * AfterSnakeMovementUpdate does the second stage and BeforeSnakeRender the third, so the movement
 * must be done before the one and the drawing come after the other.
 */
#include "Game/Scripts/Snake/SnakeSystem.h"

#include "Game-Meta/Quests/LevelHistory.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/WorkerSnake/WorkerSnake.h"
#include "app/ProfileData.h"

namespace Game {

VES_COMPONENTS(SnakeComp, SnakeInteractionComp, SnakePartComp, SnakeHeadPartComp)
SYSTEM_PHASES(SnakeSystem, Awake, DestroyEditorSnakeParts, AfterSnakeMovementUpdate, OnEnteringHoleEvent,
              BeforeSnakeRender)

void SnakeSystem::Awake() {
  const GridComp& grid = GameGrid(world());
  std::vector<Vec2i> cells;
  Q().For([&](const SnakeHeadPartComp& head, const SnakePartComp& first) {
    const Entity snake = Instantiate(world(), *first.snakePrefab);
    cells.clear();
    for (const Ref<GameObject>& part : head.snakeParts) {
      // The parts live on until DestroyEditorSnakeParts, and whoever carries components over finds
      // the new snake through this.
      EntityOf(*part).GetComponent<SnakePartComp>().ownerSnakeEntity = snake;
      cells.push_back(grid.WorldPosToGridPos(part->transform.Position()));
    }
    SnakeUtils::InitializeSnakePoints(snake, cells);
  });
}

void SnakeSystem::DestroyEditorSnakeParts() {
  Q().Include<SnakePartComp>().DestroyAll();
}

void SnakeSystem::AfterSnakeMovementUpdate() {
  Q().For([this](Entity entity, SnakeComp& snake, const SnakeModelComp& model) {
    std::vector<Vec3>& drawn = snake.interpolatedPointsWorld;
    // The line is marked for drawing only while a point is still on its way, so a resting snake
    // doesn't ask for it.
    if (SnakeUtils::FollowSoftly(stoppedAtNeighbors(entity, snake), drawn, snake.headMovement, snake.tailMovement))
      model.snakeBodyLineRenderer3D->renderDirty = true;
  });
}

// The held end leans half a cell towards the finger, also where it can't go on. Drawn, it stops at who is in its way.
const std::vector<Vec3>& SnakeSystem::stoppedAtNeighbors(Entity entity, const SnakeComp& snake) {
  constexpr float kRoom = 0.2f;  // from the middle of its cell
  if (!entity.HasComponent<SnakeWalkerFollowerComp>()) return snake.pointsWorld;
  const auto& follower = entity.GetComponent<SnakeWalkerFollowerComp>();
  const auto& walker = follower.snakeWalkerEntity.GetComponent<SnakeWalkerComp>();
  // Only the first of the walker's snakes has the held end. The second cell is read below, so a
  // body of one cell has to leave here.
  if (walker.controllingSnakeEntities.front() != entity || walker.body.cells.size() < 2) return snake.pointsWorld;

  const GridComp& grid = GameGrid(world());
  const GridContainer<CellGround>& ground = GameGround(world());
  const Mover mover = SnakeWalkerMovementSystem::MoverOf(walker, false);
  const Vec2i cell = walker.body.cells.front();
  const Vec3 middle = grid.GridPosToWorldPos(cell);
  const std::size_t count = snake.pointsWorld.size();
  // A copy, since only the drawing gives way and pointsWorld must stay as the movement left it.
  // The buffer is shared by all snakes: what is returned holds until the next call.
  leaning = snake.pointsWorld;
  const auto givesWay = [&](Vec2i neighbor) {
    // The bounds are checked before the cell is read. A worker snake's own cone doesn't stop it.
    return CanMoveToCell(grid, ground, neighbor, mover) ||
           (!grid.description.IsOutOfBounds(neighbor) && WorkerSnakeSystem::IsConeOf(grid.GetCell(neighbor), entity));
  };
  for (Vec2i neighbor : IterateNeighborPositions(cell)) {
    // The second cell holds the snake's own body, which has to run through there.
    if (neighbor == walker.body.cells[1] || givesWay(neighbor)) continue;
    const Vec3 side = Normalized(grid.GridPosToWorldPos(neighbor) - middle);
    for (std::size_t i = 0; i < count; ++i) {
      // Counts from the held end, which is the last point when the snake is followed in reverse.
      // So the loop can break at the first point outside the cell.
      Vec3& point = leaning[follower.followReverse ? count - 1 - i : i];
      if (glm::distance(point, middle) > grid.description.cellSize.x / 2) break;  // of the next cell
      // Takes away only what reaches beyond the room on this side. A point 0.45 towards a blocked
      // neighbor goes back by 0.25 to 0.2; one at 0.1, or on the other side, stays.
      point -= side * std::max(glm::dot(point - middle, side) - kRoom, 0.0f);
    }
  }
  return leaning;
}

void SnakeSystem::BeforeSnakeRender() {
  Q().For([](const SnakeComp& snake, SnakeModelComp& model) { LayBodyAlong(snake.interpolatedPointsWorld, model); });
}

void SnakeSystem::LayBodyAlong(const std::vector<Vec3>& points, SnakeModelComp& model) {
  const TovriLineRenderer3D& tube = *model.snakeBodyLineRenderer3D;
  // The points are the middle of the tube. Without its radius added it would lie half below the
  // board.
  const Vec3 raised = tube.transform().Up() * tube.tovriPipeMeshSettings.radius;
  SnakeUtils::RoundCorners(points, 0.5f, model.renderPointsWorld);
  for (Vec3& point : model.renderPointsWorld) point += raised;
}

void SnakeSystem::OnEnteringHoleEvent() {
  const GridComp& grid = GameGrid(world());
  const LevelState& level = *GetInjection<LevelState>();
  Q().Include<SnakeEnteringHoleEventComp>().For([&](Entity entity, SnakeComp& snake, SnakeInteractionComp& interaction,
                                                    const SnakeModelComp& model, const SnakeMoveToHoleComp& move) {
    for (Vec2i cell : snake.pointsGrid) Release(grid, entity, cell);  // free for others from now on
    model.headAnimator->CrossFadeOnce(StateHash("Base Layer.SnakeMouthOpen"), 0.2f);
    model.headAnimator->Advance(0.01f);
    interaction.inputLockers.Set(LockConstants::SnakeHoleDetectionKey, true);
    SnakeWalkerMovementSystem::ForceCompleteMovement(entity, false);
    // The points may still lean towards the finger. Back on the cells they give the way into the
    // hole a clean start, but that needs at least one cell.
    if (!snake.pointsGrid.empty()) SnakeUtils::SnapSnakeToGrid(entity);  // a kind may have taken its body away
    // The last argument is true for a snake that goes in head first.
    QuestLevelSummary::Get().GetCurrentLevelData().AddCollectedSnake(snake.type, level.levelTimer.TimePassed(),
                                                                     !move.enterWithTail);
    if (level.levelStarted) ++ProfileData::Get().collectedTovriCount;
  });
}

}  // namespace Game
