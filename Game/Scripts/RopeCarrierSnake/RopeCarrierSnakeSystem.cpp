/*
 * Lets a snake carry a rope and leave it on the board. Awake creates the rope for each carrier,
 * and Update lays it along the snake's back anew as the body moves. When the snake goes into a
 * hole, OnEnteringHoleEvent gives the rope the snake's cells, prepares its fall and cuts the tie,
 * after which Update no longer touches it. HandOver passes the rope on to another snake before
 * that.
 */
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Hole/SnakePathGenerator.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/RopeCarrierSnake/RopeCarrierSnake.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"
#include "Game/Scripts/StackedSnake/StackedSnake.h"

namespace Game {

VES_COMPONENTS(RopeCarrierSnakeComp, RopeWalkerComp, RopeWalkerFollowerComp, RopeMovedOnGridThisFrameComp,
               RopeFallDownComp)
SYSTEM_PHASES(RopeCarrierSnakeSystem, Awake, OnEnteringHoleEvent, Update)
LEVEL_WORDS({.place = kSnake,
             .word = "rope",
             .value = Value::Number(0, 99),  // snakes home until it vanishes; it may lie there to the end
             .mechanic = MechanicType::RopeCarrierTovri,
             .notWith = {"hollow"},  // it would fall on who is in a gap
             .check =
                 [](const Json& count, const WordOwner& owner) {
                   if (owner.snake->cells.size() < 3) count.Fail("a rope needs a back of three cells");
                 },
             .add =
                 [](GameObject& head, const Json& count, LevelBuilder&) {
                   AddKind<RopeCarrierSnakeComp>(head).requiredSnakeCompleteCount = count.AsInt();
                 }})

namespace {

constexpr float kBackHeight = 0.5f;

std::vector<Vec3> raised(std::vector<Vec3> line) {
  for (Vec3& point : line) point.y += kBackHeight;
  return line;
}

// On the board it comes to rest in gentle waves.
std::vector<Vec3> waves(const std::vector<Vec3>& line) {
  constexpr SnakePathParameters kWaves{
      .pathSamplerStepLenght = 0.1f, .nIterations = 1, .frequency = 1.5f, .pathHalfWidth = 0.2f};
  std::vector<Vec3> waves;
  SnakePathGenerator::CreatePath(line, waves, kWaves);
  // Brings the waves to as many points as the line has, by cutting them or repeating the last one,
  // so the two lists of the fall match point for point.
  waves.resize(line.size(), waves.back());
  return waves;
}

// Neither head nor tail have room for it.
void layAlongBack(const SnakeComp& snake, const SnakeModelComp& model, RopeComp& rope) {
  const std::vector<Vec3>& body = snake.interpolatedPointsWorld;
  const auto halfCell = static_cast<std::size_t>(SnakeUtils::EdgeCount(0.5f));
  rope.pointsWorld.clear();
  // Leaves out half a cell at both ends. If that is 5 edges and the body has 21 points, the rope
  // takes points 6 to 15. Adding on the left side, not subtracting from the size, keeps a short
  // body from wrapping round below zero; it just gives no points.
  for (std::size_t i = halfCell + 1; i + halfCell < body.size(); ++i)
    rope.pointsWorld.push_back(body[i] + kUp * HeightOnBack(model, static_cast<int>(i), kBackHeight));
  rope.interpolatedPointsWorld = rope.pointsWorld;
  rope.worldPointsCount = static_cast<int>(rope.pointsWorld.size());
  ShowWorn(*rope.indicatorTransform, model, CellsTo(static_cast<int>(body.size() / 2)));
}

}  // namespace

void RopeCarrierSnakeSystem::Awake() {
  // The level word puts the component on the head object, while the query below needs it beside
  // SnakeComp, so this comes first.
  CarryToSnakes<RopeCarrierSnakeComp>(world());
  Q().For([this](Entity entity, const SnakeComp& snake, const SnakeModelComp& model, RopeCarrierSnakeComp& carrier) {
    carrier.ropeEntity = Instantiate(world(), *carrier.ropeEntityPrefab);
    RopeComp& rope = carrier.ropeEntity.GetComponent<RopeComp>();
    rope.requiredSnakes.left = carrier.requiredSnakeCompleteCount;
    rope.requiredSnakeText->text = std::to_string(carrier.requiredSnakeCompleteCount);
    rope.ownerSnakeEntity = entity;
    // While it is carried the rope takes no input of its own.
    rope.blockInput = true;
    layAlongBack(snake, model, rope);
  });
}

void RopeCarrierSnakeSystem::Update() {
  Q().Exclude<StackedInsideSnakeSpawnEffectComp>().For(
      [](const SnakeComp& snake, const SnakeModelComp& model, const RopeCarrierSnakeComp& carrier) {
        layAlongBack(snake, model, carrier.ropeEntity.GetComponent<RopeComp>());
      });
}

void RopeCarrierSnakeSystem::HandOver(Entity carrier, Entity heir) {
  // A copy, because the carrier's component is removed below while the heir needs the same values.
  // The rope must learn its new owner too, as the tie runs both ways.
  const RopeCarrierSnakeComp rope = carrier.GetComponent<RopeCarrierSnakeComp>();
  rope.ropeEntity.GetComponent<RopeComp>().ownerSnakeEntity = heir;
  heir.AddComponent(rope);
  carrier.RemoveComponent<RopeCarrierSnakeComp>();
}

// It takes the cells that the snake leaves, and stays above them until that has slid away.
void RopeCarrierSnakeSystem::OnEnteringHoleEvent() {
  const GridComp& grid = GameGrid(world());
  // A snake carried by the picker tool gets this same event, so its rope is left behind in the
  // same way.
  Q().Include<SnakeEnteringHoleEventComp>().For(
      [&](Entity entity, const SnakeComp& snake, const RopeCarrierSnakeComp& carrier) {
        RopeComp& rope = carrier.ropeEntity.GetComponent<RopeComp>();
        rope.ownerSnakeEntity = Entity::Null;
        // The rope takes over the cells as the snake still lists them, so they stay blocked once
        // it is gone.
        rope.pointsGrid = snake.pointsGrid;
        for (const Vec2i cell : rope.pointsGrid) grid.SetCell(carrier.ropeEntity, cell);
        rope.worldPointsCount = snake.snakeWorldPointsCount;
        // Replaces the points along the back by ones that follow the cells. The fall is worked out
        // from these, so this has to come before it: it starts at back height above them and ends
        // in the waves.
        SnakeUtils::SnapWorldPointsByGridPoints(grid, rope.worldPointsCount, rope.pointsGrid, rope.pointsWorld);
        carrier.ropeEntity.AddComponent(RopeFallDownComp{
            .waitingSnakeEntity = entity,
            .dropPositions = waves(rope.pointsWorld),
            .initialPositions = raised(rope.pointsWorld),
        });
        rope.interpolatedPointsWorld = rope.pointsWorld;
        // Without this, Update would go on laying the rope along the snake and overwrite the
        // points set here.
        entity.RemoveComponent<RopeCarrierSnakeComp>();
      });
}

}  // namespace Game
