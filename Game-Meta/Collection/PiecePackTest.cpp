/*
 * Drives packs of pieces through a simulated main menu and checks what opens and in which order,
 * what becomes golden pieces, and when packs have to wait. Packs come in as waiting ones, at once
 * through GivePiecePack, as claimed gifts with an animation, or straight into the popup. Frames
 * and taps then move the menu on, and the number of piece entities in the world tells which pack
 * is open. Season settings and player data are global, so each test begins a new test season
 * first.
 */
#include <gtest/gtest.h>

#include <functional>

#include "Game-Meta/Collection/PiecePackOpenSystem.h"
#include "Game-Meta/Collection/TestSeason.h"
#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/Coroutines.h"
#include "core/ui/Popups.h"
#include "tests/MenuRun.h"

namespace Game {
namespace {

constexpr GiftType kCommon = GiftType::CommonPiecePackCollection, kRare = GiftType::RarePiecePackCollection,
                   kEpic = GiftType::EpicPiecePackCollection;

int piecesShown(MenuRun& menu) {
  return menu.GetWorld().Q().Include<CardPieceInPiecePackComp>().NumberOfEntities();
}

// The condition is tested before each frame, so one that holds already costs none. After 900
// frames it gives up without failing; the expectations that follow have to notice it.
void waitFor(MenuRun& menu, const std::function<bool()>& condition) {
  for (int i = 0; i < 900 && !condition(); ++i) menu.Frames(1);
}

// Ends when the popup is gone: the Ref to its button is copied first and turns false once the
// button is destroyed. So a call after this one meets the pieces of the next pack.
void claimPack(MenuRun& menu) {
  waitFor(menu, [&] { return piecesShown(menu) > 0; });
  const Ref<UI::ButtonMono> claim = menu.The<PiecePackOpenPopupComp>().claimButtonMono;
  waitFor(menu, [&] { return claim->Owner().ActiveInHierarchy(); });
  menu.Frames(60);  // it pops up
  menu.Tap(claim->Owner());
  waitFor(menu, [&] { return !claim; });
}

TEST(PiecePacks, OpenOneAfterTheOther) {
  BeginTestSeason();
  MenuRun menu;
  CollectionData& data = CollectionData::Get();
  // Added from the best to the least, yet they open with 2, 3 and 5 pieces: the kind of pack sets
  // the order, not the time of arrival. Together they make the 10 collected pieces.
  for (const GiftType pack : {kEpic, kRare, kCommon}) data.AddUnclaimedPiecePack(pack, 1, "test");
  std::string opened;
  for (int i = 0; i < 3; ++i) {
    waitFor(menu, [&] { return piecesShown(menu) > 0; });
    opened += std::to_string(piecesShown(menu)) + " ";
    claimPack(menu);
  }
  EXPECT_EQ(opened, "2 3 5 ");
  EXPECT_EQ(data.totalCollectedPieceCount, 10);
  EXPECT_FALSE(data.HasUnclaimedPacks());
}

TEST(PiecePacks, ADoubleBecomesGoldenPieces) {
  const Season season = BeginTestSeason();
  CollectAll(season);
  MenuRun menu;
  menu.Frames(30);
  // The album is full, so both pieces are doubles: 2 golden pieces and 1 make 3. They are counted
  // as soon as the pack is given, but their animation isn't over before the popup is claimed.
  season.data.pieceKeyPool = {4, 0};  // with two stars, and with one
  PiecePackOpenSystem::GivePiecePack(menu.GetWorld(), kCommon, {"test"});
  const CurrencyBase& golden = GetCurrency(CurrencyType::GoldenPieceCollection);
  EXPECT_EQ(CollectionData::Get().goldenPieceCount, 3);
  EXPECT_FALSE(golden.AllAnimated());
  claimPack(menu);
  EXPECT_TRUE(golden.AllAnimated());
}

TEST(PiecePacks, TheBestOneHasANewPiece) {
  const Season season = BeginTestSeason();
  CollectAll(season);
  CardData& muffy = season.data.cardDataDict.at("muffy");
  muffy.pieceDataMap.erase(6);
  // An epic pack has five pieces but draws only four of these six keys, so 6 - 4 = 2 stay. The
  // fifth piece is muffy's missing one, which costs no key.
  season.data.pieceKeyPool = {0, 0, 1, 1, 2, 2};
  MenuRun menu;
  menu.Frames(30);
  PiecePackOpenSystem::GivePiecePack(menu.GetWorld(), kEpic, {"test"});
  EXPECT_TRUE(muffy.Has(6));
  EXPECT_EQ(season.data.pieceKeyPool.size(), 2u);
  claimPack(menu);
  // Now the album is full and the pool holds 2 keys, fewer than the five pieces that must still
  // appear.
  PiecePackOpenSystem::GivePiecePack(menu.GetWorld(), kEpic, {"test"});
  EXPECT_EQ(piecesShown(menu), 5) << "also when nothing is missing";
}

TEST(PiecePacks, WhatIsMoreThanUsualIsMarked) {
  const Season season = BeginTestSeason();
  MenuRun menu;
  const CardInfoCollection& card = season.info.cardInfoList[0];
  // A common pack has two pieces, so the third is the one with the mark.
  PiecePackOpenPopupComp::Open(menu.GetWorld(), kCommon, {{&card, 0, true}, {&card, 1, true}, {&card, 2, true}});
  std::string marks;
  menu.GetWorld().Q().For(
      [&](const CardPieceInPiecePackComp& piece) { marks += piece.bonusPieceGo->ActiveSelf() ? "+" : "."; });
  EXPECT_EQ(marks, "..+");
}

// Between two seasons packs wait, and coins don't wait for them.
TEST(PiecePacks, WaitForTheNextSeasonAndHoldNothingBack) {
  BeginTestSeason();
  GlobalSettings<CollectionRemoteSettings>::Instance().seasonSettingsList.clear();
  MenuRun menu;
  menu.Frames(30);
  GiftGroup{GiftGroupType::Single, {{kRare, 2}, {GiftType::Coin, 50}}}.Claim(menu.GetWorld(), "test");
  const Entity sequence = GiftSystem::SpawnOpenPackAnimation(GiftGroup::SingleGift(kRare, 2), menu.GetWorld());
  menu.Frames(5);
  waitFor(menu, [] { return GoldCoin::Instance().AllAnimated(); });
  EXPECT_FALSE(sequence.IsAlive());
  EXPECT_EQ(CollectionData::Get().unclaimedRarePacks.size(), 2u);
  EXPECT_TRUE(GoldCoin::Instance().AllAnimated());
}

// Settings may be newer than the build.
TEST(PiecePacks, WaitWhileTheSeasonNamesOnlyUnknownPieces) {
  BeginTestSeason();
  MenuRun menu;
  menu.Frames(30);
  CollectionData::Get().seasonDataDict.at("test").pieceKeyPool = {0};
  // One key is left to the player and a common pack takes two, so the pool in the settings matters
  // as well, and 990 is no piece the build knows.
  GlobalSettings<CollectionRemoteSettings>::Instance().seasonSettingsList[0].pieceKeyPool = {990};
  PiecePackOpenSystem::GivePiecePack(menu.GetWorld(), kCommon, {"test"});
  menu.Frames(30);
  EXPECT_EQ(piecesShown(menu), 0);
  EXPECT_EQ(CollectionData::Get().unclaimedCommonPacks.size(), 1u);
}

TEST(PiecePacks, GiftSequencesOpenWhatTheyBrought) {
  BeginTestSeason();
  MenuRun menu;
  menu.Frames(30);
  const GiftGroup packs = GiftGroup::SingleGift(kCommon, 2);
  packs.Claim(menu.GetWorld(), "test");
  const Entity sequence = GiftSystem::SpawnOpenPackAnimation(packs, menu.GetWorld());
  // The sequence stays alive until its last pack is claimed: the second pack shows within 5 frames
  // of the first claim, and 5 frames after the second claim the sequence is gone.
  for (int i = 0; i < 2; ++i) {
    menu.Frames(5);
    ASSERT_EQ(piecesShown(menu), 2) << i;
    EXPECT_TRUE(sequence.IsAlive());
    claimPack(menu);
  }
  menu.Frames(5);
  EXPECT_FALSE(sequence.IsAlive());
}

// Its pieces would be worth nothing a moment later.
TEST(PiecePacks, NoneOpensForAnAlbumThatIsOver) {
  BeginTestSeason();
  MenuRun menu;
  menu.Frames(30);
  const std::vector<GiftGroup> gifts{GiftGroup::SingleGift(kRare, 2)};
  gifts[0].Claim(menu.GetWorld(), "test");
  menu.Systems().Get<MainMenuScheduleSystem>().Request(
      "test", UntilGone(GiftSystem::SpawnUnclaimedGiftAnimation(gifts, menu.GetWorld())));
  menu.Frames(60);
  // The clock passes the season's end while the gift popup is still open. What was true when the
  // sequence began no longer holds when the popup closes, and both packs must stay unopened.
  TestTimeProvider::SetDateTime(TimeProvider::Now().AddDays(11));
  menu.The<UI::PopupComp>().closePopup = true;
  menu.Frames(120);
  EXPECT_EQ(CollectionData::Get().unclaimedRarePacks.size(), 2u) << "they wait for the next one";
}

}  // namespace
}  // namespace Game
