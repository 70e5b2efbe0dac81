#pragma once
#include <vector>

#include "core/PathMath.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"

namespace Game {

using namespace Vesko;

// Snakes hang on it by chains, and are pulled back when they are let go. It pops when the last one is home.
struct TiedSnakeSpoolComp {
  Ref<GameObject> chainEntityPrefab, beltModelPrefab, tiedSnakeSpoolDestroyingSoundPrefab;
  std::vector<Ref<GameObject>> connectedSnakePartsGOE;  // a part of each snake
  std::vector<Entity> connectedSnakeEntities;           // the same snakes
};
VES_FIELDS(TiedSnakeSpoolComp, chainEntityPrefab, beltModelPrefab, tiedSnakeSpoolDestroyingSoundPrefab,
           connectedSnakePartsGOE)

struct TiedSnakeChainComp {
  Entity connectedSnakeEntity, spoolEntity;
  Ref<GameObject> chainPrefab, chainExplosionEffectPrefab, tiedSnakePullingSoundPrefab, tiedSnakeChainBreakSoundPrefab;
  std::vector<Ref<GameObject>> chainPartList;
  std::vector<float> chainLocalRotationOffsetList;  // degrees of twist, one a link
  std::vector<Vec3> chainPositionList;              // from the belt to the spool
};
VES_FIELDS(TiedSnakeChainComp, chainPrefab, chainExplosionEffectPrefab, tiedSnakePullingSoundPrefab,
           tiedSnakeChainBreakSoundPrefab)

struct SnakeTiedComp {
  enum class State { Idle, Moving, Pulling };
  State state = State::Idle;
  Ref<GameObject> chainBeltModel;
  Entity chainEntity, chainPullSoundEntity;
  std::vector<Vec2i> snakeMovedPointsGrid;  // the way of its head from where its tail lay; its own cells come last

  // While it is pulled back
  PathWalker pullingWalker;
  std::vector<Vec3> pullMovementPath, snakeCreationPath;  // of its head; on which its body lies
  bool pullDone = false;
};

class TiedSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void PullMovementUpdate();
  void OnEnteringHoleEvent();
  void Update();
  void SpoolUpdate();
  void Render();

 private:
  void tie(Entity snake, Entity spool, const TiedSnakeSpoolComp&);
  void startPull(Entity snake, SnakeTiedComp&);
  void endPull(Entity snake, SnakeTiedComp&);
};

class TiedSnakeChainSystem : public Ecs::SystemBase {
 public:
  void Render();

 private:
  void collectPath(const TiedSnakeChainComp&);
  std::vector<Vec3> path;  // from the belt to below the spool
};

}  // namespace Game
