#pragma once
#include <utility>
#include <vector>

#include "Game/Scripts/MovableBox/MovableBox.h"
#include "Game/Scripts/Snake/Snake.h"
#include "ecs/System.h"

namespace Game {

// A movable box with snakes asleep on it. Who comes beside his hole goes in; the empty skate is gone.
struct SkateComp {
  struct Rider {
    Entity snake;
    std::vector<Vec2i> posGridList;  // his cells, seen from that of the skate's pivot
    std::vector<Vec3> renderPoints;  // his line when the level began
    Entity sleepingParticleEntity;
  };
  Ref<GameObject> sleepingParticleEntityPrefab;
  std::vector<std::pair<Vec2i, Ref<GameObject>>> arrows;  // on its pieces, by their cells, seen as above
  std::vector<Rider> riders;
  Vec3 startPos{0};  // of its model
  Vec2i pivotOldGridPos{0};
};
VES_FIELDS(SkateComp, sleepingParticleEntityPrefab)

struct SnakeOnSkateComp {
  Entity skateEntity;
};

class SkateSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void UpdateSnakePoints();
  void OnEnteringHoleEvent();
  void Update();

  static constexpr Vec3 SkateSnakeInputScale{0.85f};  // of riders while the skate is held

 private:
  void putToSleep(Entity snake, Entity skate);
  void moveRiders(const SkateComp&, Vec2i pivot, Vec3 movement);
  void leave(Entity skate);
};

}  // namespace Game
