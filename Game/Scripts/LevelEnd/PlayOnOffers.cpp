/*
 * Fills the popup of a lost level with a page for each product on sale and moves between the
 * pages, by timer or by drag. While the popup has no pages, Update makes them; after that it keeps
 * their width, slides the strip and runs the timer. In the component, currentPageIdx is the page
 * the strip is heading for and lastPageIdx the one whose circle is lit, so a difference between
 * them means that the circles have to change.
 */
#include "Game/Scripts/LevelEnd/PlayOnOffers.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "Game-Meta/Shop/ProductIds.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "Game-Meta/Shop/WebStoreSettings.h"
#include "engine/Animator.h"
#include "engine/Templates.h"
#include "engine/Time.h"
#include "engine/ui/Dial.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(PlayOnFailOffersComp)

namespace {

GameObject& addCard(const ShopSettingsEntry& product, const std::string& look, World& world, GameObject& page) {
  const Entity added = Instantiate(world, GetTemplate(look), {.parent = &page.transform}, [&](GameObject& card) {
    ShopSystem::SetupShopItemPrefab(card, product);
    card.Get<GameObjectEntity>()->Find<IAPButtonSourceComp>()->source = "playon";
  });
  return GetGameObject(added);
}

void addPages(World& world, const PlayOnFailOffersComp& offers) {
  const auto& shop = GlobalSettings<ShopSettings>::Instance();
  const bool hasWebStore = GlobalSettings<WebStoreSettings>::Instance().enabled;
  const int seconds = GlobalSettings<EconomySettings>::Instance().reviveExtraTimeInSeconds;
  for (const auto& [type, look] :
       {std::pair(ShopItemType::FailBundle, "PlayOnOffer"), std::pair(ShopItemType::SeasonPass, "PlayOnSeasonPass")})
    for (const ShopSettingsEntry& product : shop.GetSettingsList(type)) {
      // Web products get no page of their own. They appear as a second card on the page of the
      // product they belong to, if the web store is enabled.
      if (ProductIdC::IsWebStoreProduct(product.productId) || !ShopSystem::IsSold(product)) continue;
      GameObject& page = Clone(GetTemplate("PlayOnPage"), {.parent = &offers.bundleParent->transform});
      const GameObject& card = addCard(product, look, world, page);
      card.FindChild("Contents/playOnDuration/Label")->Get<Text>()->text = fmt::format("+{0} Sec", seconds);
      const ShopSettingsEntry* const twin = shop.GetWebSettingsFromDefaultProductId(product.productId);
      if (hasWebStore && twin) addCard(*twin, "WebStoreOffer", world, page);
      // One circle for each page and in the same order, because turnPages finds a circle by the
      // number of its page.
      Clone(GetTemplate("PageCircle"), {.parent = &offers.pageCircleArray->transform});
    }
}

// From 0 for the first page to 1 for the last: three pages lie at 0, 0.5 and 1. It takes at least
// two pages, as one would divide by zero.
float positionOf(int page, int count) {
  return static_cast<float>(page) / static_cast<float>(count - 1);
}

// A short pull is enough to turn to the next page.
int pageAfterDrag(int page, float position, int count) {
  // Of three pages, the first let go at position 0.1 is 0.2 pages off, so the second follows; at
  // 0.04 it is 0.08 off and stays. Let go at 0.35, which is 0.7 pages, the second is already the
  // nearest and is taken directly.
  constexpr float kThreshold = 0.1f;  // of a page
  const float pages = position * static_cast<float>(count - 1);
  const int nearest = static_cast<int>(std::nearbyint(pages));
  const float beyond = pages - static_cast<float>(nearest);
  if (page == nearest && std::abs(beyond) > kThreshold)
    page += beyond > 0 ? 1 : -1;
  else
    page = nearest;
  // A pull outwards at either end would lead to a page that does not exist.
  return std::clamp(page, 0, count - 1);
}

void slide(PlayOnFailOffersComp& offers, int count) {
  ScrollView& strip = *offers.scrollViewMono;
  const float position = strip.NormalizedPosition().x;
  const bool isDragging = strip.IsDragging();
  // The exchange stores the new state and yields the old one, so this holds just in the frame in
  // which the strip is let go.
  if (std::exchange(offers.wasDragging, isDragging) && !isDragging)
    offers.currentPageIdx = pageAfterDrag(offers.currentPageIdx, position, count);
  if (isDragging) {
    // While the finger holds the strip, the timer starts over and nothing below moves the strip
    // against it.
    offers.autoScrollTimer.Restart();
    return;
  }
  constexpr float kSlowest = 1, kSpeed = 5;
  // The speed grows with the way left: 0.5 of the strip away it is 2.5 a second. From 0.2
  // downwards the lower limit of 1 applies, so the strip arrives instead of creeping ever slower.
  const float target = positionOf(offers.currentPageIdx, count), way = std::abs(target - position);
  if (way > 0)
    strip.SetNormalizedPosition(kHorizontal,
                                MoveTowards(position, target, std::max(kSlowest, way * kSpeed) * Time::Delta()));
}

void light(GameObject& circle, bool isLit) {
  circle.FindChild("bar")->SetActive(isLit);
  circle.Get<Animator>()->Play(isLit ? "Base Layer.PageCircle" : "Base Layer.Resting", 0, 0);
}

void turnPages(PlayOnFailOffersComp& offers, int count) {
  const auto circle = [&](int page) -> GameObject& { return offers.pageCircleArray->transform.Child(page).gameObject; };
  slide(offers, count);
  // lastPageIdx starts at -1, so the first call lights a circle without putting one out. Later
  // calls come here after a drag or when the timer has turned the page.
  if (const int last = std::exchange(offers.lastPageIdx, offers.currentPageIdx); last != offers.currentPageIdx) {
    if (last >= 0) light(circle(last), false);
    light(circle(offers.currentPageIdx), true);
    offers.autoScrollTimer.Restart();
  }
  // After the last page comes the first again. The new page is lit in the next frame, which also
  // restarts the timer.
  if (offers.autoScrollTimer.Update(Time::Delta())) offers.currentPageIdx = (offers.currentPageIdx + 1) % count;
  // Uses lastPageIdx, since currentPageIdx may just have moved on while the old circle is still
  // the lit one.
  circle(offers.lastPageIdx).FindChild("bar")->Get<Dial>()->fillAmount = offers.autoScrollTimer.NormalizedTime();
}

}  // namespace

// An activated pass adds one to the two purchase counts: two bundles and the pass make three.
int PlayOnFailOffersComp::PurchasedCount() {
  const PurchaseData& purchases = PurchaseData::Get();
  return purchases.PurchaseCount(ProductIdC::tovrifen_fail_offer) +
         purchases.PurchaseCount(ProductIdC::tovrifen_fail_offer_web) + SeasonPassData::Get().IsSeasonPassActivated();
}

void PlayOnOffersSystem::Update() {
  const Entity popup = Q().Include<PlayOnFailOffersComp>().Singleton();
  if (!popup.IsAlive()) return;
  PlayOnFailOffersComp offers = popup.GetComponent<PlayOnFailOffersComp>();  // making pages may move it
  const auto& pages = offers.bundleParent->transform.Children();
  if (pages.empty()) addPages(world(), offers);
  // Counted after addPages, so that pages made in this frame are included.
  const int count = static_cast<int>(pages.size());
  // A single page has no circles, cannot be dragged and skips turnPages, which needs at least two.
  offers.pageCircleArray->SetActive(count > 1);
  offers.scrollViewMono->horizontal = count > 1;
  for (const Transform* page : pages)  // as wide as the screen
    page->gameObject.Get<RectTransform>()->SetSizeAlong(kHorizontal, offers.scrollViewMono->Viewport().Size().x);
  if (count > 1) turnPages(offers, count);
  // Without this the drag state, the timer and both page numbers would be lost with the copy.
  popup.GetComponent<PlayOnFailOffersComp>() = offers;
}

}  // namespace Game
