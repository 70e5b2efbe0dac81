/*
 * Builds the contents of an opened shop popup and moves it between the app store and the web
 * store. FillShop walks the sections, creates the items of the products that are sold now, and
 * SetupShopItemPrefab writes the id, texts and gifts into them. In a popup with
 * ToggleShopPopupComp the items of the two stores are kept in separate lists, which ToggleShop
 * shows in turn; elsewhere a web product appears only as the twin of its app store product.
 * FillShop also starts the lesson on the switch.
 */
#include <algorithm>
#include <cmath>

#include "Game-Meta/Gifts/GiftKind.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "Game-Meta/Shop/ProductIds.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/ShopData.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "Game-Meta/Shop/WebStoreSettings.h"
#include "app/CustomSceneManager.h"
#include "core/Coroutines.h"
#include "core/Draw.h"
#include "core/ExecuteInPause.h"
#include "core/tutorial/Lesson.h"
#include "engine/Templates.h"
#include "engine/ui/Layout.h"
#include "services/Settings.h"

// What stands in the shop, and its switch between the two stores.
namespace Game {

namespace {

const ShopSettings& settings() {
  return GlobalSettings<ShopSettings>::Instance();
}

std::string coins(int count) {
  return GiftKind::Of(GiftType::Coin).text(count);
}

// That of the largest pack of coins that does not hold more.
std::string heapOf(int coinCount) {
  constexpr std::ptrdiff_t kLargest = 6;
  // Counts the app store packs that hold at most this many coins, and the count is the number of
  // the picture. If the packs held 100, 500 and 1000 coins, 600 would give "coins-2".
  const std::ptrdiff_t notLarger =
      std::ranges::count_if(settings().GetSettingsList(ShopItemType::Coin), [&](const ShopSettingsEntry& pack) {
        return !ProductIdC::IsWebStoreProduct(pack.productId) && pack.coinCount <= coinCount;
      });
  // Fewer coins than in the smallest pack still give "coins-1", and more than six packs would
  // still end at "coins-6".
  return fmt::format("coins-{}", std::clamp<std::ptrdiff_t>(notLarger, 1, kLargest));
}

// How much more the web store gives for the same money; empty when nothing is known of that.
std::string moreThan(const ShopSettingsEntry& twin, const ShopSettingsEntry& product) {
  // Without coins in the twin there is nothing to divide by.
  if (twin.coinCount == 0) return product.productId == ProductIdC::tovrifen_tovri_pass_web ? "20% More" : "";
  // For 1200 coins against 1000 in the twin: 200 / 1000 * 100 gives "20% More".
  const double more = static_cast<double>(product.coinCount - twin.coinCount) / twin.coinCount * 100;
  return fmt::format("{0}% More", std::nearbyint(more));
}

// All that a purchase would grant now, and of it the coins.
std::vector<GiftGroup> goodsOf(const ShopSettingsEntry& product) {
  // A product without settings counts as one that holds nothing.
  return GiftGroup::MergeGifts(settings().GetGiftGroupList(product.productId).value_or(std::vector<GiftGroup>()));
}
int coinsIn(const ShopSettingsEntry& product) {
  // Looks at the first gift of a group only, and the first group that begins with coins decides.
  for (const GiftGroup& group : goodsOf(product))
    if (group.gifts[0].giftType == GiftType::Coin) return group.gifts[0].amount;
  return 0;
}

// It holds no gifts of its own: what it opens.
void describeSeasonPass(GameObject& contents) {
  const auto write = [&](std::string_view tile, std::string text) {
    // A template may leave a tile out; an empty text hides the tile that is there.
    GameObject* const shown = contents.FindChild(tile);
    if (!shown) return;
    shown->SetActive(!text.empty());
    shown->FindChild("Label")->Get<Text>()->text = std::move(text);
  };
  const auto& steps = SeasonPassData::Get().Steps();
  int packs = 0;
  for (const SeasonPassGiftStep& step : steps)
    for (const Gift& gift : step.premiumGift.gifts)
      if (gift.Valid().giftType == GiftType::EpicPiecePackCollection) packs += gift.amount;
  write("Lives", std::to_string(SeasonPassSettings::Get().maxHealth));
  write("Packs", packs > 0 ? fmt::format("x{}", packs) : "");  // between two albums there are none
  write("Boxes", fmt::format("x{}", steps.size()));
}

// Tools decide before boosters: a bundle with one tool and two hours of a booster gets the look
// with the tool.
std::string bundleLook(const ShopSettingsEntry& bundle) {
  if (bundle.toolCount >= 1) return "ShopBundleHeartTool";
  return std::max(bundle.unlimitedTimeBoosterHour, bundle.unlimitedTailCutterHour) >= 1 ? "ShopBundleHeartBooster"
                                                                                        : "ShopBundle";
}

// In place of "{x}", if the template has one.
void setText(const Ref<Text>& text, const std::string& value) {
  if (!text) return;
  // An empty value clears the whole label, so that no words around the "{x}" are left standing
  // without their number.
  if (value.empty() || text->text.find("{x}") == std::string::npos)
    text->text = value;
  else
    ReplaceAll(text->text, "{x}", value);
}

// Zero gives an empty text, not "0", and with it setText clears the label.
std::string coinsIfAny(int count, std::string_view sign = "") {
  return count > 0 ? std::string(sign) + coins(count) : "";
}

Entity addItem(const ShopSettingsEntry& product, const std::string& look, Entity popup, Transform& parent) {
  return Instantiate(popup.world(), GetTemplate(look), {.parent = &parent},
                     [&](GameObject& item) { ShopSystem::SetupShopItemPrefab(item, product); });
}

// One row of the table that FillShop goes through: which products belong to it, where they are
// placed, and which template a product and its web twin get.
struct Section {
  ShopItemType type;
  Ref<GameObject> parent;
  std::string (*look)(const ShopSettingsEntry&);
  std::string twinLook;  // where both stores are shown side by side
  bool isTwinBelow;      // or on the item itself
};

}  // namespace

void ShopSystem::SetupShopItemPrefab(GameObject& item, const ShopSettingsEntry& product) {
  GameObjectEntity& link = *item.Get<GameObjectEntity>();
  // Written before the content is looked for: an item without ProductContentComp still needs its
  // id, by which ShopSystem sets its price and handles a tap.
  link.Find<ProductIdComp>()->productId = product.productId;
  if (!link.Find<ProductContentComp>()) return;
  const ProductContentComp& content = *link.Find<ProductContentComp>();
  setText(content.nameText, product.name);
  const ShopSettingsEntry* const twin = settings().GetDefaultSettingsFromWebProductId(product.productId);
  // A web product with 1200 coins, whose twin has 1000, has 200 extra. With both labels they read
  // 1000 and +200; with coinText alone it reads 1200.
  const int coinCount = coinsIn(product), extra = twin ? coinCount - coinsIn(*twin) : 0;
  // If the twin has no coins, all 200 of the web product are extra: they go into coinText without
  // a plus, and extraCoinText stays empty.
  const bool hasOnlyExtra = content.coinText && extra == coinCount;  // no sign of a coin would stand beside it
  setText(content.coinText, coinsIfAny(content.extraCoinText && !hasOnlyExtra ? coinCount - extra : coinCount));
  setText(content.extraCoinText, coinsIfAny(hasOnlyExtra ? 0 : extra, "+"));
  if (content.picture && (product.type == ShopItemType::Coin || product.type == ShopItemType::Bundle))
    content.picture->sprite = heapOf(product.coinCount);

  // Only a web product has a twin here, so an app store item never shows the badge.
  const std::string more = twin ? moreThan(*twin, product) : "";
  if (content.moreBadge) {
    content.moreBadge->SetActive(!more.empty());
    content.moreBadge->FindChild("Label")->Get<Text>()->text = more;
  }

  if (!content.contents) return;
  if (product.type == ShopItemType::SeasonPass) describeSeasonPass(*content.contents);
  for (const GiftGroup& group : goodsOf(product)) {
    const Gift gift = group.gifts[0];
    // Coins have their own labels above, and a gift whose kind has no text for this amount gets no
    // tile.
    if (gift.giftType == GiftType::Coin || GiftKind::Of(gift.giftType).text(gift.amount).empty()) continue;
    GameObject& shown = Clone(GetTemplate("Gift"), {.parent = &content.contents->transform});
    shown.Get<GameObjectEntity>()->Find<GiftUIComp>()->gift = gift;
  }
}

void FillShop(Entity popup) {
  const ShopPopupComp shop = popup.GetComponent<ShopPopupComp>();
  // The component on the popup's template, not the settings, decides whether the two stores are
  // switched.
  const bool isToggled = popup.HasComponent<ToggleShopPopupComp>();
  const WebStoreSettings& webStore = GlobalSettings<WebStoreSettings>::Instance();
  // Side by side only where the web store is enabled and there is no switch; if neither holds, the
  // popup shows app store products alone.
  const bool showsBoth = webStore.enabled && !isToggled;
  const Section sections[] = {
      {ShopItemType::Bundle, shop.bundleParent, bundleLook, "WebStoreOffer", true},
      {ShopItemType::Coin, shop.coinPackParent, [](const ShopSettingsEntry&) { return std::string("ShopCoinPack"); },
       "WebStoreCoinOffer", false},
      {ShopItemType::SeasonPass, shop.seasonPassParent,
       [](const ShopSettingsEntry&) { return std::string("ShopSeasonPass"); }, "WebStoreOffer", true},
  };
  // Indexed by isOfWebStore: false is 0, true is 1.
  std::vector<Entity> items[2];  // of the app store, of the web store
  for (const Section& section : sections) {
    bool isEmpty = true;
    for (const ShopSettingsEntry& product : settings().GetSettingsList(section.type)) {
      const bool isOfWebStore = ProductIdC::IsWebStoreProduct(product.productId);
      // Without a switch, web products are left out here, as they come in as twins below.
      if (!ShopSystem::IsSold(product) || (isOfWebStore && !isToggled)) continue;
      isEmpty = false;
      const Entity item = addItem(product, section.look(product), popup, section.parent->transform);
      items[isOfWebStore].push_back(item);
      const ShopSettingsEntry* const twin =
          showsBoth ? settings().GetWebSettingsFromDefaultProductId(product.productId) : nullptr;
      // The twin follows its product in the section or, for coins, becomes a child of the item
      // itself.
      if (twin)
        addItem(*twin, section.twinLook, popup, section.isTwinBelow ? section.parent->transform : GetTransform(item));
    }
    // A section with no item is hidden, apart from that of the coins, which is left as the
    // template has it.
    if (section.type != ShopItemType::Coin) section.parent->SetActive(!isEmpty);
  }
  // These two are found by id and not through a section, and a product without settings is passed
  // over.
  if (!PurchaseData::Get().adsRemoved)
    for (const auto& [id, look] : {std::pair(ProductIdC::tovrifen_remove_ads_consumable, "ShopNoAds"),
                                   std::pair(ProductIdC::tovrifen_remove_ads_bundle_consumable, "ShopNoAdsBundle")})
      if (const ShopSettingsEntry* product = settings().GetSettings(id); product && ShopSystem::IsSold(*product))
        addItem(*product, look, popup, shop.noAdsPackParent->transform);

  if (isToggled) {
    // Taken after the last item has been added, as the lists are complete only then.
    ToggleShopPopupComp& toggle = popup.GetComponent<ToggleShopPopupComp>();
    toggle.defaultShopItems = std::move(items[0]);
    toggle.webShopItems = std::move(items[1]);
    toggle.toggleAnimator->Play("Base Layer.ShopWebThemeToOff", 0, 1);
    // The popup opens on the app store, so the web items start hidden.
    for (const Entity item : toggle.webShopItems) GetGameObject(item).SetActive(false);
    // The flag is exchanged last: a shop opened outside the main menu does not use the lesson up.
    // It is set and saved before the lesson starts, so a restart in the middle does not bring it
    // back.
    if (CustomSceneManager::GetCurrentSceneType() == SceneType::MainMenu &&
        !std::exchange(ShopData::Get().webStoreToggleTutorialShown, true)) {
      ShopData::Save();
      StartCoroutine(popup.world(), WebStoreToggleTutorial(popup)).AddComponent<ExecuteInPauseComp>();
    }
  }
  // Comes last, when the items are in place and those of the web store are hidden.
  RebuildLayoutNow(*shop.scrollRect->content);
}

void ToggleShop(ToggleShopPopupComp& shop, const ShopPopupComp& popup) {
  shop.isDefaultShop = !shop.isDefaultShop;
  shop.toggleAnimator->Play(shop.isDefaultShop ? "Base Layer.ShopWebThemeToOff" : "Base Layer.ShopWebThemeToOn", 0, 0);
  // An item is shown when its store is the one now chosen: with isDefaultShop false, the web items
  // become active and the others do not.
  for (const bool isOfWebStore : {false, true})
    for (const Entity item : isOfWebStore ? shop.webShopItems : shop.defaultShopItems)
      if (item.IsAlive()) GetGameObject(item).SetActive(isOfWebStore != shop.isDefaultShop);
  RebuildLayoutNow(*popup.scrollRect->content);
}

// An unknown titleId leaves the position as it is.
void ShopPopupComp::SetScrollPos(std::string_view titleId) const {
  const auto found = std::ranges::find(shopPopupTitleDatas, titleId, &ShopPopupTitleData::titleId);
  if (found == shopPopupTitleDatas.end()) return;
  // The sizes read below are right only after the layout has been rebuilt, as items may just have
  // been added.
  RebuildLayoutNow(*scrollRect->content);
  const float hidden = scrollRect->content->Size().y - scrollRect->Viewport().Size().y;
  if (hidden <= 0) return;  // all of it is to be seen
  const RectTransform& title = *found->titleRectTransform;
  // Distance from the top of the content to the upper edge of the title, taking its position as
  // that of its middle. A title 100 high at -550 gives -50 + 550 = 500.
  const float fromTop = -0.5f * title.Size().y - title.AnchoredPosition().y;
  // 1 is the top and 0 the bottom. With 2000 hidden, a title 500 from the top gives 1 - 500 / 2000
  // = 0.75; one further down than 2000 is held at 0.
  scrollRect->SetNormalizedPosition(kVertical, std::clamp(1 - fromTop / hidden, 0.0f, 1.0f));
}

// Only the switch can be pressed: once, or there and back.
Routine WebStoreToggleTutorial(Entity popup) {
  // A copy, since the routine goes on over many frames and the popup may vanish meanwhile.
  const ToggleShopPopupComp shop = popup.GetComponent<ToggleShopPopupComp>();
  const bool isThereAndBack =
      GlobalSettings<WebStoreSettings>::Instance().toggleShopTutorialVersion == ToggleShopTutorialVersion::OnOff;
  GameObject &button = shop.buttonMono->Owner(), &toWeb = *shop.tutorialTextToWeb, &back = *shop.tutorialTextToNormal;
  // A popup that is gone ends the wait too, or the routine would wait forever. That test comes
  // first, before the button is touched.
  const auto isPressed = [=] { return !popup.IsAlive() || shop.buttonMono->clicked; };
  // Lives as long as the routine, so it ends at whichever co_return is reached.
  Lesson lesson(popup.world());
  lesson.Lift(button);
  toWeb.SetActive(true);
  co_await Until(isPressed);
  // The texts are touched only while the popup is alive.
  if (!popup.IsAlive()) co_return;
  toWeb.SetActive(false);
  if (!isThereAndBack) co_return;

  back.SetActive(true);
  // Lets the frame of the first press pass; otherwise that same press could end the second wait at
  // once.
  co_await Frame();
  co_await Until(isPressed);
  if (popup.IsAlive()) back.SetActive(false);
}

}  // namespace Game
