#pragma once
#include <vector>

#include "Game/Scripts/LineRenderer3D/TovriLineRenderer3D.h"
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/graphics/MeshRenderer.h"

namespace Game {

using namespace Vesko;

// Scissors that make a snake shorter.
struct TailCutterBoosterComp {
  Ref<GameObject> cutParticlePrefab, snakeCutPartPrefab;
  Ref<GameObject> cutPosTransform, modelTransform;
  Ref<Animator> animator;
  Timer waitTimer;  // before the approach
  Entity targetSnakeEntity;
  int targetSnakeCutIndex = 0;  // of the cell in which the tail will end
  Vec3 targetUpPos{0};          // where they rise to first
  bool init = false;            // the snake is chosen
  bool instantiateWithTween = false;
};
VES_FIELDS(TailCutterBoosterComp, cutParticlePrefab, snakeCutPartPrefab, cutPosTransform, modelTransform, animator,
           waitTimer)

// On every snake while boosters act.
struct CutSnakeComp {
  std::vector<Entity> boosterEntities;  // the scissors that wait for it, in order
  int currentLength = 0;                // in cells, after all cuts that are planned
  int cutIndex = -1;                    // of the cell in which the tail will end; -1: no cut is due
};

// The end that falls off.
struct SnakeCutPartComp {
  Ref<GameObject> pointPrefab, destroyParticlePrefab, pointsParent;
  Ref<TovriLineRenderer3D> lineRenderer;
  Ref<MeshRenderer> meshRenderer;
  Timer destroyDelayTimer;
  std::vector<Ref<GameObject>> snakePoints;
  bool isDirty = false;
};
VES_FIELDS(SnakeCutPartComp, pointPrefab, destroyParticlePrefab, pointsParent, lineRenderer, meshRenderer,
           destroyDelayTimer)

class TailCutterBoosterSystem : public Ecs::SystemBase {
 public:
  void Update();
};

}  // namespace Game
