/*
 * Offers to remove the ads: once by itself after the ad counter has left zero, and whenever the
 * player taps its button. Both ways build the same popup from the shop settings. Update removes
 * the button and any open popup once adsRemoved is set, which also ends the routine that waits for
 * the popup.
 */
#include "Game-Meta/Shop/Offers/OfferData.h"
#include "Game-Meta/Shop/Offers/Offers.h"
#include "Game-Meta/Shop/ProductIds.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "app/AppData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "engine/Templates.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(NoAdsOfferButtonComp, NoAdsOfferPopupComp)
SYSTEM_PHASES(NoAdsOfferSystem, Update, AskForOffer)

namespace {

// Takes the item's height off its panel so that no gap stays: a panel 900 high with an item of 200
// becomes 700.
void leaveOut(GameObject& item) {
  item.SetActive(false);
  RectTransform& panel = RectOf(item.transform.Parent()->gameObject);
  panel.SetSizeDelta(panel.SizeDelta() - Vec2(0, RectOf(item).Size().y));
}

}  // namespace

Entity NoAdsOfferSystem::InstantiateNoAdsOfferPopup(World& world) {
  return Instantiate(world, GetTemplate("OfferPopup-NoAdsBundle"), {}, [](GameObject& popup) {
    // An item that is not sold is cut out; one without an entry in the settings stays as the
    // template has it.
    const NoAdsOfferPopupComp& offer = *popup.Get<GameObjectEntity>()->Find<NoAdsOfferPopupComp>();
    const ShopSettings& settings = GlobalSettings<ShopSettings>::Instance();
    for (const auto& [item, id] : {std::pair(offer.noAdsPack, ProductIdC::tovrifen_remove_ads_consumable),
                                   std::pair(offer.noAdsBundlePack, ProductIdC::tovrifen_remove_ads_bundle_consumable)})
      if (const ShopSettingsEntry* product = settings.GetSettings(id)) {
        if (ShopSystem::IsSold(*product))
          ShopSystem::SetupShopItemPrefab(*item, *product);
        else
          leaveOut(*item);
      }
  });
}

void NoAdsOfferSystem::Update() {
  if (PurchaseData::Get().adsRemoved) {
    Q().Include<NoAdsOfferButtonComp>().DestroyAll();
    Q().Include<NoAdsOfferPopupComp>().DestroyAll();
  } else if (!Q().Include<NoAdsOfferButtonComp, UI::ClickedComp>().IsEmpty()) {
    InstantiateNoAdsOfferPopup(world());
  }
}

void NoAdsOfferSystem::AskForOffer() {
  if (AdData::Get().interCounter != 0 && !PurchaseData::Get().adsRemoved && !OfferData::Get().removeAdsOfferShown)
    Get<MainMenuScheduleSystem>().Request("NoAdsOffer", showOffer());
}

Routine NoAdsOfferSystem::showOffer() {
  // Saved before the popup opens, so closing the game while it is up does not bring it back at the
  // next start.
  OfferData::Get().removeAdsOfferShown = true;
  OfferData::Save();
  co_await UntilGone(InstantiateNoAdsOfferPopup(world()));
}

}  // namespace Game
