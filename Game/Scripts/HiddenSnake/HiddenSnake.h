#pragma once
#include "Game/Scripts/Level/CompletedCountdown.h"
#include "Game/Scripts/SnakeKind/SnakeLook.h"
#include "core/PathMath.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/graphics/TextMesh.h"

namespace Game {

using namespace Vesko;

// Keeps its colour to itself, and out of all holes, until enough others have got home.
struct HiddenSnakeComp {
  SnakeLook disguise, ownLook;
  Ref<GameObject> hiddenSnakeIndicatorPrefab, hiddenSplashEffectPrefab, hiddenSnakeRevealSoundEntityPrefab;
  CompletedCountdown requiredSnakes;
  Entity hiddenSnakeIndicator;
  Ref<TextMesh> requirementSnakeText;
};
VES_FIELDS(HiddenSnakeComp, disguise, hiddenSnakeIndicatorPrefab, hiddenSplashEffectPrefab,
           hiddenSnakeRevealSoundEntityPrefab)

// While its colour comes through.
struct HiddenSnakeEffectComp {
  LookReveal reveal;
};

class HiddenSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void Render();

 private:
  void splash(Path body, const GameObject& effect);
  void reveal(Entity snake, const HiddenSnakeComp&);
};

}  // namespace Game
