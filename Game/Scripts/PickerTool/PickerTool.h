#pragma once
#include <vector>

#include "Game/Scripts/Tool/AimedTool.h"
#include "core/Timer.h"
#include "core/grid/AStar.h"

namespace Game {

// On the button of the tool that carries a snake home.
struct PickerToolComp {
  Ref<GameObject> pickSoundEntityPrefab;
  Timer effectPositionTimer;  // the markers bob
  Vec3 effectEndOffset{0};
};
VES_FIELDS(PickerToolComp, pickSoundEntityPrefab, effectPositionTimer, effectEndOffset)

struct PickerUsedOnSnakeEventComp {};  // the snake is being carried home; from the pick to its hole's entering event

class PickerToolSystem : public AimedToolSystem {
 public:
  // A snake that can be carried, and the hole into which it would go.
  struct Pickable {
    Entity snake, hole;
  };

  void Update();
  void BeforeOnEnteringHole();

  std::vector<Pickable> FindPickables();
  std::vector<Entity> FindTargets() override;
  void UsePickerOnSnake(const Pickable&);

 private:
  void PlaceMarker(Transform& marker, Entity snake) override;
  Entity FindTapped(const AimedToolComp&, Vec3 point) override;
  void UseOn(Entity snake, Entity marker) override;
  Entity findHole(Entity snake, const std::vector<Entity>& openHoles) const;

  BlockedGrid walls;
};

}  // namespace Game
