#include <algorithm>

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

void ConnectedSnakesUtils::GetConnectedSnakeEntities(Entity snake, std::vector<Entity>& connected) {
  connected.push_back(snake);
  if (!snake.HasComponent<ConnectedSnakeComp>()) return;
  for (const SnakeConnectionData& connection : snake.GetComponent<ConnectedSnakeComp>().snakeConnectionDataList)
    if (std::ranges::find(connected, connection.connectedOtherSnake) == connected.end())
      GetConnectedSnakeEntities(connection.connectedOtherSnake, connected);
}

void ConnectedSnakesUtils::GetConnectedSnakesHoldingPartTypes(const std::vector<Entity>& connected,
                                                              std::vector<SnakePartType>& ends, SnakePartType held) {
  ends.push_back(held);
  for (std::size_t i = 1; i < connected.size(); ++i)
    for (const SnakeConnectionData& connection :
         connected[i].GetComponent<ConnectedSnakeComp>().snakeConnectionDataList)
      if (connection.connectedOtherSnake == connected[i - 1]) ends.push_back(connection.connectedThisSnakePart);
}

void ConnectedSnakeSystem::Awake() {}
void ConnectedSnakeSystem::OnEnteringHoleEvent() {}
void ConnectedSnakeSystem::BeforeSnakeRender() {}

}  // namespace Game
