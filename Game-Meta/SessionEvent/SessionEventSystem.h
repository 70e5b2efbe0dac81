#pragma once
#include <optional>

#include "Game-Meta/Quests/LevelHistory.h"
#include "Game-Meta/SessionEvent/SessionEventData.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Routine.h"
#include "engine/ui/Text.h"

namespace Game {

// On the button in the main menu, beside an EventButtonComp.
struct EventButtonCompSessionEvent {
  Vesko::Ref<Vesko::GameObject> sessionEventPopupPrefab, sessionEventEndPopupPrefab;
};
VES_FIELDS(EventButtonCompSessionEvent, sessionEventPopupPrefab, sessionEventEndPopupPrefab)

// Shows one of its models, which are named after the kinds of prizes. In their texts {x} stands for the amount.
struct SessionEventPopupComp {
  Vesko::Ref<Vesko::GameObject> prizeReferences;
  Vesko::Ref<Vesko::GameObject> diveInTextGo, gotItTextGo;  // on its button, the first time and later
  Vesko::Ref<Vesko::Text> durationText;
  Vesko::Ref<Vesko::Text> timeBoosterAmountText, tailCutterBoosterAmountText;  // in the full suitcase
};
VES_FIELDS(SessionEventPopupComp, prizeReferences, diveInTextGo, gotItTextGo, durationText, timeBoosterAmountText,
           tailCutterBoosterAmountText)

// The session event in the main menu: it looks at what was played, draws prizes and ends them.
class SessionEventMainMenuSystem : public Vesko::Ecs::SystemBase {
 public:
  void Awake();
  void EarlyUpdate();
  void Update();
  void AskForPrize();

  ConditionGroup retryPrizeState = ConditionGroup::None;  // of the last level, after a draw that brought nothing

 private:
  Vesko::Routine startNewDay();
  Vesko::Routine checkConditions();
  Vesko::Routine retryPrize();
  Vesko::Routine endPrize();
  Vesko::Routine tryToGivePrize(ConditionGroup);
  const EventButtonCompSessionEvent& prefabs();

  std::optional<LevelHistory> played;  // since the last visit, until it has been counted
};

class SessionEventPopupSystem : public Vesko::Ecs::SystemBase {
 public:
  void Update();
  static Vesko::Entity InstantiatePopup(Vesko::World&, const Vesko::GameObject& look, bool showingFirstTime);
};

}  // namespace Game
