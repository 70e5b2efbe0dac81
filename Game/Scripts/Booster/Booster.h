#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/Routine.h"

// What boosters do when their level begins: they pop up before the player's eyes, and then each one acts.
namespace Game {

using namespace Vesko;

// Flies to the clock and brings more time.
struct TimeBoosterComp {
  Ref<GameObject> flySoundEntityPrefab;
  bool init = false;  // on its way
};
VES_FIELDS(TimeBoosterComp, flySoundEntityPrefab)

// A booster pops up out of it.
struct BoosterSpawnAnimationComp {
  Ref<Animator> animator;
  Ref<GameObject> spawnParent;  // holds the booster meanwhile
  Ref<GameObject> spawnSoundEntityPrefab;
  Entity boosterEntity;
};
VES_FIELDS(BoosterSpawnAnimationComp, animator, spawnParent, spawnSoundEntityPrefab)

struct CollectBoosterComp {};  // the booster may act

class BoosterLevelIntroSystem : public Ecs::SystemBase {
 public:
  static constexpr float BoosterSpawnDistanceToCamera = 5;

  void AddIntro();
  Routine BoosterSpawnR(int timeBoosterCount, int tailCutterCount);  // until all of them have acted

  static bool IsAnyBoosterActive(World&);
  // What is to be done before the first booster is there, and after they may act: until all have.
  static Routine PrepareSnakes(World&);
  static Routine UntilAllHaveActed(World&);
  static Entity Spawn(World&, const GameObject& booster, Vec3 place);  // within its animation, which is returned
  static bool Release(Entity spawnAnimation);                          // lets the booster act once it has popped up
};

class TimeBoosterSystem : public Ecs::SystemBase {
 public:
  void Update();
};

}  // namespace Game
