/*
 * Goes through the seasons in the remote settings and checks that what an album points to can be
 * found: sprites, card models, places in the box, gifts, piece keys and profile avatars. The first
 * test builds a box for a season and then walks over its cards and mascot forms. The second plays
 * the change from the first form to the second, frame by frame. Both create the season data map
 * before they look up a season and put its box into the world.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "Game-Meta/Collection/CollectionData.h"
#include "Game-Meta/Collection/SeasonBox.h"
#include "app/ProfileData.h"
#include "engine/Templates.h"
#include "engine/graphics/Sprite.h"
#include "tests/MenuRun.h"

// The albums of the year, as they come with the game.
namespace Game {
namespace {

TEST(ShippedSeasons, HaveAllThatTheyShowAndPay) {
  MenuRun menu;
  ProfileData::Get().username = "Ann";
  CollectionData::Get().CreateSeasonDataMap();
  for (const SeasonSettings& settings : CollectionRemoteSettings::Get().seasonSettingsList) {
    SCOPED_TRACE(settings.seasonId);
    const auto season = Season::Find(settings.seasonId);
    // An assertion, not an expectation, because the season is dereferenced right below.
    ASSERT_TRUE(season);
    SeasonBox::Put(menu.GetWorld(), *season);
    CollectionModelBoxComp& box = menu.The<CollectionModelBoxComp>();
    EXPECT_EQ(box.usernameText->text, "Ann");
    for (const CardInfoCollection& card : season->info.cardInfoList) {
      SCOPED_TRACE(card.id);
      EXPECT_TRUE(FindSprite(card.Icon()) && FindSprite(card.GreyscaleIcon()));
      EXPECT_TRUE(FindTemplate(card.TovriModelPrefab()));
      EXPECT_TRUE(box.GetCardModelInfoByCardId(card.id)) << "no place in the box";
      EXPECT_FALSE(season->GiftOf(card).gifts.empty());
      for (int piece = 0; piece < kCardPieceCount; ++piece)
        EXPECT_TRUE(std::ranges::count(settings.pieceKeyPool, PieceKey::Of(season->info, card.id, piece))) << piece;
    }
    for (int level = 0; level < std::ssize(season->info.mascotCardList); ++level) {
      EXPECT_TRUE(FindSprite(season->FormAt(level)->Icon())) << season->FormAt(level)->id;
      EXPECT_TRUE(box.MascotAt(level)) << season->FormAt(level)->id;
      season->data.currentMascotIdx = level;
      // The last form has no next one to grow into, so no prize is checked for it: of three forms,
      // levels 0 and 1 go on and level 2 stops here.
      if (level + 1 == std::ssize(season->info.mascotCardList)) continue;
      const Gift face = season->GrandPrize().gifts.back();
      ASSERT_EQ(face.giftType, GiftType::NewProfileAvatar);
      // The gift's amount holds the avatar's id here, not a quantity. Comparing the ids catches a
      // lookup that answers with another avatar.
      EXPECT_EQ(ProfileAvatar::GetAvatarById(face.amount).id, face.amount);
      EXPECT_TRUE(FindSprite(ProfileAvatar::GetAvatarById(face.amount).avatar));
    }
  }
}

// In long frames, too.
TEST(ShippedSeasons, TheMascotIsSeenAllTheWhileItGrows) {
  MenuRun menu;
  CollectionData::Get().CreateSeasonDataMap();
  for (const SeasonSettings& settings : CollectionRemoteSettings::Get().seasonSettingsList) {
    SCOPED_TRACE(settings.seasonId);
    const auto season = Season::Find(settings.seasonId);
    SeasonBox::Put(menu.GetWorld(), *season);
    // Set after Put, so the box was built before the index points to the second form.
    season->data.currentMascotIdx = 1;
    const auto& forms = menu.The<CollectionModelBoxComp>().mascotModelInfos;
    const Ref<GameObject> first = forms.at(0).model->FindChild("Shade"), second = forms.at(1).model;
    Routine growing = SeasonBox::ShowNextMascot(menu.GetWorld());
    while (!growing.Step()) {
      FrameLoop::Step(0.32f);
      EXPECT_TRUE(first->ActiveInHierarchy() || second->ActiveInHierarchy());
    }
    EXPECT_TRUE(second->ActiveInHierarchy());
  }
}

}  // namespace
}  // namespace Game
