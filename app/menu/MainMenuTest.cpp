#include <gtest/gtest.h>

#include "app/App.h"
#include "app/PlayerData.h"
#include "app/constants/AnimC.h"
#include "app/menu/MainMenuController.h"
#include "app/menu/MainMenuUISystem.h"
#include "app/profile/ProfileSystem.h"
#include "engine/FrameLoop.h"

namespace Game {
namespace {

class MainMenu : public testing::Test {
 protected:
  // What a player sees who comes to the menu now.
  void Enter() {
    ASSERT_TRUE(App::Enter("MainMenu"));
    Frames(1);
  }
  static void Frames(int count) {
    for (int i = 0; i < count; ++i) FrameLoop::Step(1.0f / 60);
  }
  static World& GetWorld() { return SceneDriver::Running()->GetWorld(); }
  template <class T>
  static T& The() {  // the only component of its kind
    return GetWorld().Q().Singleton<T>().template Get<T>();
  }
};

TEST_F(MainMenu, NamesTheNextLevel) {
  ProgressData::Get().lastUnlockedLevel = ProgressData::Get().realLastUnlockedLevel = 17;
  Enter();
  const PlayButtonComp& play = The<PlayButtonComp>();
  EXPECT_EQ(play.levelNoTexts[0]->text, "Level 17");
  EXPECT_EQ(The<MainMenuHoleComp>().levelNoText->text, "17");
}

TEST_F(MainMenu, ANewPlayerSeesWhichFaceIsHis) {
  ProfileData::Get().iconIndex = 0;  // none was chosen yet
  Enter();
  Instantiate(GetWorld(), *The<ProfileButtonComp>().profilePopupPrefab);
  Frames(2);
  Instantiate(GetWorld(), *The<ProfilePopupComp>().editProfilePopupPrefab);
  Frames(30);
  std::vector<int> marked;
  GetWorld().Q().For([&](const ProfileAvatarCardComp& card) {
    if (card.animator->IsState(AnimC::StateHash::Base_Layer_ProfileSelected)) marked.push_back(card.id);
  });
  EXPECT_EQ(marked, std::vector{1});
}

}  // namespace
}  // namespace Game
