#include "app/menu/MainMenuController.h"

#include "Game-Meta/Economy/CurrencySystem.h"
#include "Game-Meta/Economy/HeartSystem.h"
#include "Game-Meta/Quests/QuestLevelSummarySystem.h"
#include "Game/Scripts/Settings/SettingsSystem.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "app/CrashReport.h"
#include "app/PlayerData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "app/menu/MainMenuUISystem.h"
#include "app/menu/PhysicalSnake.h"
#include "app/menu/Terrarium.h"
#include "app/menu/UpdateNotificationPopupSystem.h"
#include "app/profile/ProfileSystem.h"
#include "core/Coroutines.h"
#include "core/Destroy.h"
#include "core/input/FingerInput.h"
#include "core/tween/EntityTween.h"
#include "core/ui/UISystem.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "services/Ads.h"

namespace Game {

using UI::UISystem;

namespace {

// Before the scene's objects become entities: who wants to know of each new entity.
constexpr Call kBeforeBinding[] = {
    CALL(MainMenuSettingsSystem, PreAwake), CALL(CurrencySystem, PreAwake),      CALL(HeartSystem, PreAwake),
    CALL(ProfileSystem, PreAwake),          CALL(PhysicalSnakeSystem, PreAwake),
};

constexpr Call kSetUp[] = {
    CALL(MainMenuUISystem, Awake),
    CALL(MainMenuSettingsSystem, Awake),
    CALL(ProfileSystem, Awake),
    CALL(QuestLevelSummarySystem, Awake),
    CALL(TerrariumSnakeSpawnerSystem, MainMenuAwake),
    CALL(UpdateNotificationPopupSystem, Awake),
    CALL(MainMenuScheduleSystem, LockSpawnersWithSceneLoading),
};

constexpr Call kFrame[] = {
    CALL(UISystem, Update),
    CALL(MainMenuScheduleSystem, Update),
    CALL(MainMenuSettingsSystem, Update),
    CALL(MainMenuUISystem, Update),
    CALL(UpdateNotificationPopupSystem, Update),
    CALL(CurrencySystem, Update),
    CALL(HeartSystem, Update),
    CALL(UnlimitedHeartParticleSpawnerSystem, Update),
    CALL(ProfileSystem, Update),
    CALL(TerrariumRotateSystem, Update),
    CALL(TerrariumBoxSystem, Update),
    CALL(PhysicalSnakeSystem, BeforeSnakeRender),
    CALL(SnakeModelSystem, Render),
    CALL(SnakeAnimationSystem, SetHeadDefaultTargetPositions),
    CALL(SnakeAnimationSystem, Update),
    CALL(PhysicalSnakeSystem, Update),
    // last of all: what the others have begun
    CALL(TweenSystem, Update),
    CALL(CoroutineSystem, Update),
};

}  // namespace

void MainMenuController::Awake() {
  if (AdService* ads = AdService::Instance()) ads->HideBanner();
  SDK::CrashReportUtils::UpdateCrashReportKeys();
  FingerInput::ClearFakeData();
  Run(kBeforeBinding);

  Log::Info("[MainMenuController] Number Of Entities: {0}", CountNewGameObjects());
  Log::Info("[MainMenuController] Scene: {}", Scenes::ActiveName());
  Log::Info("{}", SDK::CrashReportUtils::PlayerWithoutPurchases());
  BindNewGameObjectsToEntities(world);

  world.Inject(state);
  world.Inject(*prefabReferences);
  Run(kSetUp);
}

void MainMenuController::Update() {
  state.nFixedUpdateCall = fixedUpdateCount;
  Run(kFrame);
}

void MainMenuController::LateUpdate() {
  sm.Get<UISystem>().LateUpdate();
  sm.Get<DestroySystem>().LateUpdate();
  fixedUpdateCount = 0;
}

}  // namespace Game
