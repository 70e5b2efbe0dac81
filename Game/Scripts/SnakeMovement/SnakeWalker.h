#pragma once
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Snake/Snake.h"
#include "Game/Scripts/SnakeMovement/DragBody.h"
#include "ecs/System.h"

namespace Game {

// A drag: an entity of its own that one snake follows, or several that are joined.
struct SnakeWalkerComp {
  DragBody body;
  std::vector<Entity> controllingSnakeEntities;  // the touched one first
};

struct SnakeWalkerFollowerComp {
  Entity snakeWalkerEntity;
  int gridPointsStartIdx = 0;  // where its cells begin in those of the walker
  bool followReverse = false;  // its tail leads
};

// These two hold until the end of the frame.
struct SnakeMovementStartedThisFrameComp {};
struct SnakeMovedOnGridThisFrameComp {              // on every snake that is dragged, even if it stays where it is
  std::vector<Vec2i> oldGridPoints, newGridPoints;  // head first
  bool movementFromHead = true;

  bool HasEnteredCell() const { return newGridPoints.front() != oldGridPoints.front(); }
};

class SnakeWalkerMovementSystem : public Ecs::SystemBase {
 public:
  void Update();

  // Takes the snake, and all that are dragged with it, off the finger.
  static void ForceCompleteMovement(Entity snake, bool snap);
  // By a cell behind its tail, also in the middle of a drag.
  static void GrowAtTail(Entity snake, Vec2i cell);

  static Mover MoverOf(const SnakeWalkerComp&, bool backward);  // what may stop the end that leads

 private:
  void step(Entity walkerEntity, SnakeWalkerComp&);
  void block(SnakeWalkerComp&, const GridComp&);
  std::optional<Vec2i> findRetreat(const SnakeWalkerComp&, const GridComp&);
  void eat(Entity snake, Vec2i oldTail);
  void writeBack(const SnakeWalkerComp&, const GridComp&);
  static void endDrag(SnakeWalkerComp&, bool snap);

  BlockedGrid aStarGridForward;  // what the held end may not enter
  DragPlan plan;
};

}  // namespace Game
