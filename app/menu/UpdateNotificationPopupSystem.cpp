/*
 * Offers a newer version of the app in a popup on the main menu. Awake decides whether to show it,
 * from the scene that came before, the player's level and the version named in the settings, which
 * also supply the texts. Update opens the address from the settings when the button is clicked.
 */
#include "app/menu/UpdateNotificationPopupSystem.h"

#include <stdexcept>

#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "app/VersionComparer.h"
#include "app/menu/MainMenuController.h"
#include "engine/Log.h"
#include "engine/System.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(UpdateNotificationPopupComp)
SYSTEM_PHASES(UpdateNotificationPopupSystem, Awake, Update)

namespace {

const UpdateNotificationSettings& settings() {
  return GlobalSettings<UpdateNotificationSettings>::Instance();
}

// The desktop takes the place of an Android phone. What the text from outside says may be no version at all.
bool isNewerOneOut() {
  const std::string& latest = settings().latestVersionAndroid;
  try {
    // An empty text counts as no news and doesn't reach the comparison, which may throw.
    return !latest.empty() && VersionComparer::IsOlderVersion(latest, System::ApplicationInfo().version);
  } catch (const std::invalid_argument& fault) {
    Log::Error("[UpdateNotificationPopupSystem] {}", fault.what());
    return false;
  }
}

}  // namespace

void UpdateNotificationPopupSystem::Awake() {
  const CustomSceneManager::HistoryEntry* previous = CustomSceneManager::GetPreviousScene();
  // Only a visit right after Preload, or one with no scene before it, goes on; coming back from a
  // level ends here.
  if (previous && previous->sceneType != SceneType::Preload) return;
  if (LastUnlockedLevel() < settings().minLevelToShow || !isNewerOneOut()) return;

  const auto& prefabs = *GetInjection<PrefabReferencesMainMenu>();
  const Entity popup = Instantiate(world(), *prefabs.updateNotificationPopupPrefab);
  const auto& texts = popup.GetComponent<UpdateNotificationPopupComp>();
  texts.headerText->text = settings().header;
  texts.messageText->text = settings().message;
}

void UpdateNotificationPopupSystem::Update() {
  Q().For([](const UpdateNotificationPopupComp& popup) {
    if (popup.updateNowButton->clicked) System::OpenAddress(settings().androidURL);
  });
}

}  // namespace Game
