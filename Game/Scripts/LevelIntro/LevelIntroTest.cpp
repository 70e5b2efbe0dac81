/*
 * Checks which levels begin with a banner and what it says, that a win waits until it is gone, and
 * that a touch around its start does not begin the level. Both tests step the frame loop
 * themselves, because the outcome depends on the frame in which something happens.
 */
#include "Game/Scripts/LevelIntro/LevelIntroSystem.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelController.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/Snake/Snake.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "engine/FrameLoop.h"
#include "engine/Input.h"
#include "engine/Scenes.h"
#include "engine/graphics/Camera.h"
#include "tests/MenuRun.h"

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

    // The win is asked for while the banner is up. Ten steps, a second later, it is still held
    // back; twelve steps after that the banner has gone and the win has gone through.
    driver.Systems().Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
    for (int i = 0; i < 10; ++i) FrameLoop::Step(0.1f);
    EXPECT_TRUE(FindObject("InputBlockerPopup"));
    EXPECT_EQ(driver.State().state, LevelState::GameState::Game);
    for (int i = 0; i < 12; ++i) FrameLoop::Step(0.1f);
    EXPECT_FALSE(FindObject("HardLevelIntro"));
    EXPECT_EQ(driver.State().state, LevelState::GameState::LevelComplete);
  }
}

// Who held one from the frame between the loading screen and the intro could bring home whom the scissors fly to.
TEST(LevelIntro, NobodyTakesASnakeBeforeIt) {
  // The gap before the intro may be as short as a frame, so the touch is tried in each one from 30
  // to 59, on a fresh start of the game.
  for (int frame = 30; frame < 60; ++frame) {
    App::Reset();
    MenuRun menu;
    ProgressData::Get().lastUnlockedLevel = ProgressData::Get().realLastUnlockedLevel = 45;
    ActivatedBoosters::Instance().ActivateBoosterWithCount(BoosterType::TailCutterBooster, 1);
    CustomSceneManager::LoadLastUnlockedLevel();
    MenuRun::Frames(frame);
    ASSERT_TRUE(FindBehaviour<LevelController>());
    LevelController& driver = *FindBehaviour<LevelController>();
    const Vec2i head = driver.GetWorld().Q().Singleton<SnakeComp>().Get<SnakeComp>().pointsGrid.front();
    const Vec3 place = GameGrid(driver.GetWorld()).GridPosToWorldPos(head);
    // The touch lands exactly on the snake's head, where it would start the level if input were
    // open.
    Input::Inject({0, Vec2(Camera::Main()->WorldToScreen(place)), TouchPhase::Began});
    MenuRun::Frames(2);
    EXPECT_FALSE(driver.State().levelStarted) << frame;
  }
}

}  // namespace
}  // namespace Game
