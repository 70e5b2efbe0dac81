#pragma once
#include "Game/Scripts/Level/CompletedCountdown.h"
#include "Game/Scripts/SnakeKind/SnakeLook.h"
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/TextMesh.h"

namespace Game {

using namespace Vesko;

// Keeps its colour to itself, and out of all holes, until enough others have got home.
struct HiddenSnakeComp {
  SnakeLook disguise;
  Ref<GameObject> hiddenSnakeIndicatorPrefab, hiddenSplashEffectPrefab, hiddenSnakeRevealSoundEntityPrefab;
  CompletedCountdown requiredSnakes;

  SnakeLook ownLook;
  Ref<GameObject> hiddenSnakeIndicator;
  Ref<TextMesh> requirementSnakeText;
};
VES_FIELDS(HiddenSnakeComp, disguise, hiddenSnakeIndicatorPrefab, hiddenSplashEffectPrefab,
           hiddenSnakeRevealSoundEntityPrefab, requiredSnakes)

// While its colour shows through.
struct HiddenSnakeEffectComp {
  Timer timer{0.2f};
  SnakeLook disguise, ownLook;
};

class HiddenSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void Render();
};

}  // namespace Game
