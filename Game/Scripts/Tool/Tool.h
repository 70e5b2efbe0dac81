#pragma once
#include "Game/Scripts/Tool/ToolTypes.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/ParticleSystem.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

// The button of a tool.
struct ToolComp {
  ToolType toolType = ToolType::None;
  Ref<UI::ButtonMono> useButtonMono;
  Ref<Text> toolCountText;
  Ref<GameObject> tintGameObject;      // there is nothing to use it on
  Ref<GameObject> buyImageGameObject;  // none is left
  Ref<GameObject> active, inactive;    // from its level on, before
  Ref<Text> toolUnlockLevelText;
  Ref<GameObject> toolImageGameObject;
  Ref<GameObject> doubleToolBg, doubleToolText;  // a use counts twice
  Ref<GameObject> toolSpawnEffectEntityPrefab;   // where a bought one takes off
  int flyingCount = 0;                           // bought ones that are not there yet
};
VES_FIELDS(ToolComp, toolType, useButtonMono, toolCountText, tintGameObject, buyImageGameObject, active, inactive,
           toolUnlockLevelText, toolImageGameObject, doubleToolBg, doubleToolText, toolSpawnEffectEntityPrefab)

struct ToolCanvasComp {
  Ref<GameObject> descriptionOpenPointTransform, descriptionClosePointTransform;
  Ref<Animator> freezeToolEffectAnimator;
  Ref<ParticleSystem> freezeToolEffectParticleSystem;
  Ref<GameObject> toolParent;  // of the buttons
};
VES_FIELDS(ToolCanvasComp, descriptionOpenPointTransform, descriptionClosePointTransform, freezeToolEffectAnimator,
           freezeToolEffectParticleSystem, toolParent)

struct ToolShopComp {
  Ref<GameObject> toolShopPopupEntityPrefab;
};
VES_FIELDS(ToolShopComp, toolShopPopupEntityPrefab)

struct ToolShopPopupComp {
  Ref<Text> toolAmountText, priceText;
  Ref<UI::ButtonMono> purchaseButtonMono;
  Ref<GameObject> descriptionText, noUseHere;  // texts: the second, if there is one, when the button is tinted
  ToolType toolType = ToolType::None;
  Entity toolEntity;  // the button that opened it
};
VES_FIELDS(ToolShopPopupComp, toolAmountText, priceText, purchaseButtonMono, descriptionText, noUseHere, toolType)

// On a tool's button: its use is asked for. The tool's system takes it up.
struct ToolUsedComp {
  int useCount = 1;
  ToolUseType useType = ToolUseType::NormalUse;
};

class ToolUISystem : public Ecs::SystemBase {
 public:
  void Awake();
  void Update();
  void SetToolsActive(bool active);  // a use that has begun stays open meanwhile

 private:
  void press(Entity button, const ToolComp&, const ToolShopComp&);
};

class ToolShopSystem : public Ecs::SystemBase {
 public:
  void Update();

 private:
  void buy(Entity popup, const ToolShopPopupComp&);
  void sendToButton(const ToolShopPopupComp&, int count);
};

bool AreToolUsesDoubled();  // as long as the prize of an event says so

// What the player has used is counted, taken from him, and reported.
void PayToolUse(ToolType, ToolUseType);
// The level is over: one that has struck and could strike again is paid now. It stays in hand, should time be bought.
void PayBegunToolUses(Ecs::SystemManager&);

}  // namespace Game
