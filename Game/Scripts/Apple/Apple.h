#pragma once
#include <vector>

#include "Game/Scripts/Level/LevelData.h"
#include "core/PathMath.h"
#include "core/grid/Grid.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/TextMesh.h"

namespace Game {

using namespace Vesko;

// Only a snake of its colour eats it, head first, and grows. Its holes stay shut until all are eaten.
struct AppleComp {
  TovriType type = TovriType::None;
  Ref<GameObject> eatingEffectGo, appleEatSoundEntityPrefab;
  Ref<GameObject> holeLockTextEntityPrefab;
};
VES_FIELDS(AppleComp, type, eatingEffectGo, appleEatSoundEntityPrefab, holeLockTextEntityPrefab)

// Lies over a hole that is shut, and says how many apples are left.
struct HoleLockTextComp {
  Ref<TextMesh> text;
  Ref<GameObject> sign;  // small in a corner while ice shows a number of its own
};
VES_FIELDS(HoleLockTextComp, text, sign)

struct HoleLockedByAppleComp {
  Entity lockTextEntity;
};

// A bite on its way through the snake.
struct AppleEatingEffect {
  PathWalker walker;
  int initialPointCount = 0, targetPointCount = 0;  // of the snake's line, before and after it
  float distance = 0;
  bool done = false;
};

struct AppleEatingComp {
  std::vector<AppleEatingEffect> eatingEffects;  // in the order in which they were eaten
};

class AppleSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void BeforeSnakeRender();
  void LateUpdate();

  // The snake's head has come onto it. `oldTail` is the cell that its tail was leaving: it stays there.
  void PickApple(Entity apple, Entity snake, Vec2i oldTail);

 private:
  void lockHoles();
  void unlockHole(Entity hole, const HoleLockedByAppleComp&);
};

}  // namespace Game
