/*
 * Checks the text of the clock, when its warning comes, goes and can be heard, and what a freeze
 * holds back. The tests build a level with a chosen time, start it by pressing the snake and then
 * set or read the timers directly.
 */
#include <gtest/gtest.h>

#include "Game/Scripts/BombHolderSnake/BombHolderSnake.h"
#include "Game/Scripts/FreezeTimeTool/FreezeTimeTool.h"
#include "Game/Scripts/LevelTimer/LevelTimerSystem.h"
#include "core/Sound.h"
#include "core/ui/Popups.h"
#include "engine/Templates.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// The braces of the JSON are doubled because fmt takes a single pair as the place for a value,
// here the seconds.
std::string LevelOf(int seconds) {
  return fmt::format(R"({{ "name": "Clock", "time": {}, "difficulty": "Easy", "board": ["....R", "....."],
    "legend": {{ "R": {{"hole": "Red"}} }}, "snakes": [ {{"id": "a", "type": "Red", "body": "1,0 L"}} ] }})",
                     seconds);
}

LevelTimerComp& Display(const LevelRun& run) {
  return run.GetWorld().Q().Singleton<LevelTimerComp>().Get<LevelTimerComp>();
}
bool IsWarning(const LevelRun& run) {
  return Display(run).timerSoundEntity.IsAlive();
}

TEST(LevelTimer, ShowsWholeSecondsAndWarnsInTheLastThirty) {
  struct Case {
    float left;
    const char* text;
    bool warns;
  };
  LevelRun run(LevelOf(100));
  run.Press({1, 0});
  Timer& timer = run.GetWorld().GetInjection<LevelState>()->levelTimer;
  for (const Case& one :
       {Case{75.9f, "01:15", false}, {30.2f, "00:30", false}, {29.9f, "00:29", true}, {0.4f, "00:00", true}}) {
    // Sets the time passed, so 75.9 left means 24.1 gone. The two frames that follow take about
    // 0.03 seconds, too little to move a case over its limit: 30.2 already reads 00:30 but does
    // not warn yet.
    timer.timer = 100 - one.left;
    run.Frames(2);
    EXPECT_EQ(Display(run).levelTimerText->text, one.text);
    EXPECT_EQ(IsWarning(run), one.warns) << one.left;
  }
  // From about 0.4 seconds the clock goes to more than 60, so the warning has to stop.
  LevelTimerSystem::IncreaseLevelTime(run.GetWorld(), 60);
  LevelTimerSystem::AddLevelTimerToCollectTimeAnimation(run.GetWorld());
  run.Frames(2);
  EXPECT_FALSE(IsWarning(run));
}

TEST(LevelTimer, FrozenTimeHoldsBombsToo) {
  LevelRun run(LevelOf(100));
  LevelState& level = *run.GetWorld().GetInjection<LevelState>();
  level.freezeTimer = Timer(10);
  const Entity bomb = Instantiate(run.GetWorld(), *FindTemplate("SnakeBomb"));
  bomb.GetComponent<SnakeBombComp>().bombTimer = Timer(20);
  const auto bombTimer = [&] { return bomb.GetComponent<SnakeBombComp>().bombTimer.TimePassed(); };
  run.Press({1, 0});
  run.Frames(60);
  // Both timers began at zero and run in the same Update, so after a second they agree.
  EXPECT_NEAR(bombTimer(), level.levelTimer.TimePassed(), 0.001f);
  const float before = bombTimer();
  run.GetWorld().CreateEntity(TimeFrozenComp());
  run.Frames(60);
  EXPECT_EQ(bombTimer(), before);
  EXPECT_NEAR(level.levelTimer.TimePassed(), before, 0.001f);
  // The freeze timer got the 60 frames that the others missed, give or take one.
  EXPECT_NEAR(level.freezeTimer.TimePassed(), 1, 0.02f);
}

TEST(LevelTimer, AShortLevelWarnsOnlyOnceItIsPlayed) {
  LevelRun run(LevelOf(20));
  run.Frames(5);
  // The sound entity exists as soon as the warning is due, so being heard has to be asked of the
  // audio source itself.
  const auto isHeard = [&] {
    return Display(run).timerSoundEntity.GetComponent<AudioSourceComp>().audioSource->IsPlaying();
  };
  ASSERT_TRUE(IsWarning(run));
  EXPECT_FALSE(isHeard());
  run.Press({1, 0});
  EXPECT_TRUE(isHeard());

  const float before = run.State().levelTimer.TimePassed();
  const Entity popup = run.GetWorld().CreateEntity(UI::PopupComp());
  run.Frames(30);
  EXPECT_FALSE(isHeard());
  // The pause may take a frame or two to set in. Without it the 30 frames would add half a second.
  EXPECT_LT(run.State().levelTimer.TimePassed() - before, 0.05f);
  popup.Destroy();
  run.Frames(2);
  EXPECT_TRUE(isHeard());
}

}  // namespace
}  // namespace Game
