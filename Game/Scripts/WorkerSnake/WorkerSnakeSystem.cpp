#include <algorithm>
#include <utility>

#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Snake/Snake.h"
#include "Game/Scripts/WorkerSnake/WorkerSnake.h"

namespace Game {

VES_COMPONENTS(WorkerSnakeComp, TrafficConePlacerComp, TrafficConeComp, ConeConnectorLineComp)
SYSTEM_PHASES(WorkerSnakeSystem, Awake, OnPickerUsedEvent, SnakeMovementStartedThisFrameUpdate, OnEnteringHoleEvent,
              Update, Render)
LEVEL_WORDS({.place = kSnake,
             .word = "worker",
             .value = Value::BodyCells,
             .mechanic = MechanicType::WorkerTovri,
             .isPlanned = true})

void WorkerSnakeSystem::Awake() {}
void WorkerSnakeSystem::OnPickerUsedEvent() {}
void WorkerSnakeSystem::SnakeMovementStartedThisFrameUpdate() {}
void WorkerSnakeSystem::OnEnteringHoleEvent() {}
void WorkerSnakeSystem::Update() {}
void WorkerSnakeSystem::Render() {}

void WorkerSnakeSystem::CollectTrafficCones(Entity worker, const GridComp& grid) {
  for (Entity placer : worker.GetComponent<WorkerSnakeComp>().placerEntityList)
    for (Entity entity : placer.GetComponent<TrafficConePlacerComp>().trafficConeEntities) {
      TrafficConeComp& cone = entity.GetComponent<TrafficConeComp>();
      if (std::exchange(cone.placed, false)) Release(grid, entity, cone.placedPosGrid);
    }
}

void WorkerSnakeSystem::PlaceTrafficCones(Entity snake, const GridComp& grid) {
  const GridContainer<CellGround>& ground = GameGround(snake.world());
  const std::vector<Vec2i>& body = snake.GetComponent<SnakeComp>().pointsGrid;
  const WorkerSnakeComp& worker = snake.GetComponent<WorkerSnakeComp>();
  for (std::size_t i = 0; i < worker.placerEntityList.size(); ++i) {
    const auto around = IterateNeighborPositions(body[static_cast<std::size_t>(worker.hasMechanismIndexArray[i])]);
    for (Entity entity : worker.placerEntityList[i].GetComponent<TrafficConePlacerComp>().trafficConeEntities) {
      TrafficConeComp& cone = entity.GetComponent<TrafficConeComp>();
      const auto free = std::ranges::find_if(
          around, [&](Vec2i cell) { return CanMoveToCell(grid, ground, cell, Mover::Cone()); });
      if (cone.placed || free == around.end()) continue;
      cone.placed = true;
      cone.placedPosGrid = *free;
      grid.SetCell(entity, *free);
    }
  }
}

}  // namespace Game
