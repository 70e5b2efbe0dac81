#pragma once
#include "Game-Meta/Quests/Quest.h"
#include "core/ui/Buttons.h"
#include "engine/Animator.h"

namespace Game {

// A quest in the lists of the quests of the day, the expedition and the grand deal: on the template QuestCard and what
// extends it. Whose list it is pays when the reward is claimed, and says what is locked.
//
//   Entity card = Instantiate(world, *popup.questCardPrefab, {.parent = &list});
//   card.GetComponent<QuestCardComp>().Show(quest, config, isLocked);
//   ...
//   if (card.Update(quest, config, QuestCardComp::MayMove(popup))) pay();  // in each frame
struct QuestCardComp {
  Vesko::Ref<Vesko::GameObject> progressStateWithBarGO, progressStateWithTextGO, claimStateGO, completedStateGO;
  Vesko::Ref<Vesko::GameObject> lockedStateGO;  // lies over it
  Vesko::Ref<Vesko::Text> descriptionText, progressText;
  Vesko::Ref<Vesko::Slider> progressSlider;
  Vesko::Ref<Vesko::Image> questIconImage;
  Vesko::Ref<Vesko::Animator> cardAnimator;
  Vesko::Ref<Vesko::UI::ButtonMono> claimButtonMono;
  int quest = 0;  // the identity of the one that it shows

  void Show(ActiveQuest&, const QuestConfig&, bool isLocked);
  // What is locked goes on counting, but its reward cannot be claimed.
  void SetLocked(bool) const;
  bool IsLocked() const { return lockedStateGO->ActiveSelf(); }
  static void Unlock(Vesko::Entity card, float delay);  // the lock falls off for all to see

  // Fills the bar, then offers the reward. True when it has just been claimed, and marked so: pay it in this frame.
  bool Update(ActiveQuest&, const QuestConfig&, bool mayMove) const;
  void PlayChange() const;

  // Bars wait until the popup has come in, and while a scene is loading.
  static bool MayMove(Vesko::Entity popup);

  static void Bind(QuestCardComp&, Vesko::GameObjectEntity&);
};
VES_FIELDS(QuestCardComp, progressStateWithBarGO, progressStateWithTextGO, claimStateGO, completedStateGO,
           lockedStateGO, descriptionText, progressText, progressSlider, questIconImage, cardAnimator, claimButtonMono)

}  // namespace Game
