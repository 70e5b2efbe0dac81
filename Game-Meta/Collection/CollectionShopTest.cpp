/*
 * Drives the album's shop through a simulated menu and checks what a purchase does to golden
 * pieces, coins and the offers' buttons. Both tests begin the test season, set goldenPieceCount by
 * hand, open the shop popup and let some frames pass before they touch it. Settings and player
 * data are singletons, so results are compared with values set or read in the same test.
 */
#include "Game-Meta/Collection/CollectionShop.h"

#include <gtest/gtest.h>

#include "Game-Meta/Collection/TestSeason.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "engine/Templates.h"
#include "tests/MenuRun.h"

namespace Game {
namespace {

// With 40 golden pieces the offer for 30 is open and the one for 50 is barred. The barred one
// takes nothing. The other leaves 10 and adds 7 coins, and is then barred too, as 10 no longer
// pays for 30.
TEST(CollectionShop, SellsWhatCanBePaid) {
  BeginTestSeason();
  GlobalSettings<CollectionShopSettings>::Instance().shopEntries = {{30, GiftGroup::SingleGift(GiftType::Coin, 7)},
                                                                    {50, GiftGroup::SingleGift(GiftType::Coin, 9)}};
  MenuRun menu;
  CollectionData& data = CollectionData::Get();
  data.goldenPieceCount = 40;
  const int coins = GoldCoin::Instance().RealValue();
  ShopPopupCollectionSystem::InstantiateShopPopup(menu.GetWorld(), GetTemplate("CollectionShopPopup"));
  menu.Frames(2);
  std::vector<ShopOfferCompCollection> offers;
  menu.GetWorld().Q().For([&](const ShopOfferCompCollection& offer) { offers.push_back(offer); });
  EXPECT_FALSE(offers[0].inactiveState->ActiveSelf());
  EXPECT_TRUE(offers[1].inactiveState->ActiveSelf());

  menu.Click(offers[1].buttonMono);
  EXPECT_EQ(data.goldenPieceCount, 40);
  menu.Click(offers[0].buttonMono);
  menu.Frames(1);
  EXPECT_EQ(data.goldenPieceCount, 10);
  EXPECT_EQ(GoldCoin::Instance().RealValue(), coins + 7);
  EXPECT_TRUE(offers[0].inactiveState->ActiveSelf());
  EXPECT_TRUE(menu.Has<GiftBoxOpenPopupComp>());
}

// It lies where the box was tapped away.
TEST(CollectionShop, AHastyTapBuysNoSecondBox) {
  BeginTestSeason();
  MenuRun menu;
  CollectionData& data = CollectionData::Get();
  data.goldenPieceCount = 1000;
  ShopPopupCollectionSystem::InstantiateShopPopup(menu.GetWorld(), GetTemplate("CollectionShopPopup"));
  menu.Frames(60);
  const GameObject& buy = menu.The<ShopOfferCompCollection>().buttonMono->Owner();
  menu.Tap(buy);
  const int left = data.goldenPieceCount;
  for (int taps = 0; taps < 2; ++taps) {  // opens the box, and takes what is inside
    menu.Frames(120);
    menu.Tap(buy);
  }
  for (int taps = 0; taps < 2; ++taps) {
    menu.Frames(12);
    menu.Tap(buy);
  }
  EXPECT_EQ(data.goldenPieceCount, left);
  // After a longer pause the same tap buys again. This shows that the button still works and the
  // pieces have not run out, so the two quick taps were really ignored.
  menu.Frames(60);
  menu.Tap(buy);
  EXPECT_LT(data.goldenPieceCount, left);
}

}  // namespace
}  // namespace Game
