/*
 * Runs small levels with boosters activated beforehand and checks how they lengthen the timers.
 * The boosters go into the ActivatedBoosters singleton before LevelRun is built, because a level
 * takes them from there as it begins.
 */
#include <gtest/gtest.h>

#include "Game/Scripts/BombHolderSnake/BombHolderSnake.h"
#include "Game/Scripts/Booster/Booster.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

TEST(BoosterIntro, ClocksBringTimeToTheLevelAndItsBombs) {
  ActivatedBoosters::Instance().ActivateBoosterWithCount(BoosterType::TimeBooster, 2);
  constexpr auto kLevel = R"({ "name": "Time", "time": 30, "difficulty": "Easy", "board": ["R..", "...", "..."],
    "legend": { "R": {"hole": "Red"} }, "snakes": [ {"id": "a", "type": "Red", "bomb": 9, "body": "2,0 L"} ] })";
  // Both clocks count: were the setting 10 seconds, the level would start with 30 + 20 = 50 and
  // the bomb with 9 + 20 = 29.
  const float brought = 2 * static_cast<float>(BoosterSettings::Get().timeBoosterDurationInSeconds);
  LevelRun run(kLevel);
  EXPECT_EQ(run.State().levelTimer.Duration(), 30 + brought);
  const Entity bomb = run.Snake("a").GetComponent<BombHolderSnakeComp>().bombEntity;
  EXPECT_EQ(bomb.GetComponent<SnakeBombComp>().bombTimer.Duration(), 9 + brought);
  EXPECT_FALSE(BoosterLevelIntroSystem::IsAnyBoosterActive(run.GetWorld()));

  // Nothing is activated before this second run, so extra time here could only be left over from
  // the first.
  LevelRun again(kLevel);
  EXPECT_EQ(again.State().levelTimer.Duration(), 30) << "they were chosen for one level only";
}

TEST(BoosterIntro, ScissorsThatFindNoSnakeBringTimeAndSayWhy) {
  ActivatedBoosters::Instance().ActivateBoosterWithCount(BoosterType::TailCutterBooster, 2);
  LevelRun run(R"({ "name": "Short", "time": 30, "difficulty": "Easy", "board": ["R..", "...", "..."],
    "legend": { "R": {"hole": "Red"} }, "snakes": [ {"id": "a", "type": "Red", "body": "2,0 L"} ] })");
  EXPECT_EQ(run.State().levelTimer.Duration(),
            30 + 2 * static_cast<float>(BoosterSettings::Get().timeBoosterDurationInSeconds));
  EXPECT_TRUE(FindObject("NoSnakeToCut"));
  // The notice has to go by itself, as nothing is tapped in these frames.
  run.Frames(180);
  EXPECT_FALSE(FindObject("NoSnakeToCut"));
}

}  // namespace
}  // namespace Game
