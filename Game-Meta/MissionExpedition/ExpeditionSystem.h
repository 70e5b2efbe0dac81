#pragma once
#include <optional>

#include "Game-Meta/MissionExpedition/ExpeditionData.h"
#include "ecs/System.h"
#include "engine/Routine.h"

namespace Game {

// The expedition in the main menu: its quests count what was played, it ends and begins anew.
class MissionExpeditionSystem : public Vesko::Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void AskForLesson();
  void AskForPopups();

 private:
  Vesko::Routine showTutorial();
  Vesko::Routine endPeriod();
  Vesko::Routine showPopup();
  void startPeriod();
  std::vector<GiftGroup> takeUnclaimed();

  std::optional<LevelHistory> played;  // since the last visit, until it has been counted
  bool hasCounted = false;             // a way that is over must know its last levels before it is settled
  bool openPopup = false;              // there is something new on it
};

}  // namespace Game
