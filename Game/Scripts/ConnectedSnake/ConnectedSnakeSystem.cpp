#include "Game/Scripts/ConnectedSnake/ConnectedSnake.h"
#include "Game/Scripts/Level/LevelWords.h"

namespace Game {

VES_COMPONENTS(SnakeConnectorComp)
SYSTEM_PHASES(ConnectedSnakeSystem, Awake, OnEnteringHoleEvent, BeforeSnakeRender)
LEVEL_WORDS({.place = kLevel,
             .word = "links",
             .value = Value::Own,
             .mechanic = MechanicType::ConnectedTovri,
             .isPlanned = true})

void ConnectedSnakeSystem::Awake() {}
void ConnectedSnakeSystem::OnEnteringHoleEvent() {}
void ConnectedSnakeSystem::BeforeSnakeRender() {}

}  // namespace Game
