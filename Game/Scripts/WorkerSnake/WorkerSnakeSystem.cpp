#include "Game/Scripts/Level/LevelWords.h"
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

}  // namespace Game
