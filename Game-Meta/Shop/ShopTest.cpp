/*
 * Plays purchases through a started menu: products are clicked, the simulated store page is
 * answered, and then popups, gold and the list of unclaimed purchases are checked. The first two
 * tests look at the settings alone, without a menu. Open has to come before Buy, because products
 * are found by their active objects, and Answer has to follow Buy, because it needs the page that
 * Buy brings up. Settings and saved data are shared, so a test changes them in place ahead of the
 * step that reads them.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "Game-Meta/Shop/ProductIds.h"
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/Purchases.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "Game-Meta/Shop/WebStoreSettings.h"
#include "app/IAPService.h"
#include "app/PellarinIAPService.h"
#include "app/PlayerData.h"
#include "core/ui/Popups.h"
#include "engine/System.h"
#include "services/Settings.h"
#include "services/sdk/OutsidePage.h"
#include "tests/LogCapture.h"
#include "tests/MenuRun.h"

using namespace Game;
using namespace Vesko;

namespace {

ShopSettings& Settings() {
  return GlobalSettings<ShopSettings>::Instance();
}

// Puts each product into the settings under one made-up id and writes its gifts as one line, so
// that kinds, amounts and order are compared together. Hours come out as minutes:
// unlimitedHeartHour 2 gives 120, unlimitedTailCutterHour 4 gives 240. One toolCount covers three
// tools, so 3 grants three each of FreezeTime, Hammer and Picker. Counts left at zero add nothing.
TEST(ShopSettings, SayWhatEachTypeOfProductGrants) {
  struct Case {
    ShopSettingsEntry product;
    const char* goods;
  };
  const Case cases[] = {
      {{.type = ShopItemType::Coin, .coinCount = 500}, "Coin 500, "},
      {{.type = ShopItemType::Bundle}, ""},
      {{.type = ShopItemType::Bundle,
        .coinCount = 9,
        .toolCount = 3,
        .unlimitedHeartHour = 2,
        .unlimitedTimeBoosterHour = 1,
        .unlimitedTailCutterHour = 4,
        .collectionCommonPiecePackCount = 5,
        .collectionRarePiecePackCount = 6,
        .collectionEpicPiecePackCount = 7},
       "Coin 9, FreezeTime 3, Hammer 3, Picker 3, UnlimitedHeart 120, UnlimitedSnakeTailCutterBooster 240, "
       "UnlimitedTimeBooster 60, CommonPiecePackCollection 5, RarePiecePackCollection 6, EpicPiecePackCollection 7, "},
      {{.type = ShopItemType::FailBundle, .coinCount = 300, .toolCount = 1},
       "Coin 300, FreezeTime 1, Hammer 1, Picker 1, "},
      {{.type = ShopItemType::NoAdsPack, .coinCount = 500}, "Coin 500, RemoveAds 1, "},
      {{.type = ShopItemType::SeasonPass}, "SeasonPassActivation 1, "},
      {{.type = ShopItemType::SeasonPassLastChange, .coinCount = 500}, "Coin 500, Hammer 2, "},
      {{.type = ShopItemType::GrandDeal}, "GrandDeal 1, "},
  };
  // SeasonPassLastChange grants these besides its own coins, so the two hammers in its case come
  // from here.
  SeasonPassData::Get().lastSeasonsPremiumGifts = {GiftGroup::SingleGift(GiftType::Hammer, 2)};
  for (const auto& [product, goods] : cases) {
    Settings().productIdToSettings["tried"] = product;
    std::string written;
    const auto groups = Settings().GetGiftGroupList("tried");
    for (const GiftGroup& group : *groups) {
      EXPECT_EQ(group.giftGroupType, GiftGroupType::Single);
      for (const Gift& gift : group.gifts) written += fmt::format("{} {}, ", NameOf(gift.giftType), gift.amount);
    }
    EXPECT_EQ(written, goods) << NameOf(product.type);
  }
  // An id without settings gives no list at all and a line in the log. The bare Bundle above
  // differs: it has a list, with nothing in it.
  LogCapture log;
  EXPECT_FALSE(Settings().GetGiftGroupList("unheard_of"));
  EXPECT_TRUE(log.Has("ShopSettings: No settings found for productId unheard_of"));
}

TEST(ShopSettings, FindTheTwinInTheOtherStore) {
  const auto idOf = [](const ShopSettingsEntry* product) { return product ? product->productId : "none"; };
  EXPECT_EQ(idOf(Settings().GetWebSettingsFromDefaultProductId("tovrifen_bundle_2")), "tovrifen_bundle_2_web");
  EXPECT_EQ(idOf(Settings().GetDefaultSettingsFromWebProductId("tovrifen_bundle_2_web")), "tovrifen_bundle_2");
  EXPECT_EQ(idOf(Settings().GetDefaultSettingsFromWebProductId("tovrifen_bundle_2")), "none");
  EXPECT_FALSE(ProductIdC::IsWebStoreProduct("tovrifen_bundle_2_WEB"));
}

struct Shop : testing::Test {
  Shop() {
    System::PretendOnline(true);
    Frames(10);  // the stores answer
  }
  static void Frames(int count) { MenuRun::Frames(count); }
  static void Open() {
    MenuRun::Tap(*FindObject("CoinShopCounter"));
    Frames(40);
  }
  // Finds a product that is on show now. One that exists but is hidden gives nullptr, just like
  // one that was not created, so the tests use it to check for absence too.
  static GameObject* Item(std::string_view productId) {
    GameObject* found = nullptr;
    MenuRun::GetWorld().Q().For([&](Entity item, const ProductIdComp& product) {
      if (product.productId == productId && GetGameObject(item).ActiveInHierarchy()) found = &GetGameObject(item);
    });
    return found;
  }
  static void Buy(std::string_view productId) {
    MenuRun::Click(*Item(productId)->FindChild("Buy")->Get<Button>());
    Frames(2);
  }
  // The name must be that of a button on the open page: Buy or Cancel in the app store, Pay,
  // PayLater or Decline in the web store. On return the page is closed and TopPopup can be checked
  // directly.
  static void Answer(std::string_view button) {  // on the store's page
    Frames(30);                                  // who taps at once has not seen it
    for (const Button* one : FindBehaviour<SDK::OutsidePage>()->Owner().AllInChildren<Button>())
      if (one->Owner().name == button) MenuRun::Tap(one->Owner());
    while (SDK::OutsidePage::IsAnyOpen()) Frames(1);  // it closes after a moment of any length
    Frames(60);                                       // then a popup comes in, with its button last
  }
  static std::string TopPopup() {
    const Entity popup = UI::PopupStack::Topmost(MenuRun::GetWorld());
    return popup.IsAlive() ? GetGameObject(popup).name : "none";
  }
  static int Gold() { return CurrencyData::Get().goldCoin; }

  MenuRun menu;
  // Initialised after menu, in the order of declaration, and ahead of the constructor's body, so
  // it is the gold from before a test buys something.
  const int before = Gold();
};

TEST_F(Shop, SellsCoinsByTouch) {
  Open();
  GameObject& pack = *Item("tovrifen_coin_pack_1");
  EXPECT_EQ(pack.FindChild("Buy/Label")->Get<Text>()->text, "USD 1.99");
  MenuRun::Tap(*pack.FindChild("Buy"));
  Frames(2);
  EXPECT_EQ(TopPopup(), "IAPLoadingPopup");
  Answer("Buy");
  EXPECT_EQ(TopPopup(), "IAPSuccessPopup");
  EXPECT_EQ(Gold(), before + Settings().GetSettings("tovrifen_coin_pack_1")->coinCount);
  EXPECT_TRUE(GoldCoin::Instance().PauseCurrencySpawners()) << "the player reads";
  MenuRun::Tap(*FindObject("Confirm"));
  Frames(60);
  EXPECT_EQ(TopPopup(), "ShopPopup");
  EXPECT_FALSE(GoldCoin::Instance().PauseCurrencySpawners());

  Buy("tovrifen_coin_pack_2");
  Answer("Cancel");
  EXPECT_EQ(TopPopup(), "IAPFailPopup");
  // The one entry is the first pack: a cancelled purchase leaves none.
  EXPECT_EQ(PurchaseData::Get().history.size(), 1u);
}

TEST_F(Shop, ShowsNoAdsOnlyUntilTheyAreGone) {
  Open();
  EXPECT_TRUE(Item("tovrifen_remove_ads_consumable"));
  Buy("tovrifen_remove_ads_bundle_consumable");
  Answer("Buy");
  EXPECT_TRUE(PurchaseData::Get().adsRemoved);
  EXPECT_EQ(TopPopup(), "IAPSuccessPopup");
  EXPECT_FALSE(Item("tovrifen_remove_ads_consumable"));
  // Shows that the shop is still filled and active, so the product missing above is not due to a
  // closed shop.
  EXPECT_TRUE(Item("tovrifen_coin_pack_1"));
}

TEST_F(Shop, SaysThatBoostersWaitForWhoHasNoneYet) {
  Open();
  Buy("tovrifen_bundle_1");
  Answer("Buy");
  EXPECT_EQ(TopPopup(), "BoostersWaitPopup");
}

TEST_F(Shop, SaysWhyThereAreNoPrices) {
  const auto price = [](const char* product) { return ShopSystem::GetPrice(product); };
  EXPECT_EQ(price("tovrifen_coin_pack_1_web"), "USD 1.99");
  EXPECT_EQ(price("unheard_of"), "Product not found");
  Open();
  // Goes offline after the shop has opened, so that there is a product to click. GetPrice then
  // gives the reason in place of a price.
  System::PretendOnline(false);
  EXPECT_EQ(price("tovrifen_coin_pack_1"), "No internet connection");
  Buy("tovrifen_coin_pack_1");
  EXPECT_EQ(TopPopup(), "NoInternetConnectionPopup");
  EXPECT_FALSE(SDK::IAPService::Instance()->ProcessingPurchase());
}

// Paid, but its settings are to come: a newer game, or remote settings that have not arrived.
TEST_F(Shop, KeepsWhatItDoesNotKnow) {
  Open();
  // A copy, because the erase below changes the shared settings. It brings them back later and
  // still knows the coins of the pack.
  const ShopSettings known = Settings();
  Buy("tovrifen_coin_pack_1");
  // Comes between the click and the answer: the purchase starts normally, and the settings are
  // missing when it is to be granted.
  Settings().productIdToSettings.erase("tovrifen_coin_pack_1");
  {
    LogCapture log;
    Answer("Buy");
    EXPECT_TRUE(log.Has("No settings found for productId tovrifen_coin_pack_1"));
  }
  EXPECT_EQ(TopPopup(), "IAPLaterPopup");
  EXPECT_FALSE(ShopSystem::CanGiveUnclaimedIAP());
  Settings() = known;
  EXPECT_TRUE(ShopSystem::CanGiveUnclaimedIAP());
  ShopSystem::GiveUnclaimedIAP(menu.GetWorld());
  EXPECT_EQ(Gold(), before + known.GetSettings("tovrifen_coin_pack_1")->coinCount);
  EXPECT_FALSE(UnclaimedIAPList::HasUnclaimedIAPPurchase());
}

TEST_F(Shop, GivesWhatWasPaidWhileNobodyWaited) {
  // The entry in the middle has no product. It grants nothing, must not hold up the one behind it,
  // and leaves the list with the others.
  for (const char* id : {"tovrifen_coin_pack_1", "", "tovrifen_coin_pack_1"})
    UnclaimedIAPList::AddUnclaimedIAP({id, "shop"});
  LogCapture log;
  ShopSystem::GiveUnclaimedIAP(menu.GetWorld());
  const int pack = Settings().GetSettings("tovrifen_coin_pack_1")->coinCount;
  EXPECT_EQ(Gold(), before + 2 * pack);
  // Equal purchases are granted one by one: two claims of one pack each, not one claim of both.
  EXPECT_EQ(log.Count(fmt::format("Claimed {} Gold Coins from shop_pending_iap_coin", pack)), 2);
  EXPECT_EQ(TopPopup(), "UnclaimedIAPPopup");
  EXPECT_FALSE(UnclaimedIAPList::HasUnclaimedIAPPurchase());
}

// The battery was empty between paying and getting it.
TEST_F(Shop, SellsNothingTwiceThatOneHasOnlyOnce) {
  const char* const noAds = "tovrifen_remove_ads_consumable";
  // The bundle removes the ads too, so with it paid and waiting the single product says Claim, and
  // buying that hands out what waits without going to the store. A coin pack can be bought again,
  // so it keeps its price.
  UnclaimedIAPList::AddUnclaimedIAP({"tovrifen_remove_ads_bundle_consumable", "shop"});
  Open();
  EXPECT_EQ(Item(noAds)->FindChild("Buy/Label")->Get<Text>()->text, "Claim");
  EXPECT_NE(Item("tovrifen_coin_pack_1")->FindChild("Buy/Label")->Get<Text>()->text, "Claim");
  Buy(noAds);
  EXPECT_FALSE(SDK::IAPService::Instance()->ProcessingPurchase());
  EXPECT_TRUE(PurchaseData::Get().adsRemoved);
  EXPECT_FALSE(UnclaimedIAPList::HasUnclaimedIAPPurchase());
}

TEST_F(Shop, LetsNobodyClaimMoreThanWasPaid) {
  // The reverse of the test above: now the lesser product waits. The bundle must leave the shop,
  // since a claim through it would hand out more than was paid.
  UnclaimedIAPList::AddUnclaimedIAP({"tovrifen_remove_ads_consumable", "shop"});
  Open();
  EXPECT_EQ(Item("tovrifen_remove_ads_consumable")->FindChild("Buy/Label")->Get<Text>()->text, "Claim");
  EXPECT_FALSE(Item("tovrifen_remove_ads_bundle_consumable")) << "with its coins and tools";
}

// The store was slow to report the first, or an order was paid late.
TEST_F(Shop, KeepsASecondSeasonPassForTheNextSeason) {
  SeasonPassData& season = SeasonPassData::Get();
  season.StartNewSeason();
  // Two passes for one season: the first activates it, and the second stays in the list until a
  // season without a pass begins.
  for (int i = 0; i < 2; ++i) UnclaimedIAPList::AddUnclaimedIAP({"tovrifen_tovri_pass", "shop"});
  ShopSystem::GiveUnclaimedIAP(menu.GetWorld());
  EXPECT_TRUE(season.IsSeasonPassActivated());
  EXPECT_EQ(UnclaimedIAPList::GetUnclaimedIAPList().size(), 1u);
  EXPECT_FALSE(ShopSystem::CanGiveUnclaimedIAP());
  season.tutorialShown = true;
  season.StartNewSeason();
  EXPECT_FALSE(season.IsSeasonPassActivated());
  EXPECT_TRUE(ShopSystem::CanGiveUnclaimedIAP());
}

// Switches the web store on after the menu has started but before a test opens the shop, which is
// when the products are filled in. For the same reason shopVersion can still be changed ahead of
// Open.
struct WebShop : Shop {
  WebShop() { GlobalSettings<WebStoreSettings>::Instance().enabled = true; }
  static SDK::PellarinPaymentSimulation& Payments() {
    return static_cast<SDK::PellarinPaymentSimulation&>(SDK::PellarinPayments::Local());
  }
};

TEST_F(WebShop, ShowsBothStoresSideBySide) {
  Open();
  const GameObject* const web = Item("tovrifen_coin_pack_1_web");
  ASSERT_TRUE(web && Item("tovrifen_coin_pack_1"));
  EXPECT_EQ(web->FindChild("extraCoinText")->Get<Text>()->text, "+100");
  EXPECT_EQ(Item("tovrifen_bundle_1_web")->FindChild("moreBadge/Label")->Get<Text>()->text, "20% More");
}

TEST_F(WebShop, IsBehindASwitch) {
  GlobalSettings<WebStoreSettings>::Instance().shopVersion = ShopVersion::Toggle;
  Open();
  EXPECT_TRUE(Item("tovrifen_coin_pack_1") && !Item("tovrifen_coin_pack_1_web"));
  EXPECT_TRUE(FindObject("tutorialTextToWeb")) << "the first time";
  MenuRun::Tap(*FindObject("Where"));
  Frames(2);
  EXPECT_TRUE(!Item("tovrifen_coin_pack_1") && Item("tovrifen_coin_pack_1_web"));
  EXPECT_TRUE(Item("tovrifen_remove_ads_consumable"));
  EXPECT_FALSE(FindObject("tutorialTextToWeb") || FindObject("TutorialCanvas"));
}

TEST_F(WebShop, EndsAsThePageSays) {
  Open();
  Buy("tovrifen_coin_pack_1_web");
  Answer("Pay");
  EXPECT_EQ(TopPopup(), "IAPSuccessPopup");
  EXPECT_EQ(Gold(), before + Settings().GetSettings("tovrifen_coin_pack_1_web")->coinCount);
  // What was granted must leave the pending list, or a later check would find the payment and
  // grant it again.
  EXPECT_TRUE(Payments().GetPendingIAPList().empty());

  Buy("tovrifen_coin_pack_1_web");
  Answer("Decline");
  EXPECT_EQ(TopPopup(), "IAPFailPopup");
}

TEST_F(WebShop, APaymentMayComeLater) {
  Open();
  Buy("tovrifen_coin_pack_1_web");
  Answer("PayLater");
  EXPECT_EQ(TopPopup(), "IAPLoadingPopup");
  // Answer has already run 60 frames since the page closed, and the game still waits for the
  // payment. These frames outlast waitDurationAfterCloseWebView, 3 seconds by default, after which
  // the order counts as open, not as failed.
  Frames(180);
  EXPECT_EQ(TopPopup(), "IAPOpenOrderPopup");
  EXPECT_FALSE(SDK::PellarinIAPService::Instance()->ProcessingPurchase());

  const auto waiting = Payments().GetPendingIAPList();
  ASSERT_EQ(waiting.size(), 1u);
  Payments().Decide(waiting[0].transactionId, true);
  Frames(1);
  App::Reset();
  MenuRun later;
  Frames(10);
  EXPECT_EQ(UnclaimedIAPList::GetUnclaimedIAPList().size(), 1u);
  EXPECT_EQ(Gold(), before);
}

// An older order comes to nothing, and the same check tells that he has paid for another one.
TEST_F(WebShop, ARefusedOrderLeavesTheNextOneAlone) {
  Open();
  Buy("tovrifen_coin_pack_1_web");
  Answer("PayLater");
  Frames(180);
  menu.GetWorld().Q().Include<IAPResultPopupComp>().DestroyAll();
  Buy("tovrifen_coin_pack_1_web");
  // The page of the second order is open now, and the first in the list is the older order. Its
  // refusal must not be taken for the answer to the second, which still brings the coins of one
  // pack.
  Payments().Decide(Payments().GetPendingIAPList().at(0).transactionId, false);
  Answer("Pay");
  EXPECT_EQ(TopPopup(), "IAPSuccessPopup");
  EXPECT_EQ(Gold(), before + Settings().GetSettings("tovrifen_coin_pack_1_web")->coinCount);
}

// The buyer leaves the scene while the page is open: what he pays then waits for him, and he can buy again.
TEST_F(WebShop, OutlivesItsScene) {
  Open();
  Buy("tovrifen_coin_pack_1_web");
  // The scene that began the purchase is gone while the page stays open. The payment must then
  // land in the unclaimed list with the gold untouched, and the service must be free for the next
  // purchase.
  if (!App::Enter("MainMenu")) FAIL();
  Frames(10);
  Answer("Pay");
  Frames(200);
  EXPECT_EQ(Gold(), before);
  EXPECT_EQ(UnclaimedIAPList::GetUnclaimedIAPList().size(), 1u);
  EXPECT_FALSE(SDK::PellarinIAPService::Instance()->ProcessingPurchase());
}

}  // namespace
