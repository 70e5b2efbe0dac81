#pragma once
#include <vector>

#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// On the button of the tool that carries a snake home.
struct PickerToolComp {
  struct Marker {
    Entity snake, entity;
  };

  Ref<GameObject> pickSnakeDescriptionEntityPrefab;
  Ref<GameObject> snakeSelectEffectEntityPrefab;  // the marker over a snake that can go
  Timer effectPositionTimer;                      // the markers bob
  Vec3 effectEndOffset{0};
  std::vector<Marker> markers;
  Entity descriptionEntity;
};
VES_FIELDS(PickerToolComp, pickSnakeDescriptionEntityPrefab, snakeSelectEffectEntityPrefab, effectPositionTimer,
           effectEndOffset)

struct PickerUsedOnSnakeEventComp {};  // the snake is being carried home; from the pick to its hole's entering event

class PickerToolSystem : public Ecs::SystemBase {
 public:
  void Update();
  static void ResetPickerTool(PickerToolComp&);  // takes its markers off the board
  void BeforeOnEnteringHole();
};

}  // namespace Game
