#include "app/menu/MainMenuScheduleSystem.h"

#include "Game-Meta/Collection/AutoPiecePackGiveLock.h"
#include "Game-Meta/Collection/PiecePackOpenSystem.h"
#include "Game-Meta/Economy/CurrencySystem.h"
#include "Game-Meta/Economy/HeartSystem.h"
#include "Game/Scripts/LevelEnd/InputBlocker.h"
#include "app/CustomSceneManager.h"
#include "app/menu/MenuTasks.h"
#include "core/Coroutines.h"
#include "core/ui/Popups.h"
#include "engine/Log.h"
#include "services/Clock.h"
#include "services/sdk/OutsidePage.h"

using namespace Vesko;

namespace Game {

SYSTEM_PHASES(MainMenuScheduleSystem, LockSpawnersWithSceneLoading, Update)

namespace {

bool isCountedByPopup(World& world, CurrencyType currency) {
  bool isCounted = false;
  world.Q().For([&](Entity counter, const CurrencyUIComp& ui) {
    isCounted |= ui.currency == currency && IsCounterOnTop(counter);
  });
  return isCounted && UI::PopupStack::Count(world) > 0;
}

}  // namespace

void MainMenuScheduleSystem::Update() {
  // What begins while the player leaves is over before he sees it, and what it holds back stays so in the level.
  const bool isLoading = CustomSceneManager::IsSceneLoading();
  if (!isLoading) {
    LockSpawnersWithSceneLoading(false);
    if (!isSomethingShown() && !HasRunningTask()) beginTask();
    releaseCurrencies();
  }
  const bool mustWait = isLoading || HasRunningTask();
  Q().For([=](UnlimitedHeartParticleSpawnerComp& spawner) { spawner.scheduleActive = mustWait; });
}

bool MainMenuScheduleSystem::isSomethingShown() {
  return UI::PopupStack::Count(world()) > 0 || SDK::OutsidePage::IsAnyOpen() ||
         !Q().Include<InputBlockerUIComp>().IsEmpty();
}

void MainMenuScheduleSystem::Request(std::string name, Routine routine, int priority) {
  if (!next || priority < next->priority) next = Task{std::move(name), priority, std::move(routine)};
}

void MainMenuScheduleSystem::beginTask() {
  // A frozen clock shows when the player left: what begins then would be over as soon as the clock goes on.
  SceneDriver::Running()->Run(TimeProvider::IsFrozen() ? MenuTasks::kTimeless : MenuTasks::kRequests);
  if (!next) return;
  Log::Info("[MainMenuScheduleSystem] Start New Task: {}", next->name);
  running = StartCoroutine(world(), runIfFree(std::move(next->routine)));
  next.reset();
}

// A tap of this frame may have opened something meanwhile, perhaps the same. Then the task is asked for again later.
Routine MainMenuScheduleSystem::runIfFree(Routine task) {
  if (!isSomethingShown() && !CustomSceneManager::IsSceneLoading()) co_await std::move(task);
}

// Each waits until all of the one before has arrived. But a popup that counts one, say the shop, gets it at once.
void MainMenuScheduleSystem::releaseCurrencies() {
  AutoPiecePackGiveLock& packs = *GetInjection<AutoPiecePackGiveLock>();
  packs.Set("scheduler", HasRunningTask());
  const bool packsOpenFirst = CollectionData::Get().HasUnclaimedPacks() && PiecePackOpenSystem::CanOpenPacks();
  bool mayFly = packs.IsOpen() && !packsOpenFirst;
  for (CurrencyBase& currency : AllCurrencies()) {
    if (currency.type > kLastOfMenuChain) return;
    if (currency.type == CurrencyType::CardPieceKey) mayFly &= UI::PopupStack::Count(world()) == 0;
    currency.SetCurrencySpawnerPause(MainMenuSchedulerPauseKey, !mayFly && !isCountedByPopup(world(), currency.type));
    mayFly &= !currency.PauseCurrencySpawners() && currency.AllAnimated();
  }
}

void MainMenuScheduleSystem::LockSpawnersWithSceneLoading(bool loading) {
  for (const CurrencyType type : {CurrencyType::GoldCoin, CurrencyType::SeasonPassKey, CurrencyType::HeartRushWinPoint,
                                  CurrencyType::WinFrenzyToken})
    GetCurrency(type).SetCurrencySpawnerPause("scene_loading", loading);
  GetInjection<AutoPiecePackGiveLock>()->Set("scene_loading", loading);
  if (loading) releaseCurrencies();  // none of them, before the menu is wholly there
}

}  // namespace Game
