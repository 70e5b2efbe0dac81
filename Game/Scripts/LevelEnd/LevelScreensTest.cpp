/*
 * Plays small levels by simulated presses, drags, clicks and frames, and checks what the player
 * then sees and what the data holds: the popup of a win, the question before leaving, the restart
 * button, the end of a level that loses focus. The frame counts are part of the checks, as they
 * decide whether a slide or a fade is still under way. Economy and progress data are shared by the
 * whole program, so tests set them first or compare with a value read before.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/Heart.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/SessionEvent/SessionEventData.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "core/Coroutines.h"
#include "core/tween/EntityTween.h"
#include "core/ui/Popups.h"
#include "engine/Animator.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "engine/Templates.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/ui/Text.h"
#include "services/Settings.h"
#include "tests/LevelRun.h"
#include "tests/MenuRun.h"

namespace Game {
namespace {

using State = LevelState::GameState;

// The snake's head starts at column 1, row 0. Dragging it to 2,2 brings it home and wins, as there
// is no other snake.
constexpr auto kLevel = R"({ "name": "One snake", "time": 20, "difficulty": "Easy",
  "board": ["..R", "...", "..."], "legend": { "R": {"hole": "Red"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"} ] })";

const std::string& TextOf(std::string_view object) {
  return FindObject(object)->GetInChildren<Text>()->text;
}

// A sixtieth of a second each, so 90 frames give a scene change a second and a half.
void Frames(int count) {
  for (int i = 0; i < count; ++i) FrameLoop::Step(1.0f / 60);
}

TEST(LevelScreens, AWinPaysAndLeadsToTheNextLevel) {
  ProgressData::Get() = {};
  LevelData::Get() = {};
  CustomSceneManager::LoadLastUnlockedLevel();
  Frames(60);
  const int gold = CurrencyData::Get().goldCoin;
  const int reward = GlobalSettings<EconomySettings>::Instance().completeReward;
  LevelRun run("001");
  run.Drag("a.head 1,4");
  run.Drag("b.head 3,4");
  ASSERT_EQ(run.State().state, State::LevelComplete);
  EXPECT_EQ(CurrencyData::Get().goldCoin, gold + reward);
  EXPECT_EQ(ProgressData::Get().lastUnlockedLevel, 2);
  EXPECT_FALSE(HeartData::Get().loseHeartOnNewSession);
  EXPECT_EQ(FindObject("LevelComplete"), nullptr) << "the last snake is still seen";

  run.Frames(70);
  EXPECT_TRUE(run.State().paused);
  EXPECT_EQ(TextOf("Reward"), std::to_string(reward));
  run.Click("Continue");
  Frames(90);
  EXPECT_EQ(Scenes::ActiveName(), "002");
  EXPECT_EQ(TextOf("LevelNoText"), "Level 2");
}

TEST(LevelScreens, AWinShowsWhatAPrizeMultiplies) {
  SessionEventData& event = SessionEventData::Get();
  event.state = SessionEventState::Prize;
  event.activePrizeSettings = PrizeSettings{PrizeType::CoinMultiplier, 2, 10, 1};
  const int reward = GlobalSettings<EconomySettings>::Instance().completeReward;
  LevelRun run(kLevel);
  run.Drag("a.head 2,2");
  run.Frames(140);
  // The prize doubles the sum on the popup: a reward of 20 would read 40.
  EXPECT_EQ(TextOf("Reward"), std::to_string(reward * 2));
  const GameObject& button = *FindObject("Continue");
  EXPECT_TRUE(button.Get<Animator>()->IsState(StateHash("Base Layer.Impatient")));
}

TEST(LevelScreens, ALevelOpenedByHandSaysItsPlaceInTheList) {
  const LevelRun run("005");
  EXPECT_EQ(TextOf("LevelNoText"), "Level 5");
}

// A popup pauses the level, but what lies beneath it in the hierarchy must go on. The row
// therefore hangs under a plain panel, so the exemption has to reach further than the popup's own
// entity.
TEST(LevelScreens, WhatLiesOnAPopupGoesOnWhileTheLevelWaits) {
  LevelRun run(kLevel);
  World& world = run.GetWorld();
  const Entity popup = Instantiate(world, GetTemplate("LevelSettingsPopup"));
  GameObject& panel = GameObject::Create("Panel", &GetTransform(popup));
  const Entity row = BindToEntity(GameObject::Create("Row", &panel.transform), world);
  run.Frames(2);
  ASSERT_TRUE(run.State().paused);

  int moved = 0, steps = 0, boardMoved = 0;
  Tween(row).Wait(0.2f).Callback([&] { ++moved; });
  // The counter comes in as a parameter, since a coroutine keeps its parameters but not the
  // captures of a lambda that is gone after this statement.
  StartCoroutine(row, [](int* counted) -> Routine {
    for (; *counted < 10; ++*counted) co_await Frame();
  }(&steps));
  Tween(run.Snake("a")).Wait(0.2f).Callback([&] { ++boardMoved; });
  // Half a second: longer than both waits of 0.2 s and than the ten frames the coroutine counts,
  // so a snake that has not moved was really held back.
  run.Frames(30);
  EXPECT_EQ(moved, 1);
  EXPECT_EQ(steps, 10);
  EXPECT_EQ(boardMoved, 0);
}

TEST(LevelScreens, AStartedLevelAsksBeforeItIsLeft) {
  HeartData& hearts = HeartData::Get();
  hearts.unlimitedTimer = {};
  // With one life left the button says that the player leaves, with two that he may try again.
  for (const auto& [lives, button] : {std::pair(1, "Leave"), {2, "Retry"}}) {
    hearts.currentAmount = lives;
    LevelRun run(kLevel);
    run.Click("Restart");
    EXPECT_EQ(UI::PopupStack::Count(run.GetWorld()), 0) << "nothing to lose yet";
    // Touching the snake without moving it is enough to start the level, and from then on there is
    // something to lose.
    run.Press({1, 0});
    run.Lift();
    run.Click("Restart");
    run.Frames(30);
    EXPECT_EQ(TextOf("GiveUp"), button);
    EXPECT_NE(FindObject("LostHeart"), nullptr);
    EXPECT_EQ(FindObject("Unlimited"), nullptr);
    run.Click("CloseButton");
    run.Frames(30);
    EXPECT_EQ(hearts.currentAmount, lives);
    EXPECT_FALSE(run.State().paused);
  }
  // The last pass of the loop left two lives, so giving up here has to leave one.
  LevelRun run(kLevel);
  run.Press({1, 0});
  run.Lift();
  run.Click("Restart");
  run.Frames(30);
  run.Click("GiveUp");
  EXPECT_EQ(hearts.currentAmount, 1);
  Frames(90);
  // The controller is looked up anew because the restart has replaced the scene that the run was
  // made for.
  EXPECT_FALSE(FindBehaviour<LevelController>()->State().levelStarted);
}

// The life would be gone, and the win as well.
TEST(LevelScreens, NobodyLeavesWhileTheLastSnakeSlidesHome) {
  const int lives = HeartData::Get().currentAmount;
  LevelRun run(kLevel);
  run.Press({1, 0});
  run.Hold({2, 1}, 10);
  run.Lift();
  // The snake already counts as home, while the state turns to LevelComplete only after its slide.
  // The test lives in this gap.
  ASSERT_EQ(run.State().instantCompletedSnakeCount, 1);
  run.Click("Restart");
  EXPECT_EQ(UI::PopupStack::Count(run.GetWorld()), 0);
  // The popup is made directly, so that its own button is tried as well: a click on it must
  // neither cost a life nor stop the win.
  Instantiate(run.GetWorld(), GetTemplate("LevelSettingsPopup"));
  run.Frames(30);
  run.Click("Leave");
  run.Frames(60);
  EXPECT_EQ(run.State().state, State::LevelComplete);
  EXPECT_EQ(HeartData::Get().currentAmount, lives);
}

// The system may end the game then, and the next one would find a level that was left.
TEST(LevelScreens, WhoLooksAwayWhileTheLastSnakeSlidesHomeHasWon) {
  LevelRun run(kLevel);
  run.Press({1, 0});
  // Focus lost before the snake is home decides nothing, as the state is still Game further down.
  // Lost again afterwards, it completes the level within one frame instead of at the end of the
  // slide.
  TellFocus(false);
  run.Hold({2, 1}, 10);
  run.Lift();
  ASSERT_EQ(run.State().state, State::Game);
  TellFocus(false);
  run.Frames(1);
  EXPECT_EQ(run.State().state, State::LevelComplete);
}

TEST(LevelScreens, NorDoesHeLoseWhatStillFliesOrLiesUnderAPopup) {
  std::string withClock = kLevel;
  // The entry goes in front of another one and ends with a comma, so the text stays valid JSON.
  withClock.insert(withClock.find("\"body\""), "\"bonus\": 10, ");
  // The first pass has a bonus on the snake and loses focus a frame after the lift, the second has
  // the settings open for 20 frames by then. Either way the win counts at once, and its popup
  // still follows within five seconds.
  for (const bool isInSettings : {false, true}) {
    LevelRun run(isInSettings ? kLevel : withClock);
    run.Press({1, 0});
    run.Hold({2, 1}, 10);
    run.Lift();
    if (isInSettings) run.Click("Settings");
    run.Frames(isInSettings ? 20 : 1);
    TellFocus(false);
    run.Frames(1);
    EXPECT_EQ(run.State().state, State::LevelComplete);
    EXPECT_FALSE(HeartData::Get().loseHeartOnNewSession);
    if (isInSettings) run.Click("CloseButton");
    run.Frames(300);
    EXPECT_TRUE(FindObject("LevelComplete"));
  }
}

TEST(LevelScreens, NobodyRestartsBeforeTheFirstMove) {
  LevelRun run(kLevel);
  // A whole second passes first, to show that waiting alone does not enable the button.
  run.Frames(60);
  EXPECT_FALSE(FindObject("Restart")->GetInChildren<Button>()->interactable);
  run.Press({1, 0});
  run.Frames(2);
  EXPECT_TRUE(FindObject("Restart")->GetInChildren<Button>()->interactable);
}

// Each level sets how far they reach, for its own board.
TEST(LevelScreens, TheMenuHasItsOwnShadows) {
  {
    // The level is opened and closed again in its own block, so that the menu starts with whatever
    // shadow distance it left behind.
    LevelRun run("001");
  }
  MenuRun menu;
  // The distance has to reach from the camera at least as far as the origin.
  EXPECT_GT(RenderSettings::Current().shadowDistance, glm::length(Camera::Main()->transform().Position()));
}

}  // namespace
}  // namespace Game
