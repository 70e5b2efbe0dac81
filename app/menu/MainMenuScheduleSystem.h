#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "ecs/System.h"
#include "engine/Routine.h"

namespace Game {

// What features of the main menu show by themselves, one at a time and only while no popup is open. Who has a row in
// MenuTasks.cpp is asked in each frame in which nothing runs:
//
//   void GiveWelcomeBackGift(Ecs::SystemManager& systems) {  // the row: STEP(GiveWelcomeBackGift)
//     if (isDue()) systems.Get<MainMenuScheduleSystem>().Request("WelcomeBackGift", give(systems.world));
//   }
//
// One of the routines is begun, and all else waits for its end; the others are dropped without a step, and asked for
// again later. Meanwhile earned currencies fly in one after the other.
class MainMenuScheduleSystem : public Vesko::Ecs::SystemBase {
 public:
  static constexpr std::string_view MainMenuSchedulerPauseKey = "main_menu_scheduler";

  void Update();
  void LockSpawnersWithSceneLoading(bool loading = true);

  // Lower priorities go first, and of equal ones the first that asked.
  void Request(std::string name, Vesko::Routine, int priority = 0);
  bool HasRunningTask() const { return running.IsAlive(); }

 private:
  struct Task {
    std::string name;
    int priority;
    Vesko::Routine routine;
  };
  bool isSomethingShown();
  void beginTask();
  Vesko::Routine runIfFree(Vesko::Routine task);
  void releaseCurrencies();

  std::optional<Task> next;    // the most urgent one of those that asked
  Vesko::Ecs::Entity running;  // hosts the routine
};

}  // namespace Game
