#pragma once
#include <optional>

#include "Game-Meta/DailyQuests/QuestData.h"
#include "ecs/System.h"
#include "engine/Routine.h"

namespace Game {

// The quests of the day and the week in the main menu: they count what was played, end and begin anew.
class QuestSystem : public Vesko::Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void AskForLesson();
  void AskForPopups();

 private:
  void advance(QuestCategory);
  Vesko::Routine showTutorial();
  Vesko::Routine startNewPeriods();
  Vesko::Routine showPopup();
  std::vector<GiftGroup> takeUnclaimed(QuestCategory);

  std::optional<LevelHistory> played;      // since the last visit, until it has been counted
  bool hasCounted = false;                 // a set that is over must know its last levels before it is settled
  std::optional<QuestCategory> openPopup;  // which page there is something new on
};

// Tells how far the player has come on the bar of gifts, and what he gets.
void ReportGiftStep(QuestCategory, int step, const GiftGroup&);

}  // namespace Game
