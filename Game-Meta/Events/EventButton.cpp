/*
 * Switches the parts of a menu button to match the state, the timer and the number of gifts it is
 * told of; it keeps no state but what these objects hold.
 */
#include "Game-Meta/Events/EventButton.h"

using namespace Vesko;

namespace Game {

VES_COMPONENTS(EventButtonComp)

void EventButtonComp::Show(Entity button, EventVisibility state, int unlockReachedLevel) const {
  GetGameObject(button).SetActive(state != EventVisibility::Hide);
  activeGameObject->SetActive(state == EventVisibility::ShowUnlocked);
  inactiveGameObject->SetActive(state == EventVisibility::ShowLocked);
  unlockedLevelText->text = fmt::format("Lvl {0}", unlockReachedLevel);
  // Goes by the text that is there at this moment: a text written later does not bring the plate
  // up by itself.
  timerText->transform().Parent()->gameObject.SetActive(!timerText->text.empty());  // its plate
}

void EventButtonComp::ShowTimeLeft(const PeriodTimer& period) const {
  // A period that has not begun hides the plate, so the "START" of TimeLeftText does not come
  // through here.
  const bool isOn = period.IsInitialized() && !period.IsPeriodOver(TimeProvider::Now());
  timerText->transform().Parent()->gameObject.SetActive(isOn);
  if (isOn) timerText->text = TimeLeftText(period);
}

void EventButtonComp::Mark(int count) const {
  exclamationMarkGO->SetActive(count > 0);
  if (count > 0) exclamationMarkGO->GetInChildren<Text>()->text = std::to_string(count);
}

}  // namespace Game
