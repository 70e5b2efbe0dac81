/*
 * Plays a level with two snakes by simulated touches and looks at what the tutorial lets through.
 * The first test tries wrong touches before right ones, so an unchanged board shows the refusal,
 * and then follows hand and texts until both snakes are home. The second fails the level on
 * purpose, buys more time and expects the untaught snake to obey as well.
 */
#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "Game/Scripts/SnakeMovement/SnakeWalker.h"
#include "core/Sound.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

std::string LevelTaughtBy(const std::string& end) {
  // The body "1,3 DD" covers 1,3, 1,2 and 1,1, so the head is at the top and the tail at 1,1,
  // which is where the cases press.
  return R"({ "name": "Two snakes", "time": 60, "difficulty": "Easy",
    "board": ["R...B", ".....", ".....", ".....", "R...B"], "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "body": "1,3 DD", "tutorial": ")" +
         end + R"("}, {"id": "b", "type": "Blue", "body": "3,3 DD"} ],
    "tutorial": {"text": "Pull", "text2": "Go on", "path": ["1,3", "0,3"]} })";
}

TEST(TutorialSnake, OnlyTheRightEndOfTheRightSnakeCanBePulledUntilOneIsHome) {
  struct Case {
    std::string taught;
    Vec2i rightEnd;
    std::string wrongEnd, rightDrag, otherDrag;
  };
  // Each drag ends next to a hole of the snake's own colour, as a.tail on 0,1 beside the red hole
  // at 0,0. Without the tutorial the refused ones would bring a snake home.
  for (const Case& one : {Case{"head", {1, 3}, "a.tail 0,1", "a.head 0,3", "b.head 4,3"},
                          Case{"tail", {1, 1}, "a.head 0,3", "a.tail 0,1", "b.tail 4,1"}}) {
    LevelRun run(LevelTaughtBy(one.taught));
    const std::string before = run.Board();
    run.Drag(one.wrongEnd);
    run.Drag(one.otherDrag);
    EXPECT_EQ(run.Board(), before) << one.taught;
    EXPECT_FALSE(run.State().levelStarted);
    const GameObject& hand = *FindObject("Hand")->FindChild("Finger");
    EXPECT_TRUE(hand.ActiveSelf());
    EXPECT_TRUE(FindObject("Text"));

    run.Press(one.rightEnd);
    EXPECT_FALSE(hand.ActiveSelf()) << "the player needs no other hand now";
    run.Lift();
    EXPECT_TRUE(hand.ActiveSelf());

    run.Drag(one.rightDrag);
    run.Frames(1);
    EXPECT_EQ(run.State().completedSnakeCount, 1);
    EXPECT_FALSE(hand.ActiveSelf());
    EXPECT_FALSE(FindObject("Text"));
    EXPECT_TRUE(FindObject("Text2"));
    run.Drag(one.otherDrag);
    EXPECT_EQ(run.State().completedSnakeCount, 2);
    run.Frames(2);
    EXPECT_FALSE(FindObject("Text2")) << "all is learned";
  }
}

// Time ran out in it, and the player has bought more: his own finger is all that counts now.
TEST(TutorialSnake, RefusesNobodyAfterTimeWasBought) {
  CurrencyData::Get().goldCoin = 1000;
  LevelRun run(LevelTaughtBy("head"));
  run.Press({1, 3});
  run.Lift();
  LevelEndDetectionSystem::ForceFail(run.GetWorld());
  run.Frames(90);
  run.Click("playOnButton");
  run.Frames(30);
  run.Press({3, 3});
  run.Frames(1);
  EXPECT_FALSE(FindObject("Hand")->FindChild("Finger")->ActiveSelf());
  bool isRefused = false;
  // A refusal shows as a sound made from the blocked-snake prefab, so it is looked for right after
  // the frame that handles the press.
  run.GetWorld().Q().For([&](const AudioSourceComp& sound) {
    isRefused |= sound.prefab == run.GetWorld().GetInjection<PrefabReferences>()->snakeBlockedSoundEntityPrefab.Get();
  });
  EXPECT_FALSE(isRefused);
  EXPECT_TRUE(run.Snake("b").HasComponent<SnakeWalkerFollowerComp>());
}

}  // namespace
}  // namespace Game
