/*
 * Checks the two lists of purchases through their public functions. One test follows the origins
 * of purchases: oldest first, and forgotten beyond 20. The other compares the stored JSON
 * literally, so a renamed field or a changed order of fields shows up here.
 */
#include "Game-Meta/Shop/Purchases.h"

#include <gtest/gtest.h>

#include "Game-Meta/Shop/PurchaseData.h"

using namespace Game;

namespace {

TEST(Purchases, KnowWhereTheyBegan) {
  for (const char* source : {"shop", "offer"}) IAPSourceUtils::AddIAPSource("coins", source);
  EXPECT_EQ(IAPSourceUtils::GetIAPSourceAndRemove("bundle"), std::nullopt);
  EXPECT_EQ(IAPSourceUtils::GetIAPSourceAndRemove("coins"), "shop") << "the older one first";
  // The "coins" entry from "offer" is still there; with 20 more the list would have 21, so it is
  // pushed out.
  for (int i = 0; i < 20; ++i) IAPSourceUtils::AddIAPSource("bundle", "shop");
  EXPECT_EQ(IAPSourceUtils::GetIAPSourceAndRemove("coins"), std::nullopt) << "20 are remembered";
  EXPECT_EQ(IAPSourceUtils::GetIAPSourceAndRemove("bundle"), "shop");
}

TEST(Purchases, WaitInTheDocument) {
  EXPECT_FALSE(UnclaimedIAPList::HasUnclaimedIAPPurchase());
  UnclaimedIAPList::AddUnclaimedIAP({"coins", "shop"});
  // Without a source, the default "unknown" has to appear in the text.
  UnclaimedIAPList::AddUnclaimedIAP({"bundle"});
  EXPECT_EQ(PurchaseData::Get().unclaimedIAPJson,
            R"({"list":[{"productId":"coins","source":"shop"},{"productId":"bundle","source":"unknown"}]})");
  EXPECT_EQ(UnclaimedIAPList::GetUnclaimedIAPList().size(), 2u);
  UnclaimedIAPList::Clear();
  EXPECT_FALSE(UnclaimedIAPList::HasUnclaimedIAPPurchase());
}

}  // namespace
