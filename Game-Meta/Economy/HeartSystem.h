#pragma once
#include <optional>

#include "Game-Meta/Economy/CounterFlight.h"
#include "Game-Meta/Economy/Heart.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

// The counter of lives. A click on it opens the refill popup.
struct HeartUIComp {
  Ref<Text> heartAmountText, heartRenewalTimeText;
  Ref<GameObject> unlimitedIcon;
  Ref<RectTransform> iconTransform;  // where the particles fly to
};
VES_FIELDS(HeartUIComp, heartAmountText, heartRenewalTimeText, unlimitedIcon, iconTransform)

struct HeartShopPopupComp {
  Ref<GameObject> currencyUI, getMoreLivesPopup, yourLivesAreFullPopup;
  Ref<Text> renewalTimeText, heartAmountText, unlimitedTimeText;
  Ref<GameObject> max5StateModel, seasonPassMaxStateModel, unlimitedModel;
  Ref<UI::ButtonMono> gotItButton, defaultCloseButton, heartWithMoneyButton;
  Ref<Text> heartWithMoneyAmountText, heartWithMoneyPriceInGoldText;
  Ref<UI::ButtonMono> heartWithAdButton;
  Ref<Text> heartWithAdAmountText;
};
VES_FIELDS(HeartShopPopupComp, currencyUI, getMoreLivesPopup, yourLivesAreFullPopup, renewalTimeText, heartAmountText,
           unlimitedTimeText, max5StateModel, seasonPassMaxStateModel, unlimitedModel, gotItButton, defaultCloseButton,
           heartWithMoneyButton, heartWithMoneyAmountText, heartWithMoneyPriceInGoldText, heartWithAdButton,
           heartWithAdAmountText)

struct HeartParticleSpawnerComp {
  FlightSource source;
  int maxParticleNumber = 5;
};
VES_FIELDS(HeartParticleSpawnerComp, source, maxParticleNumber)

struct HeartCurrencyMovementComp {
  int value = 0;  // lives that it carries
  CounterFlight flight;
};

// One heart that shows new unlimited time on its way to the counter.
struct UnlimitedHeartParticleSpawnerComp {
  FlightSource source;
  int waitingParticleCount = 0;
  bool scheduleActive = false;  // the main menu shows something else
};
VES_FIELDS(UnlimitedHeartParticleSpawnerComp, source)

struct UnlimitedHeartParticleMovementComp {
  CounterFlight flight;
};

class HeartSystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Update();

  static void InstantiateHeartShopPopup(World&);
  static Entity GetTopHeartUIEntity(World&);  // the counter to fly to; Null when none can be seen

 private:
  void showCounters();
  void moveParticles(std::optional<Vec3> icon);
  void launch(const HeartParticleSpawnerComp&, Vec3 icon);
  void runPopup(Entity popup, const HeartShopPopupComp&);
  void refillForGold(Entity popup);
  void refillForAd(Entity popup);
};

class UnlimitedHeartParticleSpawnerSystem : public Ecs::SystemBase {
 public:
  void Update();
  static void SpawnUnlimitedHeartParticle(World&);  // however many are asked for at once, one flies
};

}  // namespace Game
