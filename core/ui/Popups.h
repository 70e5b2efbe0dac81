#pragma once
#include <string>
#include <vector>

#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/Routine.h"
#include "engine/ui/Canvas.h"

namespace Vesko::UI {

// A window over the game. A popup needs a canvas with a raycaster, this component and UIStateComp, all on one object;
// then it opens, covers those below it, closes and pauses the level by itself. It counts as open while it has this
// component: a closed one may still be seen leaving.
struct PopupComp {
  Ref<Canvas> canvas;
  Ref<CanvasRaycaster> graphicRaycaster;
  std::vector<Ref<ButtonMono>> closeButtonMonoList;
  std::vector<Entity> closeButtonEntityList;
  std::string openSound, closeSound;  // may be missing
  int popupSpawnIdx = 0;              // the newest popup has the largest
  bool closePopup = false;

  bool IsCloseButtonClicked() const;
  void SetCloseButtonClicked(bool);  // true closes it; false forgets the clicks of this frame

  static void Bind(PopupComp&, GameObjectEntity&);      // what it does not name lies beside it
  static void Assign(PopupComp& row, PopupComp value);  // gives it its number
};
VES_FIELDS(PopupComp, canvas, graphicRaycaster, closeButtonMonoList, closeButtonEntityList, openSound, closeSound)

struct PopupAnimations {
  Ref<Animator> animator;
  std::string revealAnimation, hideAnimation;  // none: it simply is there, or gone
};
VES_FIELDS(PopupAnimations, animator, revealAnimation, hideAnimation)

struct PopupAnimationComp {
  std::vector<PopupAnimations> popupAnimationsList;
  int playingHideAnimationCount = 0;
  static void Bind(PopupAnimationComp&, GameObjectEntity&);  // the first reveal
};
VES_FIELDS(PopupAnimationComp, popupAnimationsList)

// Opens a popup when clicked, unless an entity with all these components exists: the popup is open already.
struct PopupSpawnerButtonComp {
  Ref<GameObject> popupPrefab;
  std::vector<std::string> popupEntityFilterMask;
};
VES_FIELDS(PopupSpawnerButtonComp, popupPrefab, popupEntityFilterMask)

// The open popups of a world, the oldest at the bottom.
namespace PopupStack {
int Count(World&);
Entity Topmost(World&);  // Null when none is open
bool IsTopmost(Entity popup);
Entity Before(Entity popup);          // the one directly below; Null when there is none
std::vector<Entity> Iterate(World&);  // oldest first
}  // namespace PopupStack

class PopupUISystem : public Ecs::SystemBase {
 public:
  void Update();
  void HandleUIStateChanges();
  void UpdateSortingOrders();

 private:
  void openNew();
  void activateTopmost();
  void closeRequested();
  std::vector<Routine> popupAnimateAndDestroyRoutines;
};

}  // namespace Vesko::UI
