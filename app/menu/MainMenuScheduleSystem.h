#pragma once
#include <string_view>

#include "app/menu/Scheduler.h"
#include "ecs/System.h"

namespace Game {

// Gives the features of the main menu their turns, and lets earned currencies fly in one after the other meanwhile.
class MainMenuScheduleSystem : public Vesko::Ecs::SystemBase {
 public:
  static constexpr std::string_view MainMenuSchedulerPauseKey = "main_menu_scheduler";

  void Update();
  void LockSpawnersWithSceneLoading(bool loading = true);

  Scheduler scheduler;

 private:
  void beginTask();
  void releaseCurrencies();
};

}  // namespace Game
