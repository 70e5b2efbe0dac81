/*
 * Checks what the menu tells the player from outside the game: the notice of a newer version and
 * the rewards for following social networks. The menu tests enter the real scene and look for its
 * objects by name, while the others call the services directly. SocialMedia::Register comes first
 * wherever a reward is expected, and FrameLoop::Step gives the effects time to arrive.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/Currency.h"
#include "app/MiscData.h"
#include "app/ProgressData.h"
#include "app/VersionComparer.h"
#include "app/menu/SocialMedia.h"
#include "app/menu/UpdateNotificationPopupSystem.h"
#include "engine/FrameLoop.h"
#include "engine/Preferences.h"
#include "engine/Scenes.h"
#include "services/Settings.h"
#include "tests/LogCapture.h"

using namespace Game;

namespace {

void EnterMenu() {
  // A failed ASSERT leaves only this helper; the calling test goes on.
  ASSERT_TRUE(Scenes::Load("MainMenu"));
  Scenes::EnterLoaded();
  FrameLoop::Step();
}

TEST(VersionComparer, ComparesPartByPart) {
  using enum AppVersionComparisonResult;
  // Parts are compared as numbers, so 10 beats 9 where text order would say otherwise. A part left
  // out counts as 0, and 1.2.3 against 1.3 is settled at the second part, 2 against 3.
  for (const auto& [first, second, expected] :
       {std::tuple{"1.10", "1.9", SecondIsOlder}, {"2.0", "2.0.0", Equal}, {"1.2.3", "1.3", FirstIsOlder}})
    EXPECT_EQ(VersionComparer::CompareAppVersions(first, second), expected) << first << " " << second;
  for (const char* faulty : {"", "1.", "1.x", "1.2 beta"})
    EXPECT_THROW(VersionComparer::CompareAppVersions("1.2", faulty), std::invalid_argument) << faulty;
}

TEST(UpdateNotification, ComesForAnOldVersionFromItsLevelOn) {
  auto& settings = GlobalSettings<UpdateNotificationSettings>::Instance();
  // The level limit is inclusive: 4 is too early and 5 is enough. Even then version 1.0 brings no
  // popup, as it isn't newer than the running one.
  for (const auto& [level, latest, expected] :
       {std::tuple{4, "99.0", false}, {5, "99.0", true}, {5, "1.0", false}, {5, "", false}}) {
    settings = {.minLevelToShow = 5, .latestVersionAndroid = latest, .header = "News"};
    ProgressData::Get().lastUnlockedLevel = level;
    EnterMenu();
    EXPECT_EQ(FindObject("UpdateNotificationPopup") != nullptr, expected) << level << " " << latest;
  }
  // A version that can't be read must not stop the menu from opening; it is logged once.
  settings.latestVersionAndroid = "soon";
  LogCapture log;
  EnterMenu();
  EXPECT_EQ(log.Count("'soon' is no part of a version"), 1);
}

TEST(SocialMedia, FollowingIsRewardedOnce) {
  SocialMedia::Register();
  GlobalSettings<SDK::SocialSettings>::Instance().rewardAmounts = {0, 0, 30, 0, 0};
  EnterMenu();
  FindObject("Settings")->Get<Button>()->clicked();
  FrameLoop::Step();
  // Networks with a reward of 0 get no object in the settings popup.
  EXPECT_EQ(FindObject("Instagram"), nullptr);
  const int gold = GoldCoin::Instance().RealValue();
  // The second round clicks whatever follow button is still there, and the gold may rise by 30
  // only once.
  for (int i = 0; i < 2; ++i) {
    for (Behaviour* one : FindBehaviours(BehaviourTypeOf<UI::ButtonMono>()))
      if (one->Owner().name == "FollowButton") one->Owner().Get<Button>()->clicked();
    for (int frame = 0; frame < 3; ++frame) FrameLoop::Step();
  }
  EXPECT_EQ(GoldCoin::Instance().RealValue(), gold + 30);
  EXPECT_TRUE(MiscData::Get().socialMediaFollowMap.at("social_reward_TikTok"));
  // Loading copies the marks of the map into the preferences.
  MiscData::Get().OnAfterPlayerLoad();
  EXPECT_EQ(Preferences::GetInt("social_reward_TikTok"), 1);
}

TEST(SocialMedia, TheDocumentSaysWhoWasPaid) {
  SocialMedia::Register();
  GlobalSettings<SDK::SocialSettings>::Instance().rewardAmounts = {0, 0, 30, 0, 0};
  const int gold = GoldCoin::Instance().RealValue();
  // The order matters: the paid round comes first, so the unpaid one shows that the loaded map
  // decides, whatever mark was left before.
  for (const bool isPaid : {true, false}) {  // then the game was killed before it could store the coins
    MiscData::Get().socialMediaFollowMap = {{"social_reward_TikTok", isPaid}};
    MiscData::Get().OnAfterPlayerLoad();
    SDK::SocialNetworks::Instance().Follow(SDK::SocialNetwork::TikTok);
    FrameLoop::Step();
    FrameLoop::Step();
    EXPECT_EQ(GoldCoin::Instance().RealValue(), isPaid ? gold : gold + 30);
  }
}

TEST(SocialMedia, ARewardBetweenTwoScenesIsRemembered) {
  SocialMedia::Register();
  // No menu has been entered here, so the mark must be set by the handler itself, without help
  // from a scene.
  SDK::SocialNetworks::Instance().rewardGranted(SDK::SocialNetwork::TikTok);
  EXPECT_TRUE(MiscData::Get().socialMediaFollowMap.contains("social_reward_TikTok"));
}

}  // namespace
