#pragma once
#include <string_view>
#include <vector>

#include "Game/Scripts/Tool/ToolTypes.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

// Chooses a booster for the next level: it is chosen while `active` is shown.
struct BoosterButtonComp {
  Ref<Text> toolCountText, unlockText, unlimitedTimerText;
  Ref<GameObject> buyImageGameObject, lockGo, checkIcon, infinityIcon, active, inactive, unlimitedState;
  Ref<GameObject> boosterShopPopupPrefab;
  BoosterType boosterType = BoosterType::None;

  bool IsUnlocked() const;
  bool IsChosen() const { return active->ActiveSelf(); }
  void Choose(bool);
  static void Bind(BoosterButtonComp& button, GameObjectEntity&) { button.Choose(false); }
};
VES_FIELDS(BoosterButtonComp, toolCountText, unlockText, unlimitedTimerText, buyImageGameObject, lockGo, checkIcon,
           infinityIcon, active, inactive, unlimitedState, boosterShopPopupPrefab, boosterType)

class BoosterButtonSystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Update();

  // The next level begins with the chosen ones: they are taken from the player, and reported.
  static std::vector<BoosterType> TakeChosen(World&, std::string_view source);
};

// Sells some of one booster for gold.
struct BoosterShopPopupComp {
  Ref<Text> boosterAmountText, priceText, descriptionText;
  Ref<UI::ButtonMono> purchaseButtonMono;
  BoosterType boosterType = BoosterType::None;
};
VES_FIELDS(BoosterShopPopupComp, boosterAmountText, priceText, descriptionText, purchaseButtonMono, boosterType)

class BoosterShopSystem : public Ecs::SystemBase {
 public:
  void Update();
};

// Before a level.
struct PlayWithBoosterPopupComp {
  Ref<UI::ButtonMono> playButton;
  Ref<Text> levelText;
  Ref<GameObject> timeBoosterTutorialPrefab, snakeTailCutterBoosterTutorialPrefab;
};
VES_FIELDS(PlayWithBoosterPopupComp, playButton, levelText, timeBoosterTutorialPrefab,
           snakeTailCutterBoosterTutorialPrefab)

// What a new booster does, in words.
struct BoosterTutorialComp {
  Ref<Text> tutorialText;
};
VES_FIELDS(BoosterTutorialComp, tutorialText)

class PlayWithBoosterPopupSystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Update();
};

// After a level that was lost or left. LevelEndUISystem calls it.
struct RestartWithBoosterPopupComp {
  Ref<UI::ButtonMono> restartButton, homeButton;
  Ref<Text> levelText;
};
VES_FIELDS(RestartWithBoosterPopupComp, restartButton, homeButton, levelText)

class RestartWithBoosterPopupSystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Update();
};

}  // namespace Game
