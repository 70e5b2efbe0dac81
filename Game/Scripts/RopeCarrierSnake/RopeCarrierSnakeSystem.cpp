#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/RopeCarrierSnake/RopeCarrierSnake.h"
#include "Game/Scripts/Snake/Snake.h"

namespace Game {

VES_COMPONENTS(RopeCarrierSnakeComp, RopeComp)
SYSTEM_PHASES(RopeCarrierSnakeSystem, Awake, OnEnteringHoleEvent, Update)
SYSTEM_PHASES(RopeSystem, Awake, MovementUpdate, Update, Render)
LEVEL_WORDS({.place = kSnake,
             .word = "rope",
             .value = Value::Number(0, 99),  // snakes home until it vanishes; it may lie there to the end
             .mechanic = MechanicType::RopeCarrierTovri,
             .isPlanned = true})

void RopeCarrierSnakeSystem::Awake() {}
void RopeCarrierSnakeSystem::OnEnteringHoleEvent() {}
void RopeCarrierSnakeSystem::Update() {}
void RopeSystem::Awake() {}
void RopeSystem::MovementUpdate() {}
void RopeSystem::Update() {}
void RopeSystem::Render() {}

void RopeSystem::ForceCompleteMovement(Entity entity, bool snap) {
  if (!entity.HasComponent<RopeWalkerFollowerComp>()) return;
  entity.GetComponent<RopeWalkerFollowerComp>().snakeRopeWalkerEntity.Destroy();
  entity.RemoveComponent<RopeWalkerFollowerComp>();
  if (!snap) return;
  RopeComp& rope = entity.GetComponent<RopeComp>();
  SnakeUtils::SnapWorldPointsByGridPoints(GameGrid(entity.world()), rope.worldPointsCount, rope.pointsGrid,
                                          rope.pointsWorld);
}

}  // namespace Game
