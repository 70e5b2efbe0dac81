#pragma once
#include <optional>

#include "Game-Meta/Gifts/Gift.h"
#include "Game-Meta/Quests/LevelHistory.h"
#include "ecs/System.h"
#include "engine/Routine.h"

namespace Game {

// The grand deal in the main menu: it begins and ends on its days, and its steps count what was played.
class GrandDealSystem : public Vesko::Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void AskForLesson();
  void AskForPopups();

 private:
  Vesko::Routine showTutorial();
  Vesko::Routine startSession();
  Vesko::Routine endSession();
  Vesko::Routine showPaid();
  Vesko::Routine showPopup();
  std::vector<GiftGroup> payFinishedSteps();
  void activate();
  const struct EventButtonCompGrandDeal& prefabs();

  std::optional<LevelHistory> played;  // since the last visit, until it has been counted
  bool hasCounted = false;             // a deal that is over must know its last levels before it is settled
  bool openPopup = false;              // there is something new in it
  std::vector<GiftGroup> unshown;      // was paid without a word
};

}  // namespace Game
