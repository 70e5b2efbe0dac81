/*
 * Plays the whole app without a player, frame by frame. StartGame resets the app, enters Preload
 * and lets Arrive step until a scene has settled; Win raises the flag of the level's end detection
 * and presses Continue. Tests compare the names of the scenes they arrive in, and those that need
 * remote settings write the files before StartGame reads them.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game/Scripts/Level/LevelController.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "app/App.h"
#include "app/CustomSceneManager.h"
#include "app/Preload.h"
#include "app/SceneLoader.h"
#include "engine/Files.h"
#include "engine/FrameLoop.h"
#include "engine/Input.h"
#include "engine/Scenes.h"
#include "engine/ui/Widgets.h"
#include "services/BuildSettings.h"
#include "tests/LogCapture.h"

using namespace Game;
using namespace Vesko;

namespace {

// Frames until no scene is loading any more; the name of the scene that is there then.
std::string Arrive() {
  // Gives up after 600 steps, ten seconds of game time, so a load that hangs becomes a failed
  // comparison instead of an endless test.
  for (int i = 0; i < 600; ++i) {
    FrameLoop::Step(1.0f / 60);
    if (Scenes::ActiveName() != "Preload" && !CustomSceneManager::IsSceneLoading())
      return std::string(Scenes::ActiveName());
  }
  return "nowhere";
}

std::string StartGame() {
  App::Reset();
  EXPECT_TRUE(App::Enter("Preload"));
  return Arrive();
}

void LeaveGame() {
  FrameLoop::Quit();
  // One more frame runs after Quit; a marked document is written at the end of a frame.
  FrameLoop::Step(1.0f / 60);
}

void Press(std::string_view button) {
  for (int i = 0; !FindObject(button) && i < 600; ++i) FrameLoop::Step(1.0f / 60);
  // ASSERT_NE needs a function that returns void, and its failure leaves Press alone: the calling
  // test goes on.
  ASSERT_NE(FindObject(button), nullptr) << button;
  FindObject(button)->GetInChildren<Button>()->clicked();
}

std::string Win() {
  // The cast is unchecked, so Win may be called only while a level is the running scene.
  auto* const level = static_cast<LevelController*>(SceneDriver::Running());
  level->Systems().Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
  Press("Continue");
  return Arrive();
}

TEST(StartUp, LeadsThePlayerOnFromLevelToLevel) {
  EXPECT_EQ(StartGame(), "001");
  EXPECT_EQ(CustomSceneManager::CurrentLevelNo(), 1);
  EXPECT_EQ(Win(), "002");
  LeaveGame();
  EXPECT_EQ(StartGame(), "002") << "after a restart";
  // Winning 002 leads to 003, and winning 003 leads to the menu; after the next restart,
  // PlayButton goes on with 004.
  for (const char* next : {"003", "MainMenu"}) EXPECT_EQ(Win(), next);
  EXPECT_EQ(CustomSceneManager::GetPreviousScene()->levelSample->sceneName, "003");
  LeaveGame();
  EXPECT_EQ(StartGame(), "MainMenu");
  Press("PlayButton");
  EXPECT_EQ(Arrive(), "004");
}

TEST(StartUp, OneFingerCountsSoThatNobodyPaysOnTwoButtonsAtOnce) {
  StartGame();
  // Both fingers go down before the same step, and one touch is left of them.
  for (const int finger : {0, 1}) Input::Inject({finger, Vec2(100), TouchPhase::Began});
  FrameLoop::Step(1.0f / 60);
  EXPECT_EQ(Input::Touches().size(), 1u);
}

TEST(StartUp, ANewPlayerGetsWhatTheRemoteSettingsSay) {
  const auto remote = Files::PersistentFolder() / "remote";
  Files::WriteWhole(remote / "economy_settings_1.json", R"({"initialGoldAmount": 77})");
  // The word in place of a number spoils the whole text: its well-formed maxAmount of 9 is not
  // taken either, and the player starts with 5 hearts.
  Files::WriteWhole(remote / "heart_settings_1.json", R"({"maxAmount": 9, "renewalTimeInMinutes": "soon"})");
  Files::WriteWhole(remote / "level_list_settings_4.json",
                    R"({"levelListRemote": [{"sceneName": "007"}, {"sceneName": "gone"}]})");
  // Versions 3 and 4 of the list lie side by side; arriving in 007 and not in 008 shows that 4 is
  // the one read.
  Files::WriteWhole(remote / "level_list_settings_3.json", R"({"levelListRemote": [{"sceneName": "008"}]})");
  LogCapture log;
  EXPECT_EQ(StartGame(), "007");
  EXPECT_EQ(CurrencyData::Get().goldCoin, 77);
  EXPECT_EQ(HeartData::Get().currentAmount, 5) << "a faulty text changes nothing";
  EXPECT_TRUE(log.Has("economy_settings_1 has been modified"));
  EXPECT_TRUE(log.Has("heart_settings_1"));
}

TEST(StartUp, ASecondLoadWaitsForNothingAndChangesNothing) {
  StartGame();
  CustomSceneManager::LoadMainMenu();
  LogCapture log;
  // This call comes while the menu is still loading: it is refused with a log line, the level
  // number stays 1 and the menu arrives as asked.
  CustomSceneManager::LoadLevel(9, 9, 1);
  EXPECT_TRUE(log.Has("while a scene is loading"));
  EXPECT_EQ(CustomSceneManager::CurrentLevelNo(), 1);
  EXPECT_EQ(Arrive(), "MainMenu");
}

TEST(StartUp, WithoutAPlayableLevelThereIsTheMenu) {
  StartGame();
  LogCapture log;
  SceneLoader::Load("nowhere", false);
  EXPECT_EQ(Arrive(), "MainMenu");

  const auto remote = Files::PersistentFolder() / "remote";
  // The one listed scene does not exist and the loop list is empty, so neither the start nor
  // PlayButton finds a level; the message comes twice in all.
  Files::WriteWhole(remote / "level_list_settings_4.json", R"({"levelListRemote": [{"sceneName": "gone"}]})");
  Files::WriteWhole(remote / "loop_level_list_settings_1.json", R"({"loopLevelListRemote": []})");
  EXPECT_EQ(StartGame(), "MainMenu");
  Press("PlayButton");
  EXPECT_EQ(Arrive(), "MainMenu");
  EXPECT_EQ(log.Count("This build has no levels."), 2);
}

TEST(StartUp, AnIncompleteBuildSaysSoUntilTenQuickTaps) {
  GlobalSettings<SDK::BuildSettings>::Instance().sceneCountOfCompleteBuild = 10'000;
  ASSERT_TRUE(App::Enter("Preload"));
  const auto tap = [](int times) {
    for (int i = 0; i < times; ++i)
      for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        // A tap takes two frames of 0.1 seconds, so nine of them last 1.8 seconds.
        Input::Inject({0, Vec2(100), phase});
        FrameLoop::Step(0.1f);
      }
  };
  tap(9);
  // These 1.2 seconds without a touch break the series: the next nine taps count from one again,
  // and a single further tap makes ten.
  for (int i = 0; i < 12; ++i) FrameLoop::Step(0.1f);
  tap(9);
  EXPECT_NE(FindBehaviour<FastBuildPopupMono>(), nullptr) << "they were not quick";
  tap(1);
  EXPECT_EQ(FindBehaviour<FastBuildPopupMono>(), nullptr);
  EXPECT_EQ(Arrive(), "001");
}

}  // namespace
