/*
 * Shows one quest as a card and leads it from progress to reward. Show picks one of four state
 * objects; from then on Update reads from their active flags where the card stands, so Show has to
 * come first. In each frame Update moves the bar, then offers the reward, then takes the click.
 * The lock lies across these states and only holds back the claim.
 */
#include "Game-Meta/Quests/QuestCard.h"

#include <algorithm>

#include "app/CustomSceneManager.h"
#include "core/Coroutines.h"
#include "core/Sound.h"
#include "core/tutorial/Highlight.h"
#include "core/ui/Popups.h"
#include "engine/Time.h"
#include "engine/ui/Canvas.h"

using namespace Vesko;

namespace Game {

VES_COMPONENTS(QuestCardComp)

namespace {

constexpr float kNearlyDone = 0.99f;  // of an animation, or of a bar

// The lock object stays active until it has fallen, so IsLocked() holds and Update refuses a claim
// for the whole delay and animation.
Routine unlock(Entity card, float delay) {
  co_await WaitSeconds(delay);
  GameObject& lock = *card.GetComponent<QuestCardComp>().lockedStateGO;
  // Falls over the cards below; but in a list it stays with its card, or it would be seen beyond the list.
  if (!lock.GetInParents<Clip>()) Tutorial::ChangeUIElementSortingOrder(lock, "UI", 2);
  const Ref<Animator> falling = lock.Get<Animator>();
  falling->Play("Base Layer.UnlockLock");
  falling->Advance(0);
  PlaySound(card.world(), "lock_open");
  co_await Until([=] { return falling->NormalizedTime() >= kNearlyDone; });
  Tutorial::ResetUIElementSortingOrder(lock);
  card.GetComponent<QuestCardComp>().SetLocked(false);
}

}  // namespace

void QuestCardComp::Bind(QuestCardComp& card, GameObjectEntity& link) {
  // An animator that is already set is kept; otherwise the card's own object provides it.
  if (!card.cardAnimator) card.cardAnimator = link.Owner().Get<Animator>();
}

void QuestCardComp::Show(ActiveQuest& shown, const QuestConfig& config, bool isLocked) {
  const QuestScriptable& kind = KindOf(config);
  const bool isCompleted = shown.runState == QuestRunState::Completed;
  quest = shown.Identity();
  // Of these four exactly one becomes active. A quest already completed skips the progress states
  // and offers its reward at once, or shows that it was claimed.
  progressStateWithBarGO->SetActive(!isCompleted && kind.HasBar());
  progressStateWithTextGO->SetActive(!isCompleted && !kind.HasBar());
  claimStateGO->SetActive(isCompleted && !shown.claimed);
  completedStateGO->SetActive(isCompleted && shown.claimed);
  SetLocked(isLocked);
  // With 0 seconds the bar does not move: it shows where it last stood, say 0.4, and Update then
  // moves it on to the new 0.6.
  progressSlider->value = kind.UpdateBar(shown.questState, 0);
  descriptionText->text = kind.GetQuestDescription(shown.questState, isCompleted);
  questIconImage->sprite = kind.questIcon;
}

void QuestCardComp::SetLocked(bool isLocked) const {
  lockedStateGO->SetActive(isLocked);
  claimButtonMono->SetInputActive(!isLocked);
}

void QuestCardComp::Unlock(Entity card, float delay) {
  StartCoroutine(card, unlock(card, delay));
}

bool QuestCardComp::Update(ActiveQuest& shown, const QuestConfig& config, bool mayMove) const {
  const QuestScriptable& kind = KindOf(config);
  progressText->text = kind.GetProgressText(shown.questState);
  if (completedStateGO->ActiveSelf()) return false;
  if (claimStateGO->ActiveSelf()) {
    // A click counts only with the lock gone and the reward not yet claimed.
    if (!claimButtonMono->clicked || IsLocked() || shown.claimed) return false;
    claimButtonMono->clicked = false;
    claimStateGO->SetActive(false);
    completedStateGO->SetActive(true);
    PlayChange();
    // Marks the quest and returns true in one step. The next call ends at completedStateGO, so the
    // owner hears of the claim just this once.
    return shown.claimed = true;
  }
  if (!mayMove || cardAnimator->NormalizedTime() < kNearlyDone) return false;
  progressSlider->value = kind.UpdateBar(shown.questState, Time::Delta());
  // A completed quest with a bar waits until the bar is seen to be full; one without a bar goes on
  // at once.
  if (shown.runState != QuestRunState::Completed || (kind.HasBar() && progressSlider->value < kNearlyDone))
    return false;
  progressStateWithBarGO->SetActive(false);
  progressStateWithTextGO->SetActive(false);
  claimStateGO->SetActive(true);
  SetLocked(IsLocked());  // its button has woken just now
  PlayChange();
  return false;
}

void QuestCardComp::PlayChange() const {
  cardAnimator->Play("Base Layer.QuestCardState", 0, 0);
}

bool QuestCardComp::MayMove(Entity popup) {
  const auto& animations = popup.GetComponent<UI::PopupAnimationComp>().popupAnimationsList;
  // Entries without an animator count as finished, and an empty list holds nothing up.
  return !CustomSceneManager::IsSceneLoading() && std::ranges::all_of(animations, [](const auto& one) {
    return !one.animator || one.animator->NormalizedTime() >= kNearlyDone;
  });
}

}  // namespace Game
