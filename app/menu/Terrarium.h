#pragma once
#include <array>
#include <vector>

#include "Game/Scripts/Snake/Snake.h"
#include "core/Timer.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/Physics.h"
#include "engine/Routine.h"

// The glass box in the main menu, where the snakes live that were brought home.
namespace Game {

using namespace Vesko;

struct TerrariumBoxComp {
  Ref<BoxCollider> snakeListenerTrigger;  // what touches it is inside
  Ref<Animator> terrariumAnimator;
  Entity boxCapEntity;  // the lid
  Ref<GameObject> boxCapModelGO;
  std::vector<Entity> insideSnakeEntities;
};
VES_FIELDS(TerrariumBoxComp, snakeListenerTrigger, terrariumAnimator, boxCapEntity, boxCapModelGO)

struct TerrariumRotateComp {
  float rotationSpeed = 0;                    // degrees a second for each inch that the finger moves
  float rotationDrag = 0;                     // share of the speed lost in a second
  std::vector<Ref<Collider>> inputColliders;  // who touches one of them takes hold
  std::vector<float> rotationThisFrameList;   // degrees, one for each physics step
  float angularVelocityY = 0;                 // degrees a second
  bool isUserRotating = false;
};
VES_FIELDS(TerrariumRotateComp, rotationSpeed, rotationDrag, inputColliders)

// Goes once its snakes are there.
struct TerrariumSnakeSpawnerComp {
  Ref<GameObject> spawnPos;
  std::vector<TovriType> spawnTypes;  // one for each snake
};
VES_FIELDS(TerrariumSnakeSpawnerComp, spawnPos, spawnTypes)

// Of a snake in the closed box: it rests and walks in turns.
struct SnakeInsideTerrariumBoxComp {
  Timer idleTimer, walkTimer;
  float lastTimeDirectionChanged = 0;  // seconds until it turns again
  Vec3 walkDirection{0};
};

// Carries the colours of a won level into the next main menu, once, and lets these snakes fall into the box.
class TerrariumSnakeSpawnerSystem : public Ecs::SystemBase {
 public:
  void SaveInGameSnakeTypes() { savedSnakeTypesMapInGame = SnakeUtils::GetSnakeCounts(world()); }  // of the level
  void SendSnakeTypesToMainMenu();
  void MainMenuAwake();
  void AskForSnakes();

 private:
  Routine letThemFall();
  void spawn(TovriType, Vec3 around, Transform& box);
  SnakeCounts savedSnakeTypesMapInGame{};
};

// Notes who has landed in the box, and closes it behind the last one.
class TerrariumBoxSystem : public Ecs::SystemBase {
 public:
  void Update();

 private:
  void collect(TerrariumBoxComp&);
  bool areAllInside(const TerrariumBoxComp&) const;
  void close(const TerrariumBoxComp&);
  std::array<Collider*, 512> overlapping{};  // the balls of all snakes, and the box itself
};

class TerrariumRotateSystem : public Ecs::SystemBase {
 public:
  void Update();

 private:
  bool isTouched(const TerrariumRotateComp&);
  std::array<RayHit, 128> hits;
};

}  // namespace Game
