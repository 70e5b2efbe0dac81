#include "app/menu/MainMenuScheduleSystem.h"

#include <array>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/HeartSystem.h"
#include "app/CustomSceneManager.h"
#include "app/menu/Terrarium.h"
#include "core/ui/Popups.h"
#include "engine/Log.h"

using namespace Vesko;

namespace Game {

SYSTEM_PHASES(MainMenuScheduleSystem, LockSpawnersWithSceneLoading, Update)

namespace {

using Turn = void (*)(const MainMenuScheduleSystem&, Scheduler&);
#define TURN(System, Phase) \
  [](const MainMenuScheduleSystem& menu, Scheduler& scheduler) { menu.Get<System>().Phase(scheduler); }

// Who may ask for its tasks, in this order: of equally urgent ones the first goes ahead.
constexpr std::array kRequests{TURN(TerrariumSnakeSpawnerSystem, ScheduleTasksMainMenu)};

// And who begins its task when it is chosen.
constexpr std::array kStarts{TURN(TerrariumSnakeSpawnerSystem, StartScheduledTaskMainMenu)};

}  // namespace

void MainMenuScheduleSystem::Update() {
  if (!CustomSceneManager::IsSceneLoading()) LockSpawnersWithSceneLoading(false);
  if (UI::PopupStack::Count(world()) == 0 && !scheduler.HasRunningTask()) beginTask();
  releaseCurrencies();
  Q().For([this](UnlimitedHeartParticleSpawnerComp& spawner) { spawner.scheduleActive = scheduler.HasRunningTask(); });
}

void MainMenuScheduleSystem::beginTask() {
  for (const Turn ask : kRequests) ask(*this, scheduler);
  if (!scheduler.StartNewTask()) return;
  Log::Info("[MainMenuScheduleSystem] Start New Task: {}", TaskId::TaskIdToName(scheduler.CurrentTask().id));
  for (const Turn start : kStarts) start(*this, scheduler);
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
