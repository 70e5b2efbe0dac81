/*
 * Checks how claimed gifts become the player's property and how the popups present them. The Gift
 * tests claim or merge groups directly and compare the player's data, the log or the merged list.
 * The popup tests run a menu, move it on by frames and feed it taps and clicks. Claim and
 * ProcessClaimedGifts are two separate steps, and several tests look at the state between them.
 * The player's data is reached through global getters, so amounts are compared with what was there
 * before, not with fixed totals.
 */
#include "Game-Meta/Gifts/Gift.h"

#include <gtest/gtest.h>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "app/PlayerData.h"
#include "tests/LogCapture.h"
#include "tests/MenuRun.h"

using namespace Game;
using namespace Vesko;

namespace {

std::string Written(const GiftGroup& group) {
  std::string all;
  for (const Gift& gift : group.gifts) all += fmt::format("{} {}, ", NameOf(gift.giftType), gift.amount);
  return all;
}

// What the player owns more than before.
TEST(Gift, GrantWhatTheirKindSays) {
  // One gift, a reader for the number it should change, and the growth expected of that number.
  // Counters, minutes on a timer, a flag and a count of avatar ids all become a double, so one
  // loop can check them alike.
  struct Case {
    Gift gift;
    std::function<double(const PlayerData&)> owned;
    double more;
  };
  ProgressData::Get().lastUnlockedLevel = 20;  // both boosters are known
  const auto minutesLeft = [](const DateTimeTimer& timer) { return timer.GetTimeLeftOfFirst().TotalMinutes(); };
  const Case cases[] = {
      {{GiftType::Coin, 100}, [](const PlayerData& player) { return player.currencyData.goldCoin; }, 100},
      {{GiftType::Hammer, 2}, [](const PlayerData& player) { return player.toolData.hammerToolCount; }, 2},
      {{GiftType::FreezeTime, 2}, [](const PlayerData& player) { return player.toolData.freezeTimeToolCount; }, 2},
      {{GiftType::Picker, 2}, [](const PlayerData& player) { return player.toolData.pickerToolCount; }, 2},
      {{GiftType::TimeBooster, 3}, [](const PlayerData& player) { return player.boosterData.timeBoosterCount; }, 3},
      {{GiftType::SnakeTailCutterBooster, 3},
       [](const PlayerData& player) { return player.boosterData.tailCutterBoosterCount; },
       3},
      {{GiftType::UnlimitedHeart, 90},
       [&](const PlayerData& player) { return minutesLeft(player.heartData.unlimitedTimer); },
       90},
      {{GiftType::UnlimitedTimeBooster, 30},
       [&](const PlayerData& player) { return minutesLeft(player.boosterData.unlimitedTimerTimeBooster); },
       30},
      {{GiftType::UnlimitedSnakeTailCutterBooster, 30},
       [&](const PlayerData& player) { return minutesLeft(player.boosterData.unlimitedTimerTailCutterBooster); },
       30},
      {{GiftType::RemoveAds, 0}, [](const PlayerData& player) { return player.purchaseData.adsRemoved; }, 1},
      {{GiftType::NewProfileAvatar, 777},
       [](const PlayerData& player) { return std::ranges::count(player.profileData.unlockedAvatarIds, 777); },
       1},
      {{GiftType::RarePiecePackCollection, 2},  // becomes coins while there is no collection
       [](const PlayerData& player) { return player.currencyData.goldCoin; },
       100},
  };
  // Gifts of unlimited use are measured by the minutes left on their timers, so the clock is set
  // before the first of them is claimed.
  TestTimeProvider::SetDateTime(DateTime::FromDate(2026, 3, 1, 12));
  World world;
  for (const auto& [gift, owned, more] : cases) {
    // Read anew for each case, as the cases share one player: the coin gift and the pack that
    // becomes coins both raise goldCoin by 100.
    const double before = owned(PlayerData::Get());
    GiftGroup{GiftGroupType::Single, {gift}}.Claim(world, "test");
    EXPECT_EQ(owned(PlayerData::Get()), before) << "only when claims are processed";
    ProcessClaimedGifts(world);
    // The second run must find nothing left to grant. If a claim stayed in the queue, 100 coins
    // would show up here as 200.
    ProcessClaimedGifts(world);
    EXPECT_NEAR(owned(PlayerData::Get()) - before, more, 1e-6) << NameOf(gift.giftType);
  }
}

// The grants follow the kind of gift and not the order of the claims. Remove Ads is claimed first
// and reported last, while the coins of the later quest claim come before the hammer of the
// earlier shop claim. Counted gifts name their source as the claim's reason plus a suffix for the
// kind, as in shop_coin.
TEST(Gift, AreGrantedInTheWrittenOrderAndReported) {
  LogCapture log;
  World world;
  GiftGroup{GiftGroupType::RedGiftBox, {{GiftType::RemoveAds, 0}, {GiftType::Hammer, 1}, {GiftType::Coin, 5}}}.Claim(
      world, "shop");
  GiftGroup::SingleGift(GiftType::Coin, 7).Claim(world, "quest");
  ProcessClaimedGifts(world);
  std::vector<std::string> claimed;
  // "Claimed " is 8 characters long, so what is kept starts at the amount or name. Other log lines
  // are passed over.
  for (const std::string& line : log.lines)
    if (const auto at = line.find("Claimed "); at != line.npos) claimed.push_back(line.substr(at + 8));
  EXPECT_EQ(claimed, (std::vector<std::string>{"5 Gold Coins from shop_coin", "7 Gold Coins from quest_coin",
                                               "1 Hammer Tools from shop_hammer", "Remove Ads from Gift"}));
}

// A group is refused as a whole: the 5 coins stand before the bad gift, yet they must not be
// granted by the processing that follows the exception.
TEST(Gift, OfNoKindStopTheWholeGroup) {
  World world;
  const GiftGroup group{GiftGroupType::Single, {{GiftType::Coin, 5}, {GiftType::None, 1}}};
  EXPECT_THROW(group.Claim(world, "test"), std::invalid_argument);
  const int gold = CurrencyData::Get().goldCoin;
  ProcessClaimedGifts(world);
  EXPECT_EQ(CurrencyData::Get().goldCoin, gold);

  LogCapture log;
  // A number without an enumerator, as data written by a newer game could hold. Valid() turns it
  // into coins of the same amount and logs the kind as "?", since it has no name to print.
  constexpr auto kFromANewerGame = static_cast<GiftType>(99);
  EXPECT_EQ((Gift{kFromANewerGame, 3}.Valid()), (Gift{GiftType::Coin, 3}));
  EXPECT_TRUE(log.Has("? is not a valid gift type. And no valid fallback found."));
}

// Coins add up over all groups and keep the place where they first appeared: 100 + 50 + 30 for the
// common pack make 180. The amount of an avatar is its id, so 3 and 4 stay apart and the second 3
// is dropped instead of being summed to 6.
TEST(Gift, MergeByKindButNotAvatars) {
  const Gift face{GiftType::NewProfileAvatar, 3}, otherFace{GiftType::NewProfileAvatar, 4};
  std::string merged;
  // The groups are written one after the other, so the check covers the order and amounts of the
  // gifts but not how they are split into groups.
  for (const GiftGroup& group :
       GiftGroup::MergeGifts({{GiftGroupType::RedGiftBox, {{GiftType::Coin, 100}, face, {GiftType::Hammer, 1}}},
                              {GiftGroupType::Single, {{GiftType::Coin, 50}, otherFace, face}},
                              GiftGroup::SingleGift(GiftType::CommonPiecePackCollection, 1)}))
    merged += Written(group);
  EXPECT_EQ(merged, "Coin 180, NewProfileAvatar 3, Hammer 1, NewProfileAvatar 4, ")
      << "a pack of a closed collection is coins";
}

// Press and release get a frame each, so that the menu sees them as two phases of one touch.
void Tap() {
  Input::Inject({0, {10, 10}, TouchPhase::Began});
  MenuRun::Frames(1);
  Input::Inject({0, {10, 10}, TouchPhase::Ended});
  MenuRun::Frames(1);
}

// Follows one box through its life: it waits for a tap, stays open after it, and goes at the
// second. The gifts are claimed before the animation is spawned, and the coin spawners must be
// paused until the returned entity is gone.
TEST(GiftPopups, ABoxOpensAtATapAndHoldsCoinsBackMeanwhile) {
  MenuRun menu;
  const GiftGroup box{GiftGroupType::BlueGiftBox, {{GiftType::Coin, 1200}, {GiftType::UnlimitedHeart, 30}}};
  box.Claim(menu.GetWorld(), "test");
  const Entity sequence = GiftSystem::SpawnOpenPackAnimation(box, menu.GetWorld());
  menu.Frames(30);
  std::vector<std::string> texts;
  // The labels show the amounts as the player reads them: 1200 coins with a dot for the thousands,
  // 30 minutes as "30m".
  menu.GetWorld().Q().For([&](const GiftUIComp& gift) { texts.push_back(gift.label->text); });
  EXPECT_EQ(texts, (std::vector<std::string>{"1.200", "30m"}));
  EXPECT_TRUE(GoldCoin::Instance().PauseCurrencySpawners());
  Tap();
  menu.Frames(90);
  EXPECT_TRUE(menu.Has<GiftBoxOpenPopupComp>());
  Tap();
  menu.Frames(60);
  EXPECT_FALSE(menu.Has<GiftBoxOpenPopupComp>());
  EXPECT_FALSE(sequence.IsAlive());
  EXPECT_FALSE(GoldCoin::Instance().PauseCurrencySpawners());
}

// The kind of group has to be checked before the lock is taken. If the exception came later, no
// sequence would exist to open the lock again, and the last line would find it closed.
TEST(GiftPopups, AChestIsRefusedBeforeAnythingIsHeld) {
  MenuRun menu;
  EXPECT_THROW(GiftSystem::SpawnOpenPackAnimation({GiftGroupType::ChestGold, {}}, menu.GetWorld()),
               std::invalid_argument);
  EXPECT_TRUE(menu.GetWorld().GetInjection<AutoPiecePackGiveLock>()->IsOpen());
}

// Three groups give two preview boxes, as the single coin gift is shown without one. Opening a
// bubble closes the other, and a second click on the same box closes its own.
TEST(GiftPopups, ABoxAmongOthersTellsWhatItHolds) {
  MenuRun menu;
  const GiftGroup box{GiftGroupType::RedGiftBox, {{GiftType::Coin, 5}, {GiftType::Hammer, 1}, {GiftType::Picker, 1}}};
  GiftSystem::SpawnUnclaimedGiftAnimation({box, GiftGroup::SingleGift(GiftType::Coin, 5), box}, menu.GetWorld());
  menu.Frames(40);
  std::vector<GiftPreviewBoxComp> boxes;
  const auto shown = [&] {
    // Copies are collected afresh at each call, so shown() must have run once before boxes[0] can
    // be clicked. The copied Refs still lead to the live objects.
    boxes.clear();
    menu.GetWorld().Q().For([&](const GiftPreviewBoxComp& one) { boxes.push_back(one); });
    std::string all;
    for (const auto& one : boxes) all += one.giftPreviewGameObject->ActiveInHierarchy() ? "open " : "closed ";
    return all;
  };
  EXPECT_EQ(shown(), "closed closed ");
  menu.Click(boxes[0].showPreviewButtonMono);
  EXPECT_EQ(shown(), "open closed ");
  menu.Click(boxes[1].showPreviewButtonMono);
  EXPECT_EQ(shown(), "closed open ");
  menu.Click(boxes[1].showPreviewButtonMono);
  EXPECT_EQ(shown(), "closed closed ");
}

}  // namespace
