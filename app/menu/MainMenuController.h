#pragma once
#include "app/SceneDriver.h"

namespace Game {

using namespace Vesko;

// Templates of what appears in the main menu.
class PrefabReferencesMainMenu : public BehaviourOf<PrefabReferencesMainMenu> {
 public:
  Ref<GameObject> updateNotificationPopupPrefab;
};
VES_FIELDS(PrefabReferencesMainMenu, updateNotificationPopupPrefab)

struct MainMenuLevelState {
  int nFixedUpdateCall = 0;  // physics steps of this frame
};

// The driver of the main menu: calls its systems in the orders that are written in MenuCalls.cpp.
class MainMenuController : public BehaviourOf<MainMenuController, SceneDriver> {
 public:
  Ref<PrefabReferencesMainMenu> prefabReferences;

  void Awake() override;
  void Update() override;
  void LateUpdate() override;

 private:
  MainMenuLevelState state;
};
VES_FIELDS_FROM(MainMenuController, SceneDriver, prefabReferences)

}  // namespace Game
