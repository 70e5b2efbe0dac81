#pragma once
#include <vector>

#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Routine.h"

namespace Game {

using namespace Vesko;

// The snake that a tutorial is about. It lies on a part in level files, and is carried over to the snake.
struct TutorialSnakeTagComp {
  bool isTail = false;  // which end is to be pulled
};
VES_FIELDS(TutorialSnakeTagComp, isTail)

// Until the first snake is home, only the tagged snake can be dragged; a hand shows how.
struct ForceInputTutorialComp {
  Ref<GameObject> tutorialHandAnimPathParent;  // its children mark the hand's way
  Ref<GameObject> text1GO, text2GO;  // the second one, if there is one, takes the first one's place at the end
};
VES_FIELDS(ForceInputTutorialComp, tutorialHandAnimPathParent, text1GO, text2GO)

struct TextTutorialComp {
  Ref<GameObject> text1GO;
};
VES_FIELDS(TextTutorialComp, text1GO)

class TutorialSnakeSystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();

 private:
  Routine forceInput(ForceInputTutorialComp);
  void hideTexts();
  Routine showText(TextTutorialComp);
  Routine passOnRightTouches(Entity target);
  Routine showDrag(Entity target, std::vector<Vec3> way);

  std::vector<Routine> tutorials;  // they stand still while the level is paused
};

}  // namespace Game
