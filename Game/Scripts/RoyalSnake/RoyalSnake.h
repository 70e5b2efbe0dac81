#pragma once
#include <set>
#include <vector>

#include "Game/Scripts/Level/LevelData.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"

namespace Game {

using namespace Vesko;

// The king goes first: until he is home, the holes of all others are chained.
struct RoyalSnakeComp {
  Ref<GameObject> kingCrownEntityPrefab;
  Entity crownEntity;
};
VES_FIELDS(RoyalSnakeComp, kingCrownEntityPrefab)

struct RoyalSnakeCrownComp {
  Ref<GameObject> crownModel;
  std::vector<Ref<GameObject>> boneArray;  // lay the cloak along his back
};
VES_FIELDS(RoyalSnakeCrownComp, crownModel, boneArray)

struct RoyalSnakeLockModelComp {
  Ref<Animator> animator;
  Ref<GameObject> goldChainExplosiveEntityPrefab, openSoundEntityPrefab;
  std::vector<Ref<GameObject>> chainPartArray;
};
VES_FIELDS(RoyalSnakeLockModelComp, animator, goldChainExplosiveEntityPrefab, openSoundEntityPrefab, chainPartArray)

struct RoyalSnakeBlockingHoleComp {  // on a chained hole
  Entity royalSnakeLockModelEntity;
};

class RoyalSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void Render();

 private:
  void chain(Entity hole);
  void unchain(Entity hole, Entity lock);

  std::set<TovriType> royalLockFreeHoleTypes;  // those of all kings, also when one is home
};

}  // namespace Game
