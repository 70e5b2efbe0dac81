#pragma once
#include "engine/Fields.h"

namespace Game {

enum class ShopVersion { ShowAll, Toggle };  // both stores side by side, or one of them behind a switch
VES_ENUM(ShopVersion, ShowAll, Toggle)

enum class ToggleShopTutorialVersion { On, OnOff };  // ends when the switch was pressed once, or there and back
VES_ENUM(ToggleShopTutorialVersion, On, OnOff)

struct WebStoreSettings {
  bool enabled = false;
  ShopVersion shopVersion{};
  ToggleShopTutorialVersion toggleShopTutorialVersion{};
  int waitDurationAfterCloseWebView = 3;  // seconds in which a payment may still arrive
  void Check() const;
};
VES_FIELDS(WebStoreSettings, enabled, shopVersion, toggleShopTutorialVersion, waitDurationAfterCloseWebView)

}  // namespace Game
