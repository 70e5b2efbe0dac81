#pragma once
#include "Game/Scripts/Tool/ToolTypes.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

// Chooses a booster for the next level: it is chosen while `active` is shown.
struct BoosterButtonComp {
  Ref<Text> toolCountText, unlockText, unlimitedTimerText;
  Ref<GameObject> buyImageGameObject, lockGo, checkIcon, infinityIcon, active, inactive, unlimitedState;
  Ref<GameObject> boosterShopPopupPrefab;
  BoosterType boosterType = BoosterType::None;
};
VES_FIELDS(BoosterButtonComp, toolCountText, unlockText, unlimitedTimerText, buyImageGameObject, lockGo, checkIcon,
           infinityIcon, active, inactive, unlimitedState, boosterShopPopupPrefab, boosterType)

struct BoosterShopPopupComp {
  Ref<Text> boosterAmountText, priceText, descriptionText;
  Ref<UI::ButtonMono> purchaseButtonMono;
  BoosterType boosterType = BoosterType::None;
};
VES_FIELDS(BoosterShopPopupComp, boosterAmountText, priceText, descriptionText, purchaseButtonMono, boosterType)

struct TimeBoosterComp {
  bool init = false;  // on its way to the clock
};
VES_FIELDS(TimeBoosterComp)

// A booster pops up out of it.
struct BoosterSpawnAnimationComp {
  Ref<Animator> animator;
  Ref<GameObject> spawnParent;  // holds the booster meanwhile
  Entity boosterEntity;
};
VES_FIELDS(BoosterSpawnAnimationComp, animator, spawnParent)

struct CollectBoosterComp {};  // the booster may act

class BoosterButtonSystem : public Ecs::SystemBase {
 public:
  void Update();
};

class BoosterShopSystem : public Ecs::SystemBase {
 public:
  void Update();
};

class BoosterLevelIntroSystem : public Ecs::SystemBase {
 public:
  void AddIntro();
};

class TimeBoosterSystem : public Ecs::SystemBase {
 public:
  void Update();
};

}  // namespace Game
