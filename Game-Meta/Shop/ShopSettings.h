#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Game-Meta/Gifts/Gift.h"
#include "engine/Fields.h"

namespace Game {

enum class ShopItemType { None, NoAdsPack, Bundle, Coin, FailBundle, SeasonPass, SeasonPassLastChange, GrandDeal };
VES_ENUM(ShopItemType, None, NoAdsPack, Bundle, Coin, FailBundle, SeasonPass, SeasonPassLastChange, GrandDeal)

struct ShopSettingsEntry {  // what a product holds
  std::string productId, name;
  float worth = 0;  // dollars
  ShopItemType type{};
  int coinCount = 0;
  int toolCount = 0;  // of each kind
  int unlimitedHeartHour = 0, unlimitedTimeBoosterHour = 0, unlimitedTailCutterHour = 0;
  int collectionCommonPiecePackCount = 0, collectionRarePiecePackCount = 0, collectionEpicPiecePackCount = 0;
};
VES_FIELDS(ShopSettingsEntry, productId, name, worth, type, coinCount, toolCount, unlimitedHeartHour,
           unlimitedTimeBoosterHour, unlimitedTailCutterHour, collectionCommonPiecePackCount,
           collectionRarePiecePackCount, collectionEpicPiecePackCount)

struct ShopSettingsEntryList {
  std::vector<ShopSettingsEntry> entries;
};
VES_FIELDS(ShopSettingsEntryList, entries)

struct ShopSettings {
  std::map<std::string, ShopSettingsEntry, std::less<>> productIdToSettings;
  std::map<ShopItemType, ShopSettingsEntryList> productIdToSettingsList;  // in the order in which they are shown
  std::vector<std::string> productIds;                                    // that the store is told of

  // nullptr when there is none. The twin of a product is the same one in the other store.
  const ShopSettingsEntry* GetSettings(std::string_view productId) const;
  const ShopSettingsEntry* GetWebSettingsFromDefaultProductId(std::string_view productId) const;
  const ShopSettingsEntry* GetDefaultSettingsFromWebProductId(std::string_view productId) const;

  const std::vector<ShopSettingsEntry>& GetSettingsList(ShopItemType) const;

  // What a purchase grants. None, and an error in the log, when there are no settings for the product.
  std::optional<std::vector<GiftGroup>> GetGiftGroupList(std::string_view productId) const;

  void Check() const;
};
VES_FIELDS(ShopSettings, productIdToSettings, productIdToSettingsList, productIds)

}  // namespace Game
