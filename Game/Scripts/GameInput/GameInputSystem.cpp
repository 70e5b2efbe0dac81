/*
 * Turns one finger into one drag. While the level is being played, a press picks what lies near
 * the finger and gives it a movement component, and from that same frame on the finger's point at
 * height 0 becomes its target. Snakes, ropes and hoses are held as a DragBody whose first point is
 * the held end; boxes have a component of their own. Letting go ends this for all that is held,
 * and has to be noticed before the next press, or two things would be steered at once.
 */
#include "Game/Scripts/GameInput/GameInputSystem.h"

#include <algorithm>

#include "Game/Scripts/ConnectedSnake/ConnectedSnake.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/GameSettings.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/LevelIntro/LevelIntroSystem.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "Game/Scripts/MovableBox/MovableBox.h"
#include "Game/Scripts/RopeCarrierSnake/RopeCarrierSnake.h"
#include "Game/Scripts/SingleDirectionSnake/SingleDirectionSnake.h"
#include "Game/Scripts/SkateSnake/SkateSnake.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "Game/Scripts/SteeringMovement/SteeringMovement.h"
#include "Game/Scripts/VacuumCleaner/VacuumCleaner.h"
#include "core/input/FingerInput.h"
#include "core/tween/EntityTween.h"

namespace Game {

VES_COMPONENTS(SnakeCantTakeInputEventComp)
SYSTEM_PHASES(GameInputSystem, Update)

namespace {

constexpr float kReach = 2;  // how near to an end a finger must land

// A tie goes to End: a finger on the very middle of a straight snake takes it by the tail.
SnakePartType nearerEnd(Vec3 point, const std::vector<Vec3>& line) {
  return glm::distance(point, line.front()) < glm::distance(point, line.back()) ? SnakePartType::Start
                                                                                : SnakePartType::End;
}

// Cells and points are turned round together when the end is held, so the front is the held end in
// both. The target starts on that end, so a body that is not steered yet has nowhere to go.
DragBody heldBy(SnakePartType end, std::vector<Vec2i> cells, std::vector<Vec3> points, int pointCount) {
  if (end == SnakePartType::End) {
    std::ranges::reverse(cells);
    std::ranges::reverse(points);
  }
  DragBody body{std::move(cells), std::move(points), pointCount};
  body.target = body.points.front();
  return body;
}

// Bodies that were let go may still exist, but are passed over here: the next finger must not
// steer them, nor may a second release snap their target again.
template <class Visit>
void forEachHeldBody(World& world, const Visit& visit) {
  const auto ifHeld = [&](DragBody& body) {
    if (!body.inputDone) visit(body);
  };
  world.Q().For([&](SnakeWalkerComp& walker) { ifHeld(walker.body); });
  world.Q().For([&](RopeWalkerComp& walker) { ifHeld(walker.body); });
  world.Q().For([&](VacuumCleanerInputMovementComp& movement) { ifHeld(movement.body); });
}

// These look for something nearer than `distance`, which then says how near it is.
Entity getHitRopeEntity(World& world, Vec3 point, float& distance) {
  Entity nearest = Entity::Null;
  world.Q().For([&](Entity entity, const RopeComp& rope) {
    if (rope.pointsWorld.size() < 2 || rope.blockInput) return;
    for (Vec3 end : {rope.pointsWorld.front(), rope.pointsWorld.back()}) {
      if (glm::distance(point, end) >= distance) continue;
      nearest = entity;
      distance = glm::distance(point, end);
    }
  });
  return nearest;
}

Entity getHitVacuumCleanerEntity(World& world, Vec3 point, float& distance) {
  Entity nearest = Entity::Null;
  world.Q().For([&](Entity entity, const VacuumCleanerComp& vacuumCleaner) {
    const std::vector<Vec3>& hose = vacuumCleaner.pointsWorld;
    // Only the last point of a hose can be grabbed, which is why its setup takes it by End without
    // asking for the nearer one.
    if (hose.size() < 2 || glm::distance(point, hose.back()) >= distance) return;
    nearest = entity;
    distance = glm::distance(point, hose.back());
  });
  return nearest;
}

// The one that lies on that cell.
Entity getHitMovableBoxEntity(World& world, Vec2i cell) {
  const GridComp& grid = GameGrid(world);
  Entity hit = Entity::Null;
  world.Q().For([&](Entity entity, const MovableBoxComp& box) {
    // The offsets count from the pivot's cell. With the pivot on 3,2 a touch on 4,2 looks for the
    // offset 1,0, so a gap in the shape of a box is no hit.
    const Vec2i pivot = grid.WorldPosToGridPos(box.pivotTransform->transform.Position());
    if (hit.IsNull() && std::ranges::find(box.pointOffsets, cell - pivot) != box.pointOffsets.end()) hit = entity;
  });
  return hit;
}

void scaleModel(Entity box, float scale) {
  const Entity model = BindToEntity(*box.GetComponent<SteeringMovementComp>().model, box.world());
  // A press and a release can follow each other within the 0.1 seconds of the tween; the first is
  // finished before the second starts, so that they do not both work on the scale.
  ForceCompleteTween(model);
  Tween(model).ScaleTo(0.1f, Vec3(scale));
}

void scaleRiders(const SkateComp& skate, Vec3 scale) {
  // A skate may still list a rider whose entity is gone, so each is asked first.
  for (const SkateComp::Rider& rider : skate.riders)
    if (rider.snake.IsAlive()) GetTransform(rider.snake).SetLocalScale(scale);
}

}  // namespace

void GameInputSystem::Update() {
  const LevelState& level = *GetInjection<LevelState>();
  const Finger finger = FingerInput::Default();
  if (level.state == LevelState::GameState::Game && !level.fortuneWheelToolUseActive &&
      !Get<LevelIntroSystem>().IsIntroRunning()) {
    // The press comes before the steering, so what has just been taken gets its target in the same
    // frame.
    if (finger.DownThisFrameNoUI()) press(finger.HitY(0));
    if (finger.down || finger.upThisFrame) steer(finger.HitY(0));  // a flick may end in the frame in which it moved
  }
  // Also while a tool is armed: a second finger may have done that, and the next press would steer two snakes.
  if (finger.upThisFrame) OnFingerUp();
}

// A box counts where it lies, everything else by its nearest end.
void GameInputSystem::press(Vec3 point) {
  const Entity box = getHitMovableBoxEntity(world(), GameGrid(world()).WorldPosToGridPos(point));
  if (box.IsAlive()) {
    setupMovableBoxToMovement(box, point);
  } else {
    // Each search gets the distance that the one before left behind and finds only what is nearer
    // still, so the last hit is the nearest and the answers are asked in reverse order. With a
    // snake at 1.5, a rope at 1.2 and a hose at 1.4 the rope lowers the limit to 1.2, the hose
    // finds nothing and the rope is taken. At equal distance the earlier search wins.
    float distance = 0;
    const Entity snake = GetHitSnakeEntity(world(), point, kReach, distance);
    const Entity rope = getHitRopeEntity(world(), point, distance);
    const Entity vacuumCleaner = getHitVacuumCleanerEntity(world(), point, distance);
    if (vacuumCleaner.IsAlive())
      setupVacuumCleanerToMovement(vacuumCleaner);
    else if (rope.IsAlive())
      setupRopeToMovement(rope, nearerEnd(point, rope.GetComponent<RopeComp>().pointsWorld));
    else if (snake.IsAlive())
      SetupSnakeToMovement(snake, nearerEnd(point, snake.GetComponent<SnakeComp>().pointsWorld));
    else
      return;
  }
  // Reached even when the snake refused to be dragged; only a press that hits nothing leaves the
  // timer alone.
  LevelTimerSystem::StartLevel(world());
}

void GameInputSystem::steer(Vec3 point) {
  forEachHeldBody(world(), [&](DragBody& body) { body.target = point; });
  Q().For([&](MovableBoxMovementComp& movement) { movement.targetPos = point; });
}

void GameInputSystem::OnFingerUp() {
  const GridComp& grid = GameGrid(world());
  forEachHeldBody(world(), [&](DragBody& body) {
    // The target moves from the finger's last point to the grid, so the body is not sent to a
    // place between cells. The walker itself stays and still has that last target to work with.
    body.target = grid.SnapWorldPos(body.target);
    body.inputDone = true;
  });
  // Has to run before the boxes lose their MovableBoxMovementComp below, since that is how the
  // held skate is told from the others.
  Q().Include<MovableBoxMovementComp>().For([](const SkateComp& skate) { scaleRiders(skate, Vec3(1)); });
  Q().Include<MovableBoxComp, MovableBoxMovementComp>().For([](Entity box) {
    SnapMovableBoxToGrid(box);
    box.RemoveComponent<MovableBoxMovementComp>();
  });
}

Entity GameInputSystem::GetHitSnakeEntity(World& world, Vec3 point, float radius, float& distance) {
  Entity nearest = Entity::Null;
  // The caller's value is overwritten, and stays at the radius when nothing is hit, so it can
  // serve as the limit for a further search. An end at exactly the radius is not a hit.
  distance = radius;
  world.Q().For([&](Entity entity, const SnakeComp& snake, const SnakeInteractionComp& interaction) {
    // A snake locked this way is as good as absent, and one farther off may be found instead. The
    // inputLockers are not asked here: such a snake is found and then refuses.
    if (snake.pointsWorld.size() < 2 || !interaction.ignoreInputLogicLockers.IsOpen()) return;
    const float toEnd =
        std::min(glm::distance(point, snake.pointsWorld.front()), glm::distance(point, snake.pointsWorld.back()));
    if (toEnd >= distance) return;
    nearest = entity;
    distance = toEnd;
  });
  return nearest;
}

void GameInputSystem::SetupSnakeToMovement(Entity touched, SnakePartType heldEnd) {
  std::vector<Entity> snakes;
  std::vector<SnakePartType> leadingEnds;
  // The touched snake brings along all that are connected to it, and each gets the end with which
  // it leads, derived from the end that the finger holds.
  ConnectedSnakesUtils::GetConnectedSnakeEntities(touched, snakes);
  ConnectedSnakesUtils::GetConnectedSnakesHoldingPartTypes(snakes, leadingEnds, heldEnd);
  const auto isLocked = [](Entity snake) { return !snake.GetComponent<SnakeInteractionComp>().inputLockers.IsOpen(); };
  // One locked snake holds back the whole chain, while the question of the end is put to the
  // touched snake alone. Nothing has been changed up to here, so a refusal leaves no half-built
  // walker.
  if (!touched.GetComponent<SnakeInteractionComp>().CanBeHeldBy(heldEnd) || std::ranges::any_of(snakes, isLocked)) {
    touched.AddComponent<SnakeCantTakeInputEventComp>();
    return;
  }

  SnakeWalkerComp walker{{}, snakes};
  std::vector<Vec3> line;
  const Entity walkerEntity = world().CreateEntity();
  for (std::size_t i = 0; i < snakes.size(); ++i) {
    // An earlier movement is brought to its end before the cells and points are read, or the new
    // body would be built from a state that is about to change.
    SnakeWalkerMovementSystem::ForceCompleteMovement(snakes[i], false);
    const SnakeComp& snake = snakes[i].GetComponent<SnakeComp>();
    const DragBody part = heldBy(leadingEnds[i], snake.pointsGrid, snake.pointsWorld, snake.snakeWorldPointsCount);
    // The size is taken before this snake's cells are appended, so it is the index of its first
    // cell in the joint body. A chain of three and two cells gives 0 and 3.
    snakes[i].AddComponent(SnakeWalkerFollowerComp{walkerEntity, static_cast<int>(walker.body.cells.size()),
                                                   leadingEnds[i] == SnakePartType::End});
    snakes[i].AddComponent<SnakeMovementStartedThisFrameComp>();
    walker.body.cells.insert(walker.body.cells.end(), part.cells.begin(), part.cells.end());
    line.insert(line.end(), part.points.begin(), part.points.end());
    // The last point of one snake and the first of the next are counted already, so the gap adds
    // one point less than it has edges: 9 if EdgeCount(1) were 10.
    walker.body.pointCount += part.pointCount + (i > 0 ? SnakeUtils::EdgeCount(1) - 1 : 0);  // the next cell
  }
  // Read here because the line may be moved away just below.
  walker.body.target = line.front();
  if (snakes.size() == 1)
    walker.body.points = std::move(line);
  else  // evenly over the gaps between them, too
    SnakeUtils::LayAlong(line, PathMath::GetStartWalker(line), walker.body.pointCount,
                         GameSettings::Get().snakePointSampleDistance, SnakeUtils::Direction::Forward,
                         walker.body.points);
  if (touched.HasComponent<SingleDirectionSnakeComp>()) {
    const auto& way = touched.GetComponent<SingleDirectionSnakeComp>();
    walker.body.xMovement = way.xDirection;
    walker.body.yMovement = way.yDirection;
  }
  // Added last, once the body is complete; the followers have known the entity since the loop.
  walkerEntity.AddComponent(std::move(walker));
}

void GameInputSystem::setupRopeToMovement(Entity entity, SnakePartType heldEnd) {
  // As with a snake, the old movement ends before the rope's cells and points are copied.
  RopeSystem::ForceCompleteMovement(entity, false);
  const RopeComp& rope = entity.GetComponent<RopeComp>();
  const Entity walker = world().CreateEntity(
      RopeWalkerComp{heldBy(heldEnd, rope.pointsGrid, rope.pointsWorld, rope.worldPointsCount), entity});
  entity.AddComponent(RopeWalkerFollowerComp{walker, heldEnd == SnakePartType::End});
}

void GameInputSystem::setupVacuumCleanerToMovement(Entity entity) {
  const VacuumCleanerComp& vacuumCleaner = entity.GetComponent<VacuumCleanerComp>();
  const int pointCount = static_cast<int>(vacuumCleaner.pointsWorld.size());
  // The component sits on the hose's own entity; there is no separate walker with a follower as
  // for snakes and ropes.
  entity.AddComponent(VacuumCleanerInputMovementComp{
      heldBy(SnakePartType::End, vacuumCleaner.pointsGrid, vacuumCleaner.pointsWorld, pointCount)});
}

void GameInputSystem::setupMovableBoxToMovement(Entity entity, Vec3 point) {
  const bool isSkate = entity.HasComponent<SkateComp>();
  const MovableBoxComp& box = entity.GetComponent<MovableBoxComp>();
  const Vec3 pivot = box.pivotTransform->transform.Position();
  // The last value keeps where on the box the finger landed: a pivot at 2.0 and a finger at 2.3
  // give -0.3 on that axis.
  entity.AddComponent(MovableBoxMovementComp{point, pivot, pivot - point});
  if (isSkate) scaleRiders(entity.GetComponent<SkateComp>(), SkateSnakeSystem::SkateSnakeInputScale);
  scaleModel(entity, isSkate ? 0.95f : 0.9f);
}

void GameInputSystem::SnapMovableBoxToGrid(Entity entity) {
  const Vec3 pivot = entity.GetComponent<MovableBoxComp>().pivotTransform->transform.Position();
  Transform& place = GetTransform(entity);
  // The pivot need not be the entity's own position, so the entity is shifted by as much as the
  // pivot is off its cell. With the entity at 2.8, the pivot at 2.3 and the cell at 2.0 it goes to
  // 2.5.
  place.SetPosition(place.Position() + GameGrid(entity.world()).SnapWorldPos(pivot) - pivot);
  // The steering gets the new place as its target too, or it would keep the one from the drag.
  entity.GetComponent<SteeringMovementComp>().target = place.Position();
  scaleModel(entity, 1);
}

}  // namespace Game
