#pragma once
#include <array>
#include <vector>

#include "Game/Scripts/Level/CompletedCountdown.h"
#include "Game/Scripts/LineRenderer3D/LineRenderer3D.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/TextMesh.h"

namespace Game {

using namespace Vesko;

// Leaves its rope on the board when it goes home.
struct RopeCarrierSnakeComp {
  Ref<GameObject> ropeEntityPrefab;
  int requiredSnakeCompleteCount = 0;  // until the rope is gone
  Entity ropeEntity;
};
VES_FIELDS(RopeCarrierSnakeComp, ropeEntityPrefab, requiredSnakeCompleteCount)

// Lies along its carrier, then in the way: it is dragged like a snake, and vanishes when enough snakes are home.
struct RopeComp {
  Ref<LineRenderer3D> ropeRenderer;
  Ref<GameObject> indicatorTransform;
  std::array<Ref<GameObject>, 2> ropeEndTransforms;  // at its first and its last point
  Ref<TextMesh> requiredSnakeText;
  Ref<GameObject> ropeDestroyEffectPrefab, ropeDestroySoundPrefab;

  Entity ownerSnakeEntity;  // while it is carried
  std::vector<Vec3> pointsWorld, interpolatedPointsWorld;
  std::vector<Vec2i> pointsGrid;  // its cells; none while it is carried
  int worldPointsCount = 0;
  bool blockInput = false;
  CompletedCountdown requiredSnakes;
  Vec3 headMovement{0}, tailMovement{0};  // of the drawn ends in the last frame
};
VES_FIELDS(RopeComp, ropeRenderer, indicatorTransform, ropeEndTransforms, requiredSnakeText, ropeDestroyEffectPrefab,
           ropeDestroySoundPrefab)

struct RopeWalkerComp {  // a drag of one rope
  DragBody body;
  Entity controllingRopeEntity;
};

struct RopeWalkerFollowerComp {  // on the dragged rope
  Entity snakeRopeWalkerEntity;
  bool followReverse = false;  // held by its last point
};

struct RopeMovedOnGridThisFrameComp : SnakeMovedOnGridThisFrameComp {};

// From its carrier's way into the hole until it lies on the board.
struct RopeFallDownComp {
  Entity waitingSnakeEntity;
  Timer fallTimer{0.4f};
  bool waitOtherSnakeDone = false;
  std::vector<Vec3> dropPositions, initialPositions;
};

class RopeCarrierSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void OnEnteringHoleEvent();
  void Update();

  static void HandOver(Entity carrier, Entity heir);  // to who comes out from under it
};

class RopeSystem : public Ecs::SystemBase {
 public:
  void MovementUpdate();
  void Update();
  void Render();

  static void ForceCompleteMovement(Entity rope, bool snap);  // takes it off the finger

 private:
  void step(RopeWalkerComp&);
  void vanish(Entity rope);
  void fall(Entity rope, RopeComp&, RopeFallDownComp&);

  BlockedGrid blocked;
  DragPlan plan;
  std::vector<Vec3> points, line;  // of the rope that is drawn
};

}  // namespace Game
