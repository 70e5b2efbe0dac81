#pragma once
#include <array>
#include <vector>

#include "Game/Scripts/Snake/Snake.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// One end of a snake that is joined to another's.
struct SnakeConnectionData {
  Entity connectedOtherSnake;
  SnakePartType connectedOtherSnakePart = SnakePartType::Start;
  SnakePartType connectedThisSnakePart = SnakePartType::Start;
};

// Moves together with its neighbours. A joined end enters no hole; who goes home sets the others free.
struct ConnectedSnakeComp {
  std::vector<SnakeConnectionData> snakeConnectionDataList;
};

// In a level: joins the snakes at these two parts.
struct SnakeConnectorComp {
  std::array<Ref<GameObject>, 2> connectedSnakeParts;
  std::array<SnakePartType, 2> ends{};
};
VES_FIELDS(SnakeConnectorComp, connectedSnakeParts, ends)

bool IsLinked(const struct LevelFile&, std::string_view snake);

namespace ConnectedSnakesUtils {
// Adds all that are dragged with the snake, itself first, then each one after its neighbour.
void GetConnectedSnakeEntities(Entity snake, std::vector<Entity>& connected);
// By which end each of them hangs on the one before; the first by the end that is held.
void GetConnectedSnakesHoldingPartTypes(const std::vector<Entity>& connected, std::vector<SnakePartType>& ends,
                                        SnakePartType held);
// The state of a head that holds another's tail; 0: it holds none.
int MouthThatHolds(Entity snake);
}  // namespace ConnectedSnakesUtils

class ConnectedSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnEnteringHoleEvent();
  void BeforeSnakeRender();

 private:
  std::vector<Vec3> line, sampled;
};

}  // namespace Game
