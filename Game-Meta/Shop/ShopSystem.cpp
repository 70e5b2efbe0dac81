/*
 * Opens the shop, keeps prices up to date, and takes a tap on a product through to its gifts.
 * Update collects the taps and then either hands over what was already paid or calls buy, which
 * passes callbacks to the service of the right store. A paid purchase reaches grant, which claims
 * the gifts or, if that is not possible yet, puts it into UnclaimedIAPList. GiveUnclaimedIAP later
 * empties that list as far as it can. The rules for products that one has only once are shared by
 * the price text, the tap and IsSold through paidInPlaceOf.
 */
#include "Game-Meta/Shop/ShopSystem.h"

#include <algorithm>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/GrandDeal/GrandDealData.h"
#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "Game-Meta/Shop/ProductIds.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/WebStoreSettings.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "app/IAPService.h"
#include "app/PellarinIAPService.h"
#include "app/ProgressData.h"
#include "core/Coroutines.h"
#include "core/ExecuteInPause.h"
#include "engine/Log.h"
#include "engine/System.h"
#include "engine/Templates.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(ProductIdComp, IAPButtonSourceComp, ProductPriceComp, ProductContentComp, NoAdsBundleUIComp,
               IAPResultPopupComp, ShopPopupSpawnerButtonComp, ShopAutoScrollerComp, ShopPopupComp, ToggleShopPopupComp)
SYSTEM_PHASES(ShopSystem, Update)

namespace {

// The id is taken by value, since the routine goes on after its caller has returned; the popup may
// be closed by then.
Routine scrollInNextFrame(Entity popup, std::string titleId) {
  co_await Frame();
  if (popup.IsAlive()) popup.GetComponent<ShopPopupComp>().SetScrollPos(titleId);
}

// Says whether all has come, or what is still to be won and by when.
const GameObject& thanksFor(const std::vector<GiftGroup>& goods) {
  const auto has = [&](GiftType type) {
    return std::ranges::any_of(
        goods, [type](const GiftGroup& group) { return std::ranges::count(group.gifts, type, &Gift::giftType) > 0; });
  };
  // The order decides where several would fit: the season pass first, then boosters that are still
  // locked, then the deal.
  if (has(GiftType::SeasonPassActivation))
    return GetTemplate("SeasonPassBoughtPopup", {{"time", TimeLeftText(SeasonPassData::Get().periodTimer)}});
  const BoosterSettings& boosters = BoosterSettings::Get();
  // Only boosters that are in these goods count, and one locked booster is enough.
  if ((has(GiftType::UnlimitedTimeBooster) && !boosters.IsUnlocked(BoosterType::TimeBooster)) ||
      (has(GiftType::UnlimitedSnakeTailCutterBooster) && !boosters.IsUnlocked(BoosterType::TailCutterBooster)))
    return GetTemplate("BoostersWaitPopup");
  if (!has(GiftType::GrandDeal)) return GetTemplate("IAPSuccessPopup");
  const GrandDealData& deals = GrandDealData::Get();
  if (!deals.IsOnOffer()) return GetTemplate("GrandDealWaitsPopup");
  return GetTemplate("GrandDealBoughtPopup", {{"time", TimeLeftText(deals.currentSessionData.eventPeriodTimer)}});
}

// What one has only once, and has paid for, but not claimed: nobody shall pay for it again. It may be another product
// of the same type; of several the one with most coins.
const ShopSettingsEntry* paidInPlaceOf(std::string_view productId) {
  const ShopSettings& settings = GlobalSettings<ShopSettings>::Instance();
  const ShopSettingsEntry* const product = settings.GetSettings(productId);
  constexpr ShopItemType kOnlyOnce[] = {ShopItemType::NoAdsPack, ShopItemType::SeasonPass, ShopItemType::GrandDeal};
  // Coins and bundles end here: they can be bought again while an earlier one waits.
  if (!product || std::ranges::count(kOnlyOnce, product->type) == 0) return nullptr;
  const ShopSettingsEntry* best = nullptr;
  for (const UnclaimedIAP& paid : UnclaimedIAPList::GetUnclaimedIAPList()) {
    const ShopSettingsEntry* const waiting = settings.GetSettings(paid.productId);
    // Only a larger number of coins replaces the best one, so among equals the oldest stays.
    if (waiting && waiting->type == product->type && (!best || waiting->coinCount > best->coinCount)) best = waiting;
  }
  return best;
}

bool isPaid(std::string_view productId) {
  return paidInPlaceOf(productId);
}

bool isSeasonPass(const UnclaimedIAP& bought) {
  const ShopSettingsEntry* const product = GlobalSettings<ShopSettings>::Instance().GetSettings(bought.productId);
  return product && product->type == ShopItemType::SeasonPass;
}

// An order may be paid long after the player has bought the pass elsewhere: the second one is for the next season.
bool hasPassOfThisSeason() {
  // The pass counts only while its season runs: one left activated from a season that is over does
  // not hold back a new one.
  return SeasonPassData::Get().IsSeasonPassActivated() && !SeasonPassData::IsOver();
}

void grant(World& world, const UnclaimedIAP& bought) {
  const auto goods = GlobalSettings<ShopSettings>::Instance().GetGiftGroupList(bought.productId);
  // Two reasons to keep a purchase for later: the product has no settings, or it is a second pass
  // in the same season. The player is told so by a popup.
  if (!goods || (isSeasonPass(bought) && hasPassOfThisSeason())) {  // the goods come when their settings do
    UnclaimedIAPList::AddUnclaimedIAP(bought);
    Instantiate(world, GetTemplate("IAPLaterPopup"));
    return;
  }
  for (const GiftGroup& group : *goods) group.Claim(world, bought.source);
  // The claims of the whole purchase are made first and then processed together, before the thanks
  // appear.
  ProcessClaimedGifts(world);
  Instantiate(world, thanksFor(*goods));
}

}  // namespace

bool ShopSystem::IsSold(const ShopSettingsEntry& product) {
  // For a pass the season data alone decides; a paid one that waits is not looked at here.
  if (product.type == ShopItemType::SeasonPass) return SeasonPassData::Get().IsPassOnOffer();
  // "Claim" below a basket of tools would be a lie where only the ads were paid for.
  const ShopSettingsEntry* const paid = paidInPlaceOf(product.productId);
  // If a pack without coins is paid and waiting, one with 5000 coins of the same type is not sold
  // (0 < 5000), while the paid one stays in the shop to be claimed.
  return !paid || paid->coinCount >= product.coinCount;
}

Entity ShopSystem::InstantiateShopPopup(World& world, ShopOpenedEventType event) {
  if (event != ShopOpenedEventType::NoEvent)
    SDK::AnalyticsUtils::IAPStoreOpened(LastUnlockedLevel(),
                                        event == ShopOpenedEventType::UIButton ? "ui_button" : "auto_landing");
  const WebStoreSettings& webStore = GlobalSettings<WebStoreSettings>::Instance();
  const char* const look = !webStore.enabled                             ? "ShopPopup"
                           : webStore.shopVersion == ShopVersion::Toggle ? "ToggleShopPopup"
                                                                         : "WebShopPopup";
  const Entity popup = Instantiate(world, GetTemplate(look));
  // Needs the finished popup, because FillShop reads from its components how to arrange the two
  // stores.
  FillShop(popup);
  return popup;
}

std::string ShopSystem::GetPrice(std::string_view productId) {
  // Being offline goes before what the stores say, even when they know a price.
  if (!System::IsOnline()) return "No internet connection";
  if (ProductIdC::IsWebStoreProduct(productId)) {
    const auto* store = SDK::PellarinIAPService::Instance();
    return store && store->IsInitialized() ? store->GetProductPrice(productId) : "Loading";
  }
  const auto* store = SDK::IAPService::Instance();
  if (store && store->IsInitialized()) return store->GetProductPrice(productId);
  // An app store that is absent or has failed gives "No Service"; one that is still starting gives
  // "Loading". For the web store above, both absent and not ready read "Loading".
  return !store || store->GetFailReason() ? "No Service" : "Loading";
}

void ShopSystem::Update() {
  // Set anew on each update, so the pause ends by itself once the last result popup is gone.
  GoldCoin::Instance().SetCurrencySpawnerPause("shop_system", !Q().Include<IAPResultPopupComp>().IsEmpty());
  openShops();
  toggleShops();
  Q().For([](const ProductIdComp& product, const ProductPriceComp& price) {
    // Asked again on each update, so a price takes the place of "Loading" as soon as the store has
    // it.
    price.priceText->text = isPaid(product.productId) ? "Claim" : GetPrice(product.productId);
    // "No internet connection" has 22 characters and wraps; "No Service" with 10 and "Loading"
    // with 7 do not.
    price.priceText->wrap = price.priceText->text.size() > 12;  // no price, but why there is none
  });

  struct Tap {
    std::string productId, source;
  };
  std::vector<Tap> taps;  // buying creates entities, and must find them whole
  Q().Include<UI::ClickedComp>().For([&](const ProductIdComp& product, const IAPButtonSourceComp& button) {
    taps.push_back({product.productId, button.source});
  });
  for (const Tap& tap : taps)
    if (isPaid(tap.productId))
      GiveUnclaimedIAP(world());
    else
      buy(tap.productId, tap.source);

  if (PurchaseData::Get().adsRemoved) Q().Include<NoAdsBundleUIComp>().For([](Entity item) { item.Destroy(); });
  if (SeasonPassData::Get().IsSeasonPassActivated()) {
    // Limited to items with ProductContentComp; other entities with the id of a pass stay.
    Q().Include<ProductContentComp>().For([](Entity item, const ProductIdComp& product) {
      const ShopSettingsEntry* sold = GlobalSettings<ShopSettings>::Instance().GetSettings(product.productId);
      if (sold && sold->type == ShopItemType::SeasonPass) item.Destroy();
    });
    Q().For([](const ShopPopupComp& shop) { shop.seasonPassParent->SetActive(false); });
  }
}

void ShopSystem::openShops() {
  const bool isOpen = !Q().Include<ShopPopupComp>().IsEmpty();
  bool isAsked = false;
  std::string section;
  Q().For([&](Entity button, const ShopPopupSpawnerButtonComp& spawner) {
    // Done on each update for each such button, so the objects come back once no shop is open.
    for (const Ref<GameObject>& one : spawner.disablingObjectsWhileShopOpen) one->SetActive(!isOpen);
    // No second shop is opened on top of one that is there.
    if (isOpen || !button.HasComponent<UI::ClickedComp>()) return;
    isAsked = true;
    if (button.HasComponent<ShopAutoScrollerComp>()) section = button.GetComponent<ShopAutoScrollerComp>().titleId;
  });
  if (!isAsked) return;
  // Created after the query has ended, not inside it. Of several buttons clicked at once, one shop
  // results.
  const Entity popup = InstantiateShopPopup(world(), ShopOpenedEventType::UIButton);
  if (section.empty()) return;
  StartCoroutine(world(), scrollInNextFrame(popup, section)).AddComponent<ExecuteInPauseComp>();
}

void ShopSystem::toggleShops() {
  Q().For([](ToggleShopPopupComp& shop, const ShopPopupComp& popup) {
    if (!shop.buttonMono->clicked) return;
    ToggleShop(shop, popup);
    // ToggleShop has already flipped the flag, so the report tells which store is shown now.
    SDK::AnalyticsUtils::DirectStoreToggled(LastUnlockedLevel(), !shop.isDefaultShop);
  });
}

void ShopSystem::buy(const std::string& productId, const std::string& source) {
  if (!System::IsOnline()) {
    Instantiate(world(), GetTemplate("NoInternetConnectionPopup"));
    return;
  }
  const bool isOfWebStore = ProductIdC::IsWebStoreProduct(productId);
  const char* const shop = isOfWebStore ? "PellarinIAPShop" : "ShopSystem";
  // Stands for this purchase: it is handed to the store with the callbacks, which also reach the
  // world through it.
  const Entity ticket = Instantiate(world(), GetTemplate("IAPLoadingPopup"));
  SDK::AnalyticsUtils::IAPItemTapped(LastUnlockedLevel(), productId, source);
  // The callbacks for a paid, a failed and a still open order, in this order. They capture by
  // value, since they may run long after this method has returned.
  SDK::Buyer buyer{ticket,
                   [=](const UnclaimedIAP& bought) {
                     Log::Info("[{}] Purchase Success", shop);
                     grant(ticket.world(), bought);
                   },
                   [=] {
                     Log::Info("[{}] Purchase Failed", shop);
                     Instantiate(ticket.world(), GetTemplate("IAPFailPopup"));
                   },
                   [=] { Instantiate(ticket.world(), GetTemplate("IAPOpenOrderPopup")); }};
  if (isOfWebStore)
    SDK::PellarinIAPService::Instance()->BuyProduct(productId, source, std::move(buyer));
  else
    SDK::IAPService::Instance()->BuyProduct(productId, source, std::move(buyer));
}

bool ShopSystem::CanGiveUnclaimedIAP() {
  // The same conditions as in GiveUnclaimedIAP: one entry that could be handed over is enough.
  return std::ranges::any_of(UnclaimedIAPList::GetUnclaimedIAPList(), [](const UnclaimedIAP& one) {
    return GlobalSettings<ShopSettings>::Instance().GetSettings(one.productId) &&
           !(isSeasonPass(one) && hasPassOfThisSeason());
  });
}

void ShopSystem::GiveUnclaimedIAP(World& world) {
  std::vector<GiftGroup> all;
  std::vector<UnclaimedIAP> waiting;  // for their settings, or for the next season
  // Kept by hand during the loop. With two passes waiting and none active, the first is given and
  // sets this to true, so the second waits for the next season.
  bool hasPass = hasPassOfThisSeason();
  for (const UnclaimedIAP& bought : UnclaimedIAPList::GetUnclaimedIAPList()) {
    // An entry without an id goes neither to the gifts nor to the waiting ones, and so leaves the
    // list.
    if (bought.productId.empty()) continue;
    const auto goods = GlobalSettings<ShopSettings>::Instance().GetGiftGroupList(bought.productId);
    // The exchange is reached only for a season pass; other products do not touch hasPass.
    if (!goods || (isSeasonPass(bought) && std::exchange(hasPass, true))) {
      waiting.push_back(bought);
      continue;
    }
    for (const GiftGroup& group : *goods) {
      // The ending sets these apart in the source: "shop" becomes "shop_pending_iap".
      group.Claim(world, bought.source + "_pending_iap");
      all.push_back(group);
    }
  }
  // Replaces the list only after the loop, and before Save, so that what was handed over is no
  // longer in the saved list.
  UnclaimedIAPList::SetUnclaimedIAPList(std::move(waiting));
  ProcessClaimedGifts(world);
  PurchaseData::Save();
  SDK::AnalyticsUtils::UnclaimedIAPCollected(LastUnlockedLevel());
  // Gifts from several purchases are merged and shown in one go; those left waiting are not among
  // them.
  GiftSystem::SpawnUnclaimedGiftAnimation(GiftGroup::MergeGifts(all), world, &GetTemplate("UnclaimedIAPPopup"));
}

}  // namespace Game
