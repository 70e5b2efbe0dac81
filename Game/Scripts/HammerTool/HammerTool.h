#pragma once
#include <vector>

#include "Game/Scripts/Tool/AimedTool.h"

namespace Game {

// On the button of the tool that breaks a wall.
struct HammerToolComp {
  Ref<GameObject> hammerDestroySoundEntityPrefab;
  std::vector<Entity> breakableWalls;  // all that still stand, not only those at which the hammer can get
};
VES_FIELDS(HammerToolComp, hammerDestroySoundEntityPrefab)

class HammerToolSystem : public AimedToolSystem {
 public:
  void AfterGameGridAwake();
  void Update();
  std::vector<Entity> FindTargets() override;  // walls with something else beside them

 private:
  void PlaceMarker(Transform& marker, Entity wall) override;
  Entity FindTapped(const AimedToolComp&, Vec3 point) override;
  void UseOn(Entity wall, Entity marker) override;
};

}  // namespace Game
