/*
 * Sends two red snakes home next to a wall with a count of two and follows its look, its number
 * and its cell until it is gone.
 */
#include "Game/Scripts/StoneWall/StoneWall.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Level/GameGrid.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

TEST(StoneWall, LosesStonesUntilItFalls) {
  // The blue snake stays on the board, so the level isn't over when the wall falls.
  LevelRun run(R"({ "name": "Stones", "time": 60, "difficulty": "Easy", "board": ["R.S.B", ".....", "....."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "S": {"stone": 2} },
    "snakes": [ {"id": "a", "type": "Red", "body": "0,0 R"}, {"id": "b", "type": "Red", "body": "0,1 R"},
                {"id": "c", "type": "Blue", "body": "3,0 R"} ] })");
  const Entity wall = GameGrid(run.GetWorld()).GetCell({2, 2});
  // Gives one digit for each model, 1 for the visible one, and then the counter. 1001 is the first
  // model with a count of 1.
  const auto looks = [&] {
    std::string shown;
    for (const Ref<GameObject>& look : wall.GetComponent<StoneWallComp>().modelsByHealth)
      shown += look->ActiveSelf() ? '1' : '0';
    return shown + wall.GetComponent<StoneWallComp>().counterText->text;
  };
  EXPECT_EQ(looks(), "0012");
  run.Drag("b.head 0,1");
  EXPECT_EQ(looks(), "1001");
  run.Drag("a.head 0,1");
  EXPECT_TRUE(GameGrid(run.GetWorld()).IsEmpty({2, 2}));  // free at once, though it still shrinks
  run.Frames(30);
  EXPECT_FALSE(wall.IsAlive());
}

}  // namespace
}  // namespace Game
