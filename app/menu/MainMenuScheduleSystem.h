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

// In a feature's .cpp: its phases that take the scheduler, for the tables in MenuTasks.cpp.
#define MENU_TASKS(System, ...) VES_FOR_EACH_OF(MENU_TASK, System, __VA_ARGS__)
#define MENU_TASK(System, Phase)                                                  \
  void System##_##Phase(::Vesko::Ecs::SystemManager& systems) {                   \
    systems.Get<System>().Phase(systems.Get<MainMenuScheduleSystem>().scheduler); \
  }

}  // namespace Game
