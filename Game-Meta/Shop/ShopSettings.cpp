/*
 * Finds products by id and turns their numbers into the gifts that a purchase grants. The twin in
 * the other store is found by adding or cutting the "_web" ending, so the two ids must differ in
 * nothing else. GetGiftGroupList builds the gifts anew on each call, and Check refuses settings in
 * which a shown product has no entry of its own.
 */
#include "Game-Meta/Shop/ShopSettings.h"

#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "Game-Meta/Shop/ProductIds.h"
#include "engine/Log.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

constexpr std::string_view kWeb = "_web";
constexpr int kMinutes = 60;  // of an hour

std::vector<GiftGroup> goodsOf(const ShopSettingsEntry& product) {
  // One row for a gift that a product can hold, in the order in which they are listed later. A
  // toolCount of 3 means three of each of the three tools, 2 hours become 120 minutes, and a
  // condition that is true counts as an amount of 1.
  const Gift all[] = {
      {GiftType::Coin, product.coinCount},
      {GiftType::FreezeTime, product.toolCount},
      {GiftType::Hammer, product.toolCount},
      {GiftType::Picker, product.toolCount},
      {GiftType::UnlimitedHeart, product.unlimitedHeartHour * kMinutes},
      {GiftType::UnlimitedSnakeTailCutterBooster, product.unlimitedTailCutterHour * kMinutes},
      {GiftType::UnlimitedTimeBooster, product.unlimitedTimeBoosterHour * kMinutes},
      {GiftType::CommonPiecePackCollection, product.collectionCommonPiecePackCount},
      {GiftType::RarePiecePackCollection, product.collectionRarePiecePackCount},
      {GiftType::EpicPiecePackCollection, product.collectionEpicPiecePackCount},
      {GiftType::RemoveAds, product.type == ShopItemType::NoAdsPack},
      {GiftType::SeasonPassActivation, product.type == ShopItemType::SeasonPass},
      {GiftType::GrandDeal, product.type == ShopItemType::GrandDeal},
  };
  std::vector<GiftGroup> goods;
  // Rows with the amount 0 are what this product does not hold.
  for (const Gift gift : all)
    if (gift.amount > 0) goods.push_back(GiftGroup::SingleGift(gift.giftType, gift.amount));
  // These gifts come from the saved season data, not from the settings, so the same product can
  // hold different things at different times.
  if (product.type == ShopItemType::SeasonPassLastChange) {
    const std::vector<GiftGroup>& missed = SeasonPassData::Get().lastSeasonsPremiumGifts;
    goods.insert(goods.end(), missed.begin(), missed.end());
  }
  return goods;
}

}  // namespace

const ShopSettingsEntry* ShopSettings::GetSettings(std::string_view productId) const {
  const auto found = productIdToSettings.find(productId);
  return found == productIdToSettings.end() ? nullptr : &found->second;
}

const ShopSettingsEntry* ShopSettings::GetWebSettingsFromDefaultProductId(std::string_view productId) const {
  return GetSettings(std::string(productId) + std::string(kWeb));
}

const ShopSettingsEntry* ShopSettings::GetDefaultSettingsFromWebProductId(std::string_view productId) const {
  // Without this test the last four letters of an app store id would be cut off.
  // "tovrifen_bundle_1_web" leads to "tovrifen_bundle_1".
  if (!ProductIdC::IsWebStoreProduct(productId)) return nullptr;
  return GetSettings(productId.substr(0, productId.size() - kWeb.size()));
}

const std::vector<ShopSettingsEntry>& ShopSettings::GetSettingsList(ShopItemType type) const {
  // Static, because a reference to it is returned.
  static const std::vector<ShopSettingsEntry> kNone;
  const auto found = productIdToSettingsList.find(type);
  return found == productIdToSettingsList.end() ? kNone : found->second.entries;
}

std::optional<std::vector<GiftGroup>> ShopSettings::GetGiftGroupList(std::string_view productId) const {
  // A known product that holds nothing gives an empty list, which is not the same as none:
  // ShopSystem keeps a purchase back only for none.
  if (const ShopSettingsEntry* product = GetSettings(productId)) return goodsOf(*product);
  Log::Error("ShopSettings: No settings found for productId {}", productId);
  return std::nullopt;
}

void ShopSettings::Check() const {
  RefuseNegativeNumbers(*this);
  Refuse(productIdToSettings.empty() || productIdToSettingsList.empty(), "no products");
  // The lists for display carry entries of their own, but gifts are looked up by id in
  // productIdToSettings, so an id missing there could be shown and not granted.
  for (const auto& [type, list] : productIdToSettingsList)
    for (const ShopSettingsEntry& shown : list.entries)
      Refuse(!GetSettings(shown.productId), "'" + shown.productId + "' is shown, but holds nothing");
}

}  // namespace Game
