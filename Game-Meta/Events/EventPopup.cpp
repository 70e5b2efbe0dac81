/*
 * Closes a popup when what it shows has ended. CloseWhen hangs the question on the popup, MayBegin
 * puts it before something is begun, and the system puts it in each Update, but to the topmost
 * popup alone.
 */
#include "Game-Meta/Events/EventPopup.h"

#include "core/ui/Popups.h"
#include "services/Clock.h"

using namespace Vesko;

namespace Game {

VES_COMPONENTS(EventPopupComp)

SYSTEM_PHASES(EventPopupSystem, Update)

void CloseWhen(Entity popup, std::function<bool()> isOver) {
  popup.AddComponent(EventPopupComp{std::move(isOver)});
}

bool MayBegin(Entity popup) {
  // A popup without EventPopupComp has no end of its own, so there the frozen clock is all that
  // can forbid it.
  return !TimeProvider::IsFrozen() &&
         (!popup.HasComponent<EventPopupComp>() || !popup.GetComponent<EventPopupComp>().isOver());
}

void EventPopupSystem::Update() {
  const Entity top = UI::PopupStack::Topmost(world());
  if (top.IsAlive() && top.HasComponent<EventPopupComp>() && top.GetComponent<EventPopupComp>().isOver())
    top.GetComponent<UI::PopupComp>().closePopup = true;
}

}  // namespace Game
