#pragma once
#include <vector>

#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Carries smaller ones on its back, asleep. When it goes home, the next one drops onto the board with the rest.
struct MatryoshkaSnakeComp {
  std::vector<Ref<GameObject>> insideSnakePrefabs;  // the largest first, here and below
  std::vector<Entity> insideSnakeEntities;
  Ref<GameObject> dustEffectPrefab;
};
VES_FIELDS(MatryoshkaSnakeComp, insideSnakePrefabs, dustEffectPrefab)

// On the next one, until it has landed.
struct MatroshkaSnakeFallDownComp {
  Entity waitingSnakeEntity;  // goes home below it
  Timer fallTimer{0.4f};
  bool waitOtherSnakeDone = false;
};

class MatryoshkaSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnEnteringHoleEvent();
  void Update();
  void FallDownEffectUpdate();

 private:
  void takeOver(Entity outer, const MatryoshkaSnakeComp&);
};

}  // namespace Game
