/*
 * Plays the edit popup as a user would: it clicks, types, lets frames pass and then reads the
 * result from ProfileData. The profile is one shared object, so the fixture resets it before each
 * test and opens a popup of its own.
 */
#include <gtest/gtest.h>

#include "app/ProfileData.h"
#include "app/profile/ProfileSystem.h"
#include "engine/Input.h"
#include "engine/Templates.h"
#include "services/Settings.h"
#include "tests/MenuRun.h"

namespace Game {
namespace {

class Profile : public testing::Test {
 protected:
  Profile() {
    profile = {};
    profile.OnAfterPlayerLoaded();
    Instantiate(menu.GetWorld(), GetTemplate("EditProfilePopup"));
    // One frame must pass before the tests look at the popup, since its cards are made by the
    // running systems.
    menu.Frames(1);
  }
  EditProfilePopupComp& Editor() { return menu.The<EditProfilePopupComp>(); }
  void Write(std::string_view name) {
    menu.Click(Editor().usernameEditButtonMono);
    Input::InjectText(name);
    menu.Frames(2);
  }
  void ClickCard(std::size_t index) {
    menu.Click(*GetGameObject(Editor().profileAvatarCardEntities.at(index)).Get<Button>());
  }

  MenuRun menu;
  ProfileData& profile = ProfileData::Get();
};

TEST_F(Profile, NamesAreLettersAndDigits) {
  Write("Big Ann-1!\n");
  EXPECT_EQ(profile.username, "BigAnn1");
  // Of these 19 letters the first 15 are kept.
  Write("AVeryLongNameIndeed\n");
  EXPECT_EQ(profile.username, "AVeryLongNameIn");
  // Without its forbidden sign nothing is left of this name, so the old one stays, in the profile
  // and in the field.
  Write("!\n");
  EXPECT_EQ(profile.username, "AVeryLongNameIn") << "an empty name changes nothing";
  EXPECT_EQ(Editor().usernameInputField->value, "AVeryLongNameIn");
}

TEST_F(Profile, AWordUnlocksTheHiddenAvatarOnce) {
  const std::size_t cards = Editor().profileAvatarCardEntities.size();
  EXPECT_EQ(cards, ProfileAvatar::Container().defaultAvatars.size());
  const int hidden = ProfileAvatar::Container().veskoAvatar;
  for (int i = 0; i < 2; ++i) {
    // No line break is needed here, unlike for a name. The second round finds the avatar unlocked
    // and must add neither a card nor an id.
    Write("VESKO");
    EXPECT_EQ(Editor().profileAvatarCardEntities.size(), cards + 1);
    EXPECT_EQ(std::ranges::count(profile.unlockedAvatarIds, hidden), 1);
    EXPECT_EQ(profile.iconIndex, hidden);
  }
}

TEST_F(Profile, LockedAvatarsCannotBeWorn) {
  ClickCard(1);
  const int chosen = ProfileAvatar::Container().defaultAvatars[1];
  EXPECT_EQ(profile.iconIndex, chosen);
  Editor().profileAvatarCardEntities[2].GetComponent<ProfileAvatarCardComp>().seasonPassLockGo->SetActive(true);
  ClickCard(2);
  EXPECT_EQ(profile.iconIndex, chosen);

  // Only the worn avatar is now tied to the season pass, so the next frame has to fall back to the
  // first default one.
  for (ProfileAvatarSo& avatar : GlobalSettings<ProfileAvatarContainer>::Instance().allAvatars)
    avatar.seasonPassSpecialAvatar = avatar.id == chosen;
  menu.Frames(1);
  EXPECT_EQ(profile.iconIndex, ProfileAvatar::Container().defaultAvatars[0]) << "the pass has ended";
}

}  // namespace
}  // namespace Game
