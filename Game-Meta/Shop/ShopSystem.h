#pragma once
#include <string>
#include <vector>

#include "Game-Meta/Shop/ShopSettings.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

// Whatever sells a product, in the shop or in another popup, extends the template Product: then it shows its price and
// can be bought.
namespace Game {

using namespace Vesko;

struct ProductIdComp {
  std::string productId;
};
VES_FIELDS(ProductIdComp, productId)

struct IAPButtonSourceComp {
  std::string source;  // where in the game it is sold, for reports
};
VES_FIELDS(IAPButtonSourceComp, source)

struct ProductPriceComp {
  Ref<Text> priceText;
};
VES_FIELDS(ProductPriceComp, priceText)

// What of its content a product shows. Each of these may be missing.
struct ProductContentComp {
  Ref<Text> nameText, coinText;
  Ref<Image> picture;         // a heap as large as its coins
  Ref<GameObject> contents;   // gets a gift for all else that is in it
  Ref<Text> extraCoinText;    // of the web store's products: how much more it holds than its twin
  Ref<GameObject> moreBadge;  // the same in percent
};
VES_FIELDS(ProductContentComp, nameText, coinText, picture, contents, extraCoinText, moreBadge)

struct NoAdsBundleUIComp {};  // goes when there are no ads any more
VES_FIELDS(NoAdsBundleUIComp)

struct IAPResultPopupComp {};  // says what becomes of a purchase; no coins fly meanwhile
VES_FIELDS(IAPResultPopupComp)

// A button that opens the shop. What it names is hidden meanwhile.
struct ShopPopupSpawnerButtonComp {
  std::vector<Ref<GameObject>> disablingObjectsWhileShopOpen;
};
VES_FIELDS(ShopPopupSpawnerButtonComp, disablingObjectsWhileShopOpen)

struct ShopAutoScrollerComp {
  std::string titleId;  // the section that the shop then shows
};
VES_FIELDS(ShopAutoScrollerComp, titleId)

struct ShopPopupTitleData {
  std::string titleId;
  Ref<RectTransform> titleRectTransform;
};
VES_FIELDS(ShopPopupTitleData, titleId, titleRectTransform)

struct ShopPopupComp {
  Ref<GameObject> bundleParent, coinPackParent, seasonPassParent, noAdsPackParent;  // the sections
  Ref<ScrollView> scrollRect;
  std::vector<ShopPopupTitleData> shopPopupTitleDatas;

  void SetScrollPos(std::string_view titleId) const;
};
VES_FIELDS(ShopPopupComp, bundleParent, coinPackParent, seasonPassParent, noAdsPackParent, scrollRect,
           shopPopupTitleDatas)

// Shows the products of the app store or those of the web store.
struct ToggleShopPopupComp {
  Ref<UI::ButtonMono> buttonMono;
  Ref<Animator> toggleAnimator;
  bool isDefaultShop = true;
  std::vector<Entity> defaultShopItems, webShopItems;
  Ref<GameObject> tutorialTextToWeb, tutorialTextToNormal;
};
VES_FIELDS(ToggleShopPopupComp, buttonMono, toggleAnimator, tutorialTextToWeb, tutorialTextToNormal)

enum class ShopOpenedEventType { NoEvent, UIButton, AutoLanding };  // who opened it, for reports

class ShopSystem : public Ecs::SystemBase {
 public:
  void Update();

  static Entity InstantiateShopPopup(World&, ShopOpenedEventType);
  static std::string GetPrice(std::string_view productId);  // or why there is none

  // An object that extends Product, before it wakes: use it in `Instantiate`.
  static void SetupShopItemPrefab(GameObject& item, const ShopSettingsEntry&);
  // Not while its feature isn't there, or a lesser one of its kind is paid and waits.
  static bool IsSold(const ShopSettingsEntry&);

  // Purchases that were paid while nobody waited for them.
  static bool CanGiveUnclaimedIAP();
  static void GiveUnclaimedIAP(World&);  // not within a query

 private:
  void openShops();
  void toggleShops();
  void buy(const std::string& productId, const std::string& source);
};

// Fills a new popup with all that is sold.
void FillShop(Entity popup);
void ToggleShop(ToggleShopPopupComp&, const ShopPopupComp&);
Routine WebStoreToggleTutorial(Entity popup);

}  // namespace Game
