/*
 * Keeps the stack of popups: a popup gets a growing number when its component is assigned, and the
 * largest number is on top. Update opens what clicked spawner buttons ask for, activates the
 * topmost and deactivates the others, then takes close requests. HandleUIStateChanges has to
 * follow while the UIStateChangedComp marks still exist, since it turns them into touchability and
 * animations. A closed popup loses PopupComp at once and so leaves the stack, while its object may
 * live on until its hide animations end.
 */
#include "core/ui/Popups.h"

#include <algorithm>

#include "engine/Audio.h"
#include "engine/ProcessState.h"

namespace Vesko::UI {

VES_COMPONENTS(PopupComp, PopupAnimationComp, PopupSpawnerButtonComp)

namespace {

ProcessState<int> spawnCounter;  // for the life of the process, so that numbers never meet

// With all that is lifted over it, say a bubble.
void setTouchable(const PopupComp& popup, bool touchable) {
  if (!popup.graphicRaycaster) return;
  // Inactive children count too, so a raycaster whose object is switched on later already has the
  // right setting.
  for (CanvasRaycaster* one : popup.graphicRaycaster->Owner().AllInChildren<CanvasRaycaster>(Inactive::Include))
    one->SetEnabled(touchable);
}

// One routine runs for each hide animation and counts itself off at its end; the last one destroys
// the popup, so with two the count goes 2, 1, 0. The arguments are taken by value because the
// coroutine outlives the loop that starts it.
Routine AnimateAndDestroy(Entity popup, Ref<Animator> animator, std::string state) {
  const int hash = StateHash(state);
  if (animator) {
    animator->Play(hash, 0, 0);
    animator->Advance(0.01f);
  }
  const auto isPlaying = [&] {
    const AnimatorStateInfo info = animator ? animator->CurrentState() : AnimatorStateInfo();
    // The wait also ends when another state has taken over, not just when this one has played
    // through.
    return (info.hash == hash || info.shortHash == hash) && info.normalizedTime < 1;
  };
  while (popup.IsAlive() && isPlaying()) co_await Frame();
  // Also when the animator is gone: else the closed popup would stay for ever.
  if (popup.IsAlive() && --popup.GetComponent<PopupAnimationComp>().playingHideAnimationCount == 0) popup.Destroy();
}

}  // namespace

void PopupComp::Bind(PopupComp& comp, GameObjectEntity& link) {
  UiEvents::IgnoreHastyTaps();
  if (!comp.graphicRaycaster) comp.graphicRaycaster = link.Owner().Get<CanvasRaycaster>();
  if (!comp.openSound.empty()) Audio::PlayOnce(comp.openSound);
}

void PopupComp::Assign(PopupComp& row, PopupComp value) {
  // Overwrites whatever number the value brought along, so a copied component cannot share its
  // source's place in the stack.
  value.popupSpawnIdx = (*spawnCounter)++;
  row = std::move(value);
}

bool PopupComp::IsCloseButtonClicked() const {
  return closePopup ||
         std::any_of(closeButtonMonoList.begin(), closeButtonMonoList.end(),
                     [](const auto& one) { return one && one->clicked; }) ||
         std::any_of(closeButtonEntityList.begin(), closeButtonEntityList.end(),
                     [](Entity one) { return one.HasComponent<ClickedComp>(); });
}

void PopupComp::SetCloseButtonClicked(bool clicked) {
  closePopup = clicked;
  // Lowering the flag is not enough: IsCloseButtonClicked also asks the buttons, so their clicks
  // have to go as well.
  if (clicked) return;
  for (const Ref<ButtonMono>& one : closeButtonMonoList)
    if (one) one->clicked = false;
  for (const Entity one : closeButtonEntityList) one.RemoveComponent<ClickedComp>();
}

void PopupAnimationComp::Bind(PopupAnimationComp& comp, GameObjectEntity&) {
  for (const PopupAnimations& one : comp.popupAnimationsList)
    if (one.animator) one.animator->Play(one.revealAnimation);
}

namespace PopupStack {

int Count(World& world) {
  return world.Q().Include<PopupComp>().NumberOfEntities();
}

std::vector<Entity> Iterate(World& world) {
  std::vector<Entity> popups;
  world.Q().For([&](Entity popup, const PopupComp&) { popups.push_back(popup); });
  std::sort(popups.begin(), popups.end(), [](Entity a, Entity b) {
    return a.GetComponent<PopupComp>().popupSpawnIdx < b.GetComponent<PopupComp>().popupSpawnIdx;
  });
  return popups;
}

Entity Topmost(World& world) {
  Entity top = Entity::Null;
  // Below 0, so that a lone popup numbered 0 is still found. With the numbers 3, 7 and 5 the
  // search ends on 7.
  int newest = -1;
  world.Q().For([&](Entity popup, const PopupComp& comp) {
    if (comp.popupSpawnIdx > newest) newest = comp.popupSpawnIdx, top = popup;
  });
  return top;
}

bool IsTopmost(Entity popup) {
  return popup.IsAlive() && Topmost(popup.world()) == popup;
}

Entity Before(Entity popup) {
  if (!popup.IsAlive()) return Entity::Null;
  const std::vector<Entity> all = Iterate(popup.world());
  const auto found = std::find(all.begin(), all.end(), popup);
  // With A, B, C from the oldest on, C gives B and A gives Null. A popup that is leaving is alive
  // but no longer in the list, so it gives Null too.
  return found == all.begin() || found == all.end() ? Entity::Null : *std::prev(found);
}

}  // namespace PopupStack

void PopupUISystem::Update() {
  // Goes backwards, so that erasing a finished routine moves just those that were stepped already.
  for (std::size_t i = popupAnimateAndDestroyRoutines.size(); i-- > 0;)
    if (popupAnimateAndDestroyRoutines[i].Step())
      popupAnimateAndDestroyRoutines.erase(popupAnimateAndDestroyRoutines.begin() + static_cast<std::ptrdiff_t>(i));
  // Opening comes first, so a new popup covers the older one in this same update. Closing comes
  // last, so the popup below is activated in the next update.
  openNew();
  activateTopmost();
  closeRequested();
}

void PopupUISystem::openNew() {
  Q().Include<ClickedComp>().For([this](const PopupSpawnerButtonComp& button) {
    if (!button.popupPrefab) return;
    Ecs::ComponentMask open;
    for (const std::string& name : button.popupEntityFilterMask)
      if (const AuthoredType* component = FindComponentType(name))
        open.include.set(static_cast<std::size_t>(component->id()));
    // Names that are not found add nothing to the mask, and an empty mask always opens. The query
    // is made anew for each button, so the second of two buttons clicked together finds the popup
    // of the first.
    if (open.include.none() || world().Q(open).IsEmpty()) Instantiate(world(), *button.popupPrefab);
  });
}

void PopupUISystem::activateTopmost() {
  const Entity topmost = PopupStack::Topmost(world());
  Q().Include<PopupComp>().For([&](Entity popup, const UIStateComp& state) {
    // The state is checked first because Activate marks a change even when there is none, and the
    // reveal animation would then start again in each frame. States above 1 are left as they are.
    if (popup == topmost && state.state == UIStateComp::INACTIVE_STATE) UIState::Activate(popup);
    if (popup != topmost && state.state == UIStateComp::ACTIVE_STATE) UIState::Deactivate(popup);
  });
}

void PopupUISystem::closeRequested() {
  Q().For([this](Entity popup, PopupComp& comp) {
    if (!comp.IsCloseButtonClicked()) return;
    comp.closePopup = false;
    if (!comp.closeSound.empty()) Audio::PlayOnce(comp.closeSound);
    setTouchable(comp, false);
    // From here on the popup is out of the stack and is not closed a second time. comp refers to
    // the removed component, so it must not be used below.
    popup.RemoveComponent<PopupComp>();
    if (popup.HasComponent<PopupAnimationComp>()) {
      auto& animations = popup.GetComponent<PopupAnimationComp>();
      for (const PopupAnimations& one : animations.popupAnimationsList) {
        if (one.hideAnimation.empty()) continue;
        popupAnimateAndDestroyRoutines.push_back(AnimateAndDestroy(popup, one.animator, one.hideAnimation));
        ++animations.playingHideAnimationCount;
      }
      // The last routine destroys the popup. Without a hide animation the count stays 0 and the
      // popup goes at once.
      if (animations.playingHideAnimationCount > 0) return;
    }
    popup.Destroy();
  });
}

void PopupUISystem::HandleUIStateChanges() {
  Q().Include<UIStateChangedComp>().For([](const PopupComp& popup, const UIStateComp& state) {
    setTouchable(popup, state.state == UIStateComp::ACTIVE_STATE);
  });
  Q().Include<UIStateChangedComp>().For([](const PopupAnimationComp& animations, const UIStateComp& state) {
    for (const PopupAnimations& one : animations.popupAnimationsList) {
      const bool isShown = state.state == UIStateComp::ACTIVE_STATE;
      if (!isShown && state.state != UIStateComp::INACTIVE_STATE) continue;
      // The hide animation serves here for a popup that a newer one covers; for a closing one
      // closeRequested starts it.
      const std::string& name = isShown ? one.revealAnimation : one.hideAnimation;
      if (one.animator && !name.empty()) one.animator->Play(name);
    }
  });
}

void PopupUISystem::UpdateSortingOrders() {
  int order = 0;
  // The order counts up for a popup without a canvas too: of three, with none on the middle one,
  // the others get 1 and 3.
  for (const Entity popup : PopupStack::Iterate(world()))
    if (const auto& canvas = popup.GetComponent<PopupComp>().canvas; ++order && canvas) canvas->sortingOrder = order;
}

}  // namespace Vesko::UI
