#include "app/menu/MainMenuScheduleSystem.h"

#include "Game-Meta/Collection/AutoPiecePackGiveLock.h"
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
  bool mayFly = !scheduler.HasRunningTask() && GetInjection<AutoPiecePackGiveLock>()->IsOpen();
  for (CurrencyBase& currency : AllCurrencies()) {
    if (currency.type > kLastOfMenuChain) return;
    if (currency.type == CurrencyType::CardPieceKey) mayFly &= UI::PopupStack::Count(world()) == 0;
    currency.SetCurrencySpawnerPause(MainMenuSchedulerPauseKey, !mayFly);
    mayFly = !currency.PauseCurrencySpawners() && currency.AllAnimated();
  }
}

void MainMenuScheduleSystem::LockSpawnersWithSceneLoading(bool loading) {
  for (const CurrencyType type : {CurrencyType::GoldCoin, CurrencyType::SeasonPassKey, CurrencyType::HeartRushWinPoint,
                                  CurrencyType::WinFrenzyToken})
    GetCurrency(type).SetCurrencySpawnerPause("scene_loading", loading);
}

}  // namespace Game
