#pragma once
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

// The button that opens the settings.
struct SettingsUIComp {
  Ref<GameObject> settingsPopupEntityPrefab;
  Ref<UI::ButtonMono> settingsButton;
};
VES_FIELDS(SettingsUIComp, settingsPopupEntityPrefab, settingsButton)

struct SettingsPopupComp {
  Ref<UI::ButtonMono> vibrationButton, policyButton, soundButton, contactUsButton, hashCopyButton;
  Ref<UI::ButtonMono> restorePurchaseButton, noAdsButton, collectUnclaimedIAPButton;
  Ref<Text> versionText;
  Ref<GameObject> loseHeartImageGo;  // leaving costs a life
  Ref<UI::ButtonMono> returnToMainMenuButton;
  Ref<Animator> vibrationAnimator, soundAnimator;
};
VES_FIELDS(SettingsPopupComp, vibrationButton, policyButton, soundButton, contactUsButton, hashCopyButton,
           restorePurchaseButton, noAdsButton, collectUnclaimedIAPButton, versionText, loseHeartImageGo,
           returnToMainMenuButton, vibrationAnimator, soundAnimator)

// Shows that a purchase waits to be collected in the settings.
struct UnclaimedIAPNotificationComp {
  Ref<GameObject> notificationGo;
};
VES_FIELDS(UnclaimedIAPNotificationComp, notificationGo)

// The settings in the main menu.
class MainMenuSettingsSystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Awake();
  void Update();

 private:
  void offerPurchases();
};

// The same in a level, which can be left from there.
class SettingsSystem : public MainMenuSettingsSystem {
 public:
  void Update();

 private:
  void leaveLevel(Entity popup);
};

}  // namespace Game
