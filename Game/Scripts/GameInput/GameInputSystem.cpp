#include "Game/Scripts/GameInput/GameInputSystem.h"

#include <algorithm>

#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelContext.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "core/input/FingerInput.h"

namespace Game {

SYSTEM_PHASES(GameInputSystem, Update)

namespace {
constexpr float kReach = 2;  // how near to an end a finger must land
}

void GameInputSystem::Update() {
  const LevelState& level = *GetInjection<LevelState>();
  const Finger finger = FingerInput::Default();
  if (level.state == LevelState::GameState::Game && !level.fortuneWheelToolUseActive) {
    if (finger.DownThisFrameNoUI()) press(finger.HitY(0));
    if (finger.down || finger.upThisFrame) steer(finger.HitY(0));  // a flick may end in the frame in which it moved
  }
  // Also while a tool is armed: a second finger may have done that, and the next press would steer two snakes.
  if (finger.upThisFrame) OnFingerUp();
}

void GameInputSystem::press(Vec3 point) {
  float distance = 0;
  const Entity snake = GetHitSnakeEntity(world(), point, kReach, distance);
  if (!snake.IsAlive()) return;
  const std::vector<Vec3>& body = snake.GetComponent<SnakeComp>().pointsWorld;
  const bool byHead = glm::distance(point, body.front()) < glm::distance(point, body.back());
  SetupSnakeToMovement(snake, byHead ? SnakePartType::Start : SnakePartType::End);
  LevelTimerSystem::StartLevel(world());
}

void GameInputSystem::steer(Vec3 point) {
  Q().For([&](SnakeWalkerComp& walker) {
    if (!walker.body.inputDone) walker.body.target = point;
  });
}

void GameInputSystem::OnFingerUp() {
  const GridComp& grid = GameGrid(world());
  Q().For([&](SnakeWalkerComp& walker) {
    walker.body.target = grid.SnapWorldPos(walker.body.target);
    walker.body.inputDone = true;
  });
}

Entity GameInputSystem::GetHitSnakeEntity(World& world, Vec3 point, float radius, float& distance) {
  Entity nearest = Entity::Null;
  distance = radius;
  world.Q().For([&](Entity entity, const SnakeComp& snake, const SnakeInteractionComp& interaction) {
    if (snake.pointsWorld.size() < 2 || !interaction.ignoreInputLogicLockers.IsOpen()) return;
    const float toEnd =
        std::min(glm::distance(point, snake.pointsWorld.front()), glm::distance(point, snake.pointsWorld.back()));
    if (toEnd >= distance) return;
    nearest = entity;
    distance = toEnd;
  });
  return nearest;
}

void GameInputSystem::SetupSnakeToMovement(Entity entity, SnakePartType heldEnd) {
  if (!entity.GetComponent<SnakeInteractionComp>().CanBeHeldBy(heldEnd)) {
    entity.AddComponent<SnakeCantTakeInputEventComp>();
    return;
  }
  SnakeWalkerMovementSystem::ForceCompleteMovement(entity, false);

  const SnakeComp& snake = entity.GetComponent<SnakeComp>();
  DragBody body{snake.pointsGrid, snake.pointsWorld, snake.snakeWorldPointsCount};
  const bool byTail = heldEnd == SnakePartType::End;
  if (byTail) {
    std::reverse(body.cells.begin(), body.cells.end());
    std::reverse(body.points.begin(), body.points.end());
  }
  body.target = body.points.front();
  const Entity walker = world().CreateEntity(SnakeWalkerComp{std::move(body), {entity}});
  entity.AddComponent(SnakeWalkerFollowerComp{walker, 0, byTail});
  entity.AddComponent<SnakeMovementStartedThisFrameComp>();
}

}  // namespace Game
