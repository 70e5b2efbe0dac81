#pragma once
#include <vector>

#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/BlendShape.h"

namespace Game {

using namespace Vesko;

// A tape measure: its tape lies over a row of cells, and draws in by one with every snake that gets home.
struct SlidingGateComp {
  int gateLength = 0;                                 // cells that the tape still covers
  Vec2i gateDirection{1, 0};                          // where it points
  Ref<BlendShape> outlineSkinnedMeshRenderer;         // the case, the edge round the tape
  Ref<GameObject> gatePiecePrefab, gatePiecePrefab2;  // at even and at odd places
  Ref<GameObject> slideSoundPrefab;

  Vec2i selfGridPos{0};
  std::vector<Vec2i> occupiedGridList;  // under the tape, from the case on
  std::vector<Ref<GameObject>> gatePieceList;
  Ref<GameObject> gatePieceMoveParent;
  int lastCompletedSnakeCount = 0;
};
VES_FIELDS(SlidingGateComp, gateLength, gateDirection, outlineSkinnedMeshRenderer, gatePiecePrefab, gatePiecePrefab2,
           slideSoundPrefab)

// While the tape slides.
struct SlidingGateCloseComp {
  float targetLength = 0;
};

class SlidingGateSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();

 private:
  void drawIn(Entity gate, SlidingGateComp&, int cells);
  void slide(Entity gate, const SlidingGateComp&, float targetLength);
};

}  // namespace Game
