#pragma once
#include "core/grid/AStar.h"
#include "core/grid/Grid.h"
#include "ecs/System.h"

// A scene to try path finding in: a grid, things that stand in the way, and two markers to drag about.
namespace Game {

using namespace Vesko;

struct GridElementComp {};  // blocks its cell
VES_FIELDS(GridElementComp)

struct AStarTestData {
  Ref<GameObject> start, target;
};
VES_FIELDS(AStarTestData, start, target)

class AStarExampleSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();

  BlockedGrid grid;
  std::vector<Vec2i> foundedPathGrid;
  std::vector<Vec3> foundedPathWorld;
};

class AStarLevelController : public BehaviourOf<AStarLevelController> {
 public:
  static constexpr int kUpdateOrder = 1;
  AStarTestData aStarTestData;

  void Awake() override;
  void Update() override { System().Update(); }
  AStarExampleSystem& System() { return systems.Get<AStarExampleSystem>(); }

 private:
  World world;
  Ecs::SystemManager systems{world};
};
VES_FIELDS(AStarLevelController, aStarTestData)

}  // namespace Game
