/*
 * Fills the booster shop popup from the settings in each update and sells a pack when its button
 * is clicked. A purchase takes the gold first, then adds the boosters, saves, reports and closes
 * the popup. If the gold is not enough, the gold shop opens instead and the booster popup stays.
 */
#include <fmt/format.h>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/Booster/BoosterPopups.h"
#include "app/ProgressData.h"
#include "core/ui/Popups.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(BoosterShopPopupComp)
SYSTEM_PHASES(BoosterShopSystem, Update)

namespace {

void buy(Entity popup, BoosterType type) {
  const BoosterSettings& settings = BoosterSettings::Get();
  const int levelNo = LastUnlockedLevel(), amount = settings.boosterCountPerPurchase;
  // The gold is checked and taken in this one call, so the code below it runs only for a pack that
  // is paid.
  if (!SpendGold(levelNo, settings.GetBoosterSettingsData(type).price, "pre_booster_purchased")) {
    SDK::AnalyticsUtils::PreBoosterCantAfford(levelNo, NameOf(type));
    ShopSystem::InstantiateShopPopup(popup.world(), ShopOpenedEventType::AutoLanding);  // the booster waits below it
    return;
  }
  BoosterData& owned = BoosterData::Get();
  owned.IncreaseBoosterCount(type, amount);
  BoosterData::Save();
  SDK::AnalyticsUtils::PreBoosterPurchased(levelNo, NameOf(type));
  SDK::AnalyticsUtils::PreBoosterTransaction(levelNo, NameOf(type), amount, owned.GetBoosterCount(type),
                                             "pre_booster_shop");
  // Sets a flag instead of destroying the popup, as Update is still going through the popups here.
  popup.GetComponent<UI::PopupComp>().closePopup = true;
}

}  // namespace

void BoosterShopSystem::Update() {
  const BoosterSettings& settings = BoosterSettings::Get();
  Q().Include<UI::PopupComp>().For([&](Entity popup, const BoosterShopPopupComp& shop) {
    shop.priceText->text = std::to_string(settings.GetBoosterSettingsData(shop.boosterType).price);
    shop.boosterAmountText->text = fmt::format("x{0}", settings.boosterCountPerPurchase);
    // The text is read and written back in each update, so WithEffectSize must leave a text that
    // already has its number as it is.
    shop.descriptionText->text = settings.WithEffectSize(shop.descriptionText->text, shop.boosterType);
    if (shop.purchaseButtonMono->clicked) buy(popup, shop.boosterType);
  });
}

}  // namespace Game
