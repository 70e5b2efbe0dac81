#pragma once
#include "Game-Meta/Events/Event.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/ui/Text.h"

namespace Game {

// A button at the sides of the main menu, as the template MenuButton has it.
struct EventButtonComp {
  Vesko::Ref<Vesko::GameObject> activeGameObject, inactiveGameObject;  // open, and still locked
  Vesko::Ref<Vesko::GameObject> exclamationMarkGO;
  Vesko::Ref<Vesko::Text> timerText, unlockedLevelText;

  // Says from which level on it opens, or is not there at all.
  void Show(Vesko::Entity button, EventVisibility, int unlockReachedLevel) const;
  // Nothing once it is over: what comes next begins when the menu has come to its turn.
  void ShowTimeLeft(const Vesko::PeriodTimer&) const;
  // What can be taken now; 0 takes the mark away.
  void Mark(int count) const;
};
VES_FIELDS(EventButtonComp, activeGameObject, inactiveGameObject, exclamationMarkGO, timerText, unlockedLevelText)

}  // namespace Game
