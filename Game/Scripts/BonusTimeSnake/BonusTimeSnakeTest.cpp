/*
 * Sends a bonus snake home beside a snake with a bomb, and checks that the extra time arrives only
 * with the clock, at the level and at the bomb alike.
 */
#include "Game/Scripts/BonusTimeSnake/BonusTimeSnake.h"

#include <gtest/gtest.h>

#include "Game/Scripts/BombHolderSnake/BombHolderSnake.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_WAITS_FOR(BonusTimeCollectingComp)

TEST(BonusTimeSnake, TheLevelWaitsForItsTimeAndBombsGetItToo) {
  LevelRun run(R"({ "name": "Bonus", "time": 10, "difficulty": "Easy", "board": ["R.B", "...", "..."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "bonus": 15, "body": "0,0 R"}, {"id": "b", "type": "Blue", "bomb": 9, "body": "2,0 U"} ] })");
  const Entity bomb = run.Snake("b").GetComponent<BombHolderSnakeComp>().bombEntity;
  run.Press({0, 0});
  run.Hold({0, 1}, 10);
  // The clock is still in the air, so the level has its old 10 seconds.
  EXPECT_EQ(run.State().collectingTimeCount, 1);
  EXPECT_EQ(run.State().levelTimer.Duration(), 10);
  run.Frames(60);
  EXPECT_EQ(run.State().collectingTimeCount, 0);
  // Both gain the same 15 seconds: 10 become 25, and the bomb's 9 become 24.
  EXPECT_EQ(run.State().levelTimer.Duration(), 25);
  EXPECT_EQ(bomb.GetComponent<SnakeBombComp>().bombTimer.Duration(), 24);
}

}  // namespace
}  // namespace Game
