#pragma once
#include <array>
#include <map>
#include <vector>

#include "core/KeyLocks.h"
#include "core/grid/Grid.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// A cell of a skate.
struct SkatePartComp {
  int skate = 0;  // parts of the same number are one
  Entity tileModelEntity;
  Entity insideEntity;  // who lay on that cell when the level began
};
VES_FIELDS(SkatePartComp, skate)

struct SkateTileModelComp {
  std::vector<Ref<GameObject>> arrowArray;
};
VES_FIELDS(SkateTileModelComp, arrowArray)

// A board that the finger pushes, with snakes asleep on it. Who comes beside his hole goes in.
struct SkateComp {
  struct Rider {
    Entity snake;
    std::vector<Vec2i> posGridList;  // his cells, seen from the skate's lowest left one
    std::vector<Vec3> renderPoints;  // his line when the level began
    Entity sleepingParticleEntity;
  };
  Ref<GameObject> sleepingParticleEntityPrefab;
  std::vector<Rider> riders;
  std::vector<std::pair<Vec2i, Entity>> tileModels;  // by their cells, seen as above
  Vec3 startPos{0};                                  // of its model
  Vec2i pivotOldGridPos{0};
};
VES_FIELDS(SkateComp, sleepingParticleEntityPrefab)

struct SkateInteractionComp {
  KeyLocks inputLockers;
  bool CanTakeInput() const { return inputLockers.IsOpen(); }
};
VES_FIELDS(SkateInteractionComp)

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
};

}  // namespace Game
