#pragma once
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

struct EventButtonCompWinFrenzy {
  Ref<Image> tokenFillImage;  // how far one is
  Ref<Animator> animator;
  int lastDisplayToken = 0;

  static void Bind(EventButtonCompWinFrenzy&, GameObjectEntity&);
};
VES_FIELDS(EventButtonCompWinFrenzy, tokenFillImage, animator)

struct InfoPopupCompWinFrenzy {
  Ref<Text> beatLevelText;  // its {0} becomes the number of wins

  static void Bind(InfoPopupCompWinFrenzy&, GameObjectEntity&);
};
VES_FIELDS(InfoPopupCompWinFrenzy, beatLevelText)

// A picture that shows which kind of frenzy there is.
struct WinFrenzyEmblemComp {
  Ref<Image> image;

  static void Bind(WinFrenzyEmblemComp&, GameObjectEntity&);
};
VES_FIELDS(WinFrenzyEmblemComp, image)

class WinFrenzyMainMenuSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void AskForLesson();

 private:
  Routine showLesson();
};

class EventButtonSystemWinFrenzy : public Ecs::SystemBase {
 public:
  void Update();
};

}  // namespace Game
