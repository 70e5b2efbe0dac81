#pragma once
#include <vector>

#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// On the button of the tool that breaks a wall.
struct HammerToolComp {
  struct Marker {
    Vec2i cell{0};
    Entity entity;
  };

  Ref<GameObject> hammerToolDescriptionEntityPrefab;
  Ref<GameObject> hammerEntityPrefab;  // the marker on a wall that can go
  Ref<GameObject> hammerDestroySoundEntityPrefab;
  std::vector<Marker> markers;
  std::vector<Vec2i> breakableWalls;
  Entity descriptionEntity;
};
VES_FIELDS(HammerToolComp, hammerToolDescriptionEntityPrefab, hammerEntityPrefab, hammerDestroySoundEntityPrefab)

class HammerToolSystem : public Ecs::SystemBase {
 public:
  void AfterGameGridAwake();
  void Update();
  static void ResetHammerTool(HammerToolComp&);  // takes its markers off the board
};

}  // namespace Game
