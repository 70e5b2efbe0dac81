#pragma once
#include <deque>
#include <vector>

#include "Game/Scripts/LineRenderer3D/TovriLineRenderer3D.h"
#include "core/PathMath.h"
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/Routine.h"
#include "engine/graphics/MeshRenderer.h"

namespace Game {

using namespace Vesko;

// Scissors that make a snake shorter.
struct TailCutterBoosterComp {
  Ref<GameObject> cutParticlePrefab, snakeCutPartPrefab, cutSoundEntityPrefab;
  Ref<GameObject> cutPosTransform, modelTransform;
  Ref<Animator> animator;
  Timer waitTimer;  // while it runs, they come closer at half the speed
  Entity targetSnakeEntity;
  int targetSnakeCutIndex = 0;  // of the cell in which the tail will end
  Vec3 targetUpPos{0};          // where they rise to first
  bool init = false;            // the snake is chosen
  bool instantiateWithTween = false;
};
VES_FIELDS(TailCutterBoosterComp, cutParticlePrefab, snakeCutPartPrefab, cutSoundEntityPrefab, cutPosTransform,
           modelTransform, animator, waitTimer)

// On every snake while boosters act.
struct CutSnakeComp {
  std::vector<Entity> boosterEntities;  // the scissors that wait for it, in order
  int currentLength = 0;                // in cells, after all cuts that are planned
};

// The end that falls off: a tube through points that hang together.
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

  // What a recorded level says: the next scissors take this snake, and cut off so many cells.
  struct RecordedCut {
    Entity snake;
    int length = 0;
  };
  std::deque<RecordedCut> recordedCuts;

 private:
  void chooseSnake(Entity scissors, TailCutterBoosterComp&);
  Entity GetCuttableSnake();  // Null when there is none
  Routine TailCutterAnimationR(Entity scissors);
  Routine TailCutterToTimeBoosterAnimationR(Entity scissors);
  std::vector<Entity> cuttableSnakes;  // each has its turn before one is taken again
};

namespace SnakeCutPart {
void Drop(Entity snake, const GameObject& prefab, Path line);  // from the old end of its tail to where it was cut
void Update(Entity, SnakeCutPartComp&);
}  // namespace SnakeCutPart

}  // namespace Game
