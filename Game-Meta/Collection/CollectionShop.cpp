/*
 * Sells boxes of gifts for golden pieces. Bind fills an offer from its entry in the settings, or
 * hides it when there is none. Update then compares each price with the golden pieces on display,
 * covers what is too dear and passes clicks on to buy, which takes the price, gives the gifts,
 * saves, and only then plays the opening and sends the reports.
 */
#include "Game-Meta/Collection/CollectionShop.h"

#include "Game-Meta/Collection/CollectionData.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "app/ProgressData.h"
#include "engine/Templates.h"
#include "services/AnalyticsUtils.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(ShopPopupCompCollection, ShopOfferCompCollection)
SYSTEM_PHASES(ShopPopupCollectionSystem, Update)

void CollectionShopSettings::Check() const {
  RefuseNegativeNumbers(*this);
  Refuse(shopEntries.empty(), "no offers");
}

const CollectionShopEntry* ShopOfferCompCollection::Entry(int index) {
  const auto& entries = GlobalSettings<CollectionShopSettings>::Instance().shopEntries;
  return 0 <= index && index < std::ssize(entries) ? &entries[static_cast<std::size_t>(index)] : nullptr;
}

void ShopOfferCompCollection::Bind(ShopOfferCompCollection& offer, GameObjectEntity& object) {
  const CollectionShopEntry* const sold = Entry(offer.entry);
  if (!sold) return object.Owner().SetActive(false);
  const GameObject& look = GetTemplate("SmallGift", {{"explainsPacks", true}});
  for (const Gift& gift : sold->giftGroup.gifts)
    CreateGift(object.entity.world(), gift, offer.giftBoxEntity->transform, look);
  // Both texts get the same price, one for the button and one for the state that covers it.
  offer.priceText->text = offer.dearPriceText->text = fmt::format("<golden-piece> {}", sold->price);
}

Entity ShopPopupCollectionSystem::InstantiateShopPopup(World& world, const GameObject& popup) {
  return Instantiate(world, popup);
}

// What still flies to the counter can't be spent yet.
void ShopPopupCollectionSystem::Update() {
  CurrencyBase& golden = GetCurrency(CurrencyType::GoldenPieceCollection);
  Q().For([&](const ShopOfferCompCollection& offer) {
    const CollectionShopEntry* const sold = ShopOfferCompCollection::Entry(offer.entry);
    if (!sold) return;
    offer.inactiveState->SetActive(golden.DisplayValue() < sold->price);
    // The cover was set just above, so a click is judged by the balance of this same Update and
    // not by an earlier one.
    if (offer.buttonMono->clicked && !offer.inactiveState->ActiveSelf()) buy(*sold, offer.giftGroupType);
  });
  Q().For([&](const ShopPopupCompCollection& popup) {
    popup.goldenPieceText->text = std::to_string(golden.DisplayValue());
  });
}

void ShopPopupCollectionSystem::buy(const CollectionShopEntry& sold, GiftGroupType box) {
  // The offer chooses the kind of box, the settings only its contents.
  const GiftGroup gifts{box, sold.giftGroup.gifts};
  CurrencyBase& golden = GetCurrency(CurrencyType::GoldenPieceCollection);
  const int level = LastUnlockedLevel();
  golden.Decrease(sold.price);
  gifts.Claim(world(), "collection_shop");
  // Comes after both the payment and the gifts, so that this save holds the two together, and
  // before the animation, which the purchase doesn't depend on.
  CollectionData::Save();
  GiftSystem::SpawnOpenPackAnimation(gifts, world());
  SDK::AnalyticsUtils::GiftBoxPurchased(level, NameOf(box), golden.RealValue());
  // Spending is reported as a negative change, a price of 30 as -30, next to the real balance that
  // is left, not the displayed one.
  SDK::AnalyticsUtils::GoldenPieceTransaction(level, -sold.price, golden.RealValue(), "collection_shop_purchase");
}

}  // namespace Game
