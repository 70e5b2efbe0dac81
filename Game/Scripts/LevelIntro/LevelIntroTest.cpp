#include "Game/Scripts/LevelIntro/LevelIntroSystem.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Level/LevelController.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"

namespace Game {
namespace {

TEST(LevelIntro, OnlyHardLevelsBeginWithABannerAndCannotEndMeanwhile) {
  struct Case {
    const char *level, *banner;
  };
  for (const auto& [level, banner] : {Case{"014", ""}, {"017", "HARD"}, {"026", "VERY HARD"}}) {
    Scenes::Load(level);
    Scenes::EnterLoaded();
    FrameLoop::Step(0.1f);
    LevelController& driver = *FindBehaviour<LevelController>();
    GameObject* shown = FindObject("HardLevelIntro");
    EXPECT_EQ(shown ? shown->FindChild("Band/Difficulty")->Get<Text>()->text : "", banner);
    if (!shown) continue;

    driver.Systems().Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
    for (int i = 0; i < 10; ++i) FrameLoop::Step(0.1f);
    EXPECT_TRUE(FindObject("InputBlockerPopup"));
    EXPECT_EQ(driver.State().state, LevelState::GameState::Game);
    for (int i = 0; i < 12; ++i) FrameLoop::Step(0.1f);
    EXPECT_FALSE(FindObject("HardLevelIntro"));
    EXPECT_EQ(driver.State().state, LevelState::GameState::LevelComplete);
  }
}

}  // namespace
}  // namespace Game
