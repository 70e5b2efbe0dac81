/*
 * Runs the settings popup in the main menu and in a level. PreAwake brings a popup in line with
 * the stored settings, and Update polls its buttons in every frame: switches are applied and saved
 * at once, the other buttons open pages, offers or purchases. SettingsSystem does all that the
 * main menu's system does in Update and adds the way out of a level, which depends on whether the
 * level has started or is already decided.
 */
#include "Game/Scripts/Settings/SettingsSystem.h"

#include <fmt/format.h>

#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/Shop/Offers/Offers.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/LevelEnd/LevelEndUISystem.h"
#include "app/AppData.h"
#include "app/CustomSceneManager.h"
#include "app/IAPService.h"
#include "app/menu/SocialMedia.h"
#include "core/ui/Popups.h"
#include "engine/Audio.h"
#include "engine/Haptics.h"
#include "engine/Log.h"
#include "engine/RunMode.h"
#include "engine/System.h"
#include "services/MiscService.h"
#include "services/sdk/PublisherCore.h"

namespace Game {

VES_COMPONENTS(SettingsUIComp, SettingsPopupComp, UnclaimedIAPNotificationComp)
SYSTEM_PHASES(MainMenuSettingsSystem, PreAwake, Awake, Update)
SYSTEM_PHASES(SettingsSystem, PreAwake, Awake, Update)

namespace {

void apply(const SettingsData& settings) {
  Audio::SetVolume(settings.soundOn ? 1.0f : 0.0f);
  Haptics::SetAllowed(settings.vibrationOn);
}

// The states are named after what a press does next.
void showSwitch(Animator& shown, bool isOn, float fromTime) {
  shown.Play(isOn ? "Base Layer.SwitchOff" : "Base Layer.Switch", 0, fromTime);
}

// The pointer to member lets sound and vibration share these steps. The new value takes effect and
// is saved before the switch moves, so closing the popup needs no further step.
void flip(bool SettingsData::* setting, Animator& shown) {
  SettingsData& settings = SettingsData::Get();
  settings.*setting = !(settings.*setting);
  apply(settings);
  SettingsData::Save();
  showSwitch(shown, settings.*setting, 0);
}

// Shared by the main menu and the level. In development the policy button does nothing, and the
// contact button only writes to the log.
void run(const SettingsPopupComp& popup) {
  if (popup.vibrationButton->clicked) flip(&SettingsData::vibrationOn, *popup.vibrationAnimator);
  if (popup.soundButton->clicked) flip(&SettingsData::soundOn, *popup.soundAnimator);
  if (popup.policyButton->clicked && !IsDevelopment()) MiscService::Instance()->ShowPolicy();
  if (popup.contactUsButton->clicked) {
    if (IsDevelopment())
      Log::Info("Contact Us button clicked in editor.");
    else
      SDK::PublisherCore::Instance().ShowHelp();
  }
  if (popup.hashCopyButton->clicked) {
    const std::string& commit = System::ApplicationInfo().commit;
    System::SetClipboard(commit);
    Log::Info("Build GUID copied to clipboard: {}", commit);
  }
}

}  // namespace

void MainMenuSettingsSystem::PreAwake() {
  C().For([](const SettingsPopupComp& popup) {
    const SettingsData& settings = SettingsData::Get();
    // Starting at time 1 shows the end of the animation, so the switches stand in place when the
    // popup opens; flip starts at 0 to let them move.
    showSwitch(*popup.vibrationAnimator, settings.vibrationOn, 1);
    showSwitch(*popup.soundAnimator, settings.soundOn, 1);
    popup.restorePurchaseButton->SetGameObjectActive(System::DeviceInfo().platform == "iOS");
    const System::Application& application = System::ApplicationInfo();
    // Version 1.4 with commit abc reads "v1.4 (abc)"; the commit is also what the copy button puts
    // on the clipboard.
    popup.versionText->text = fmt::format("v{0} ({1})", application.version, application.commit);
  });
}

void MainMenuSettingsSystem::Awake() {
  // The stored settings have to reach audio and haptics even if no popup is ever opened.
  apply(SettingsData::Get());
}

void MainMenuSettingsSystem::Update() {
  Q().For([this](const SettingsUIComp& ui) {
    if (ui.settingsButton->clicked) Instantiate(world(), *ui.settingsPopupEntityPrefab);
  });
  Q().For([](const SettingsPopupComp& popup) { run(popup); });
  offerPurchases();
  SocialMedia::FollowClicked(world());
}

void MainMenuSettingsSystem::offerPurchases() {
  bool isCollected = false;
  // Read once, so that all buttons and the badge agree within the frame, also after the purchases
  // have been given.
  const bool canCollect = ShopSystem::CanGiveUnclaimedIAP();
  Q().For([&](const SettingsPopupComp& popup) {
    if (popup.restorePurchaseButton->clicked) SDK::IAPService::Instance()->RestorePurchases();
    if (popup.noAdsButton->clicked) NoAdsOfferSystem::InstantiateNoAdsOfferPopup(world());
    // Set in every frame, so the button goes as soon as the ads are removed, even while the popup
    // is open.
    popup.noAdsButton->SetGameObjectActive(!PurchaseData::Get().adsRemoved);
    const bool isClicked = canCollect && popup.collectUnclaimedIAPButton->clicked;
    isCollected |= isClicked;
    // Hidden in the same frame as the press, which leaves no second press for the same purchases.
    popup.collectUnclaimedIAPButton->SetGameObjectActive(canCollect && !isClicked);
  });
  // Called after the loop, and therefore once, however many popups reported a press.
  if (isCollected) ShopSystem::GiveUnclaimedIAP(world());
  Q().For(
      [&](const UnclaimedIAPNotificationComp& badge) { badge.notificationGo->SetActive(canCollect && !isCollected); });
}

void SettingsSystem::Update() {
  MainMenuSettingsSystem::Update();
  // Leaving costs a heart only after the level has started, and only while hearts are limited; the
  // picture warns of it in just that case.
  const bool costsHeart = GetInjection<LevelState>()->levelStarted && HeartData::Get().State() == HeartState::Limited;
  Q().For([&](Entity entity, const SettingsPopupComp& popup) {
    popup.loseHeartImageGo->SetActive(costsHeart);
    if (popup.returnToMainMenuButton->clicked) leaveLevel(entity);
  });
}

// The order of the checks matters. A press during loading is ignored, so no second load begins; a
// decided level closes the popup and lets its end be shown; a started level asks first through the
// exit popup; and one that has not started is left at once.
void SettingsSystem::leaveLevel(Entity popup) {
  if (CustomSceneManager::IsSceneLoading()) return;
  if (LevelEndDetectionSystem::IsDecided(world()))
    popup.GetComponent<UI::PopupComp>().closePopup = true;  // the level's end comes first: it may be a win
  else if (GetInjection<LevelState>()->levelStarted)
    LevelEndUISystem::InstantiateLevelExitPopup(world(), LevelExitPopupComp::LevelExitAction::LoadMainMenu);
  else
    CustomSceneManager::LoadMainMenu();
}

}  // namespace Game
