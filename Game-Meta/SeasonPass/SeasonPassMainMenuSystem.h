#pragma once
#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Game {

// The season's banner in the main menu.
struct SeasonPassEventButtonComp {
  Vesko::Ref<Vesko::Text> timeLeftText, notificationText, unlockAtLevelText, keysText;
  Vesko::Ref<Vesko::GameObject> notificationGameObject, activeStateGameObject, inactiveStateGameObject;
  Vesko::Ref<Vesko::Image> stageProgressBar;
  Vesko::Ref<Vesko::Animator> activeStateAnimator;
  int shownKeys = -1;
};
VES_FIELDS(SeasonPassEventButtonComp, timeLeftText, notificationText, unlockAtLevelText, keysText,
           notificationGameObject, activeStateGameObject, inactiveStateGameObject, stageProgressBar,
           activeStateAnimator)

struct BonusBankClaimPopupCompSeasonPass {
  Vesko::Ref<Vesko::Text> coinAmountText;
};
VES_FIELDS(BonusBankClaimPopupCompSeasonPass, coinAmountText)

struct SeasonPassLastChancePopupComp {
  Vesko::Ref<Vesko::GameObject> contentParent;
  std::vector<Vesko::Ref<Vesko::GameObject>> beforeBuying, afterBuying;
};
VES_FIELDS(SeasonPassLastChancePopupComp, contentParent, beforeBuying, afterBuying)

// Pays what is left of it, and begins the next one. The menu tells the player when it comes to it.
void EndSeason(Vesko::World&);

class SeasonPassMainMenuSystem : public Vesko::Ecs::SystemBase {
 public:
  void Update();
  void AskForLesson();
  void AskForEnd();

 private:
  Vesko::Routine showTutorial();
  Vesko::Routine endSeason();
  Vesko::Routine offerLastChance();
};

}  // namespace Game
