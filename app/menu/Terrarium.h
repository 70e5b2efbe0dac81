#pragma once
#include <array>
#include <vector>

#include "Game/Scripts/Snake/Snake.h"
#include "app/menu/Scheduler.h"
#include "core/Timer.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/Physics.h"

// The glass box in the main menu, where the snakes live that were brought home.
namespace Game {

using namespace Vesko;

struct PhysicalSnakeComp {};  // one that lives there
VES_COMPONENT(PhysicalSnakeComp)

struct TerrariumBoxComp {
  Ref<BoxCollider> snakeListenerTrigger;  // what overlaps it is inside
  Ref<Animator> terrariumAnimator;
  Ref<GameObject> boxCapModelGO;  // the lid, hidden until the box closes
  std::vector<Entity> insideSnakeEntities;
  bool isClosed = false;
};
VES_COMPONENT(TerrariumBoxComp, snakeListenerTrigger, terrariumAnimator, boxCapModelGO)

struct TerrariumRotateComp {
  float rotationSpeed = 60;  // degrees a second for each inch of the finger
  float rotationDrag = 1;    // the share of its speed that it loses in a second
  std::vector<Ref<Collider>> inputColliders;
  std::vector<float> rotationThisFrameList;  // degrees, one for each physics step
  float angularVelocityY = 0;                // degrees a second
  bool isUserRotating = false;
};
VES_COMPONENT(TerrariumRotateComp, rotationSpeed, rotationDrag, inputColliders)

struct TerrariumSnakeSpawnerComp {
  std::vector<std::string> places;  // templates of snakes, each lying in a place of its own; they take a colour
  std::vector<TovriType> spawnTypes;
};
VES_COMPONENT(TerrariumSnakeSpawnerComp, places)

// Carries the colours of a won level into the next main menu, and lets these snakes fall into the box.
class TerrariumSnakeSpawnerSystem : public Ecs::SystemBase {
 public:
  void SaveInGameSnakeTypes() { savedSnakeTypesMapInGame = SnakeUtils::GetSnakeCounts(world()); }  // of the level
  void SendSnakeTypesToMainMenu();
  void MainMenuAwake();

  void ScheduleTasksMainMenu(Scheduler&);
  void StartScheduledTaskMainMenu(Scheduler&);

  static void Reset();  // as at the start of the process

 private:
  void spawn(const TerrariumSnakeSpawnerComp&);
  SnakeCounts savedSnakeTypesMapInGame{};
};

class TerrariumBoxSystem : public Ecs::SystemBase {
 public:
  void Update();

 private:
  void collect(TerrariumBoxComp&);
  void close(TerrariumBoxComp&);
  std::array<Collider*, 128> overlapping{};
};

class TerrariumRotateSystem : public Ecs::SystemBase {
 public:
  void Update();

 private:
  bool isTouched(const TerrariumRotateComp&);
  std::array<RayHit, 128> hits;
};

}  // namespace Game
