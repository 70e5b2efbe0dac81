/*
 * Drives the menu by running lists of calls at set points of the scene's life. Awake goes through
 * preparation, binding and set-up; Update runs the frame's list, and LateUpdate binds again before
 * the closing one. The count of physics steps is handed to the state in Update and set back to 0
 * at the end of LateUpdate.
 */
#include "app/menu/MainMenuController.h"

#include "app/CrashReport.h"
#include "app/menu/MenuCalls.h"
#include "core/input/FingerInput.h"
#include "devtools/Cheats/CheatManager.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "services/Ads.h"

namespace Game {

const std::vector<Call> kBinding = {STEP(BindNewObjects)};
const std::vector<Call> kAfterFrame = {
    CALL(GiftSystem, LateUpdate),
    CALL(SoundSystem, LateUpdate),
    CALL(UISystem, LateUpdate),
    CALL(DestroySystem, LateUpdate),
};

VES_BEHAVIOURS(PrefabReferencesMainMenu, MainMenuController)

void MainMenuController::Awake() {
  // Without an ad service there is no banner to hide.
  if (AdService* ads = AdService::Instance()) ads->HideBanner();
  SDK::CrashReportUtils::UpdateCrashReportKeys();
  FingerInput::ClearFakeData();
  Run(MenuCalls::kBeforeBinding);

  // Counted before kBinding runs, while the objects are still new.
  Log::Info("[MainMenuController] Number Of Entities: {0}", CountNewGameObjects());
  Log::Info("[MainMenuController] Scene: {}", Scenes::ActiveName());
  Log::Info("{}", SDK::CrashReportUtils::PlayerWithoutPurchases());
  Run(kBinding);
  CheatManager::Add(*this, false);

  // Both are injected before kSetUp, so its calls can already ask for them.
  world.Inject(state);
  world.Inject(*prefabReferences);
  Run(MenuCalls::kSetUp);
}

void MainMenuController::Update() {
  // Holds the steps since the last LateUpdate: two of them before this Update give 2.
  state.nFixedUpdateCall = fixedUpdateCount;
  Run(MenuCalls::kFrame);
}

void MainMenuController::LateUpdate() {
  Run(kBinding);  // what was switched on in this frame
  Run(kAfterFrame);
  fixedUpdateCount = 0;
}

}  // namespace Game
