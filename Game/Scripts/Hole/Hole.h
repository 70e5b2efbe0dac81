#pragma once
#include "Game/Scripts/Snake/Snake.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/graphics/MeshRenderer.h"

namespace Game {

struct HoleComp {
  Ref<GameObject> holeEffectPrefabEntity;      // when a snake has wholly gone in
  Ref<GameObject> holeEffectLoopPrefabEntity;  // again and again while it goes
  TovriType type = TovriType::None;
  Ref<GameObject> grayHoleModelEntityPrefab;  // the lid of a hole that no snake needs any more
  Entity holeDarkGOEntity;                    // a dark disc that swells while snakes go in
  Ref<MeshRenderer> holeBoundMeshRenderer;
  Color effectColor;  // of its yarn
  Vec3 holeDarkInitScale{1};
  int enteredSnakeCount = 0;

  static void Bind(HoleComp&, GameObjectEntity&);
};
VES_FIELDS(HoleComp, holeEffectPrefabEntity, holeEffectLoopPrefabEntity, type, grayHoleModelEntityPrefab,
           holeDarkGOEntity, holeBoundMeshRenderer)

struct HoleInteractionComp {
  KeyLocks holeLockers;
  bool CanEnterSnake() const { return holeLockers.IsOpen(); }
};
VES_FIELDS(HoleInteractionComp)

struct InfiniteHoleDisabledComp {};  // no snake of its colour is left

// Takes one snake and is gone.
struct SingleEntryHoleComp {
  Ref<Animator> holeAnimator;
};
VES_FIELDS(SingleEntryHoleComp, holeAnimator)
struct DestroyHoleComp {
  bool init = false;
};

// Asks whether this end of a snake stands at a hole; answered by the next detection.
struct DetectSnakeToEnterHoleComp {
  bool movementFromHead = true;
};

// A snake enters: holds from the detection to the slide, for the kinds to react.
struct SnakeEnteringHoleEventComp {};
// Its end stands at a hole that would take it, but may not enter. Holds until the end of the frame.
struct SnakeCouldNotEnterHoleEventComp {};

// A snake on its way into a hole, until it is gone.
struct SnakeMoveToHoleComp {
  Entity holeEntity;
  std::vector<Vec3> movementPath;  // its cells, the way into the hole, a point far below
  PathWalker pathWalker;           // the end that goes first
  float movementSpeed = 0;
  bool enterWithTail = false;
  Vec2i enterDirection{0};  // the step from its end's cell to the hole
  Color particleColor;
  Vec3 particlePos{0};
  Ref<GameObject> particlePrefab;
  bool init = false;
  float drawnPart = 0;  // how closely the drawn body follows, from 0 to 1
  float lastSoundPitch = 1;
  float lastYPos = 0;  // from where the next sound's depth is measured
  bool firstSoundPlayed = false;
  bool done = false;  // wholly in, and counted
};
struct WaitMoveToHoleComp {};  // its slide stands still

class HoleSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();

 private:
  void close(Entity hole, const HoleComp&, HoleInteractionComp&);
};

class SnakeEnterHoleDetectionSystem : public Ecs::SystemBase {
 public:
  void Update();
  void DetectHoleEnter();

  // The hole beside a cell that would take a snake of this colour now, from there; Null when there is none.
  static Entity GetNeighborHoleEntity(World&, Vec2i cell, TovriType);
  // Sends the snake into the hole with that end first; `approach` leads from the middle of the end's cell to the hole.
  static void BeginEntry(Entity snake, Entity hole, SnakePartType end, std::span<const Vec3> approach);
};

class SnakeHoleMovementSystem : public Ecs::SystemBase {
 public:
  void Update();

 private:
  void slide(Entity snake, SnakeComp&, SnakeInteractionComp&, SnakeMoveToHoleComp&);
  void start(const SnakeComp&, SnakeInteractionComp&, SnakeMoveToHoleComp&);
  void complete(SnakeMoveToHoleComp&);
  void soundDepth(SnakeMoveToHoleComp&, float height, float cellHeight);
};

class SingleEntryHoleSystem : public Ecs::SystemBase {
 public:
  void Update();
};

}  // namespace Game
