#include "app/menu/MainMenuScheduleSystem.h"

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/HeartSystem.h"
#include "app/CustomSceneManager.h"
#include "app/menu/MenuTasks.h"
#include "core/ui/Popups.h"
#include "engine/Log.h"

using namespace Vesko;

namespace Game {

SYSTEM_PHASES(MainMenuScheduleSystem, LockSpawnersWithSceneLoading, Update)

void MainMenuScheduleSystem::Update() {
  if (!CustomSceneManager::IsSceneLoading()) LockSpawnersWithSceneLoading(false);
  if (UI::PopupStack::Count(world()) == 0 && !scheduler.HasRunningTask()) beginTask();
  releaseCurrencies();
  Q().For([this](UnlimitedHeartParticleSpawnerComp& spawner) { spawner.scheduleActive = scheduler.HasRunningTask(); });
}

void MainMenuScheduleSystem::beginTask() {
  SceneDriver::Running()->Run(MenuTasks::kRequests);
  if (!scheduler.StartNewTask()) return;
  Log::Info("[MainMenuScheduleSystem] Start New Task: {}", TaskId::TaskIdToName(scheduler.CurrentTask().id));
  SceneDriver::Running()->Run(MenuTasks::kStarts);
}

// Each waits until all of the one before has arrived.
void MainMenuScheduleSystem::releaseCurrencies() {
  bool mayFly = !scheduler.HasRunningTask();
  for (const EnumName& type : TypeOf<CurrencyType>().Names()) {
    CurrencyBase& currency = GetCurrency(static_cast<CurrencyType>(type.value));
    currency.SetCurrencySpawnerPause(MainMenuSchedulerPauseKey, !mayFly);
    mayFly = !currency.PauseCurrencySpawners() && currency.AllAnimated();
  }
}

void MainMenuScheduleSystem::LockSpawnersWithSceneLoading(bool loading) {
  GoldCoin::Instance().SetCurrencySpawnerPause("scene_loading", loading);
}

}  // namespace Game
