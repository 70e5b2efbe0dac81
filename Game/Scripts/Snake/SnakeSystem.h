#pragma once
#include "Game/Scripts/Snake/Snake.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "ecs/System.h"

namespace Game {

class SnakeSystem : public Vesko::Ecs::SystemBase {
 public:
  void Awake();                     // makes the snakes of the level's snake parts
  void DestroyEditorSnakeParts();   // when all kinds have read them
  void AfterSnakeMovementUpdate();  // lets the drawn points follow
  void OnEnteringHoleEvent();
  void BeforeSnakeRender();  // the models lie on the board along the drawn points

  static void LayBodyAlong(const std::vector<Vec3>& points, SnakeModelComp&);  // on the board, round at its corners

 private:
  const std::vector<Vec3>& stoppedAtNeighbors(Entity, const SnakeComp&);  // where its drawn points want to be
  std::vector<Vec3> leaning;
};

}  // namespace Game
