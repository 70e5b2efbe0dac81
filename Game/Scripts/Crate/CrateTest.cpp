/*
 * Small levels are played to see that a crate takes the place of what it covers, locks and hides
 * it, and gives it back after enough snakes have got home. They also cover things that vanish
 * below a crate, things that may not lie below one, and a snake under two crates. Rows of the
 * boards are written from the top down, so the last one has y 0.
 */
#include "Game/Scripts/Crate/Crate.h"

#include <gtest/gtest.h>

#include "Game/Scripts/BombHolderSnake/BombHolderSnake.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/SnakeLocking/SnakeLocking.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"
#include "Game/Scripts/TurretHolderSnake/TurretHolderSnake.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// A crate of two parts that touch at a corner, over the end of a snake, a hole and a free cell; beside it another one
// over stone walls.
constexpr auto kCrates = R"({ "name": "Crates", "time": 60, "difficulty": "Easy",
  "board": ["R.....B", ".......", ".......", ".....TS"],
  "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "S": {"stone": 1}, "T": {"stone": 2}, "C": {"crate": 2}, "D": {"crate": 2} },
  "over": [[".....CC", "....C..", ".......", ".....DD"]],
  "snakes": [ {"id": "a", "type": "Red", "body": "0,0 R"}, {"id": "b", "type": "Red", "body": "0,1 R"},
              {"id": "c", "type": "Blue", "body": "4,1 U"} ] })";

// The hole R is on 0,3, so a head that comes to 0,2 goes home at once. With b home the count falls
// from 2 to 1, with a home to 0.
TEST(Crate, LocksWhatLiesBelowUntilItBreaks) {
  LevelRun run(kCrates);
  const GridComp& grid = GameGrid(run.GetWorld());
  const Entity crate = grid.GetCell({4, 2});
  // This cell touches 4,2 just at a corner, yet both belong to one crate. The other crate, on 5,0
  // and 6,0, is apart from it.
  EXPECT_EQ(grid.GetCell({5, 3}), crate);
  EXPECT_EQ(grid.GetCell({6, 3}), crate);
  EXPECT_NE(grid.GetCell({6, 0}), crate);
  const auto& snake = run.Snake("c").GetComponent<SnakeInteractionComp>();
  EXPECT_FALSE(snake.inputLockers.IsOpen());
  // The hole on 6,3 and the tail of c on 4,2 are drawn as the crate, since it holds their cells.
  // The head of c on 4,1 is still seen.
  EXPECT_EQ(run.Board(), "O....##\n....#..\nbb..c..\naa...##\n");

  run.Drag("b.head 0,2");
  EXPECT_EQ(crate.GetComponent<CrateComp>().requiredSnakeCountText->text, "1");
  run.Drag("a.head 0,2");
  EXPECT_FALSE(crate.IsAlive());
  // The walls below the other one have fallen, one before it and one with it. They block nobody.
  EXPECT_EQ(run.Board(), "O.....O\n....c..\n....c..\n.......\n");
  EXPECT_TRUE(snake.inputLockers.IsOpen());
  // Proves that the snake can move again and that the hole on 6,3, which was below the crate as
  // well, takes her.
  run.Drag("c.head 5,3");
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
}

// Each level is parsed twice and differs just in where the crate lies, so the refusal can't come
// from anything else in it.
TEST(Crate, DoesNotLieOverWhatMoves) {
  for (const char* below : {R"("gate": "right", "length": 1)", R"("box": "x")", R"("vacuum": true)"}) {
    const auto level = [&](std::string_view over) {
      return fmt::format(R"({{ "name": "Below", "time": 60, "difficulty": "Easy", "board": ["RG..."],
        "legend": {{ "R": {{"hole": "Red"}}, "G": {{ {} }}, "C": {{"crate": 0}} }}, "over": [["{}"]],
        "snakes": [ {{"id": "a", "type": "Red", "body": "3,0 R"}} ] }})",
                         below, over);
    };
    // Here the crate lies on 3,0, over the head of the snake, which is allowed. One cell with G in
    // the other case makes the difference.
    EXPECT_NO_THROW(ParseLevel(level("...C."), "test"));
    EXPECT_THROW(ParseLevel(level(".C..."), "test"), JsonError) << below;
  }
}

// The first crate lies over her head with the crown and the key, the second one over the hole that she carries.
TEST(Crate, HidesWhatASnakeWearsAndLocksHerUntilTheLastOneIsGone) {
  // Snake a lies from 0,0 to 4,0, with her head on 0,0. The crate for one snake covers her cells 0
  // and 1, the crate for two covers her cell 4.
  LevelRun run(
      R"({ "name": "Lids", "time": 60, "difficulty": "Easy", "board": ["R......", ".......", ".......", "......."],
    "legend": { "R": {"hole": "Red"}, "C": {"crate": 1}, "D": {"crate": 2} }, "over": [[".......", ".......", ".......", "CC..D.."]],
    "snakes": [ {"id": "a", "type": "Red", "key": "k", "bomb": 99, "turret": 3, "carries": "Red", "body": "0,0 RRRR"},
                {"id": "b", "type": "Red", "body": "0,2 R"}, {"id": "c", "type": "Red", "lock": "k", "body": "4,2 R"},
                {"id": "d", "type": "Red", "body": "2,3 R"} ] })");
  // What she wears is shown or hidden as frames go by, so one has to pass before it is looked at.
  run.Frames(1);
  const Entity snake = run.Snake("a");
  const GameObject& key = GetGameObject(snake.GetComponent<KeyHolderSnakeComp>().keyEntity);
  const SnakeBombComp& bomb = snake.GetComponent<BombHolderSnakeComp>().bombEntity.GetComponent<SnakeBombComp>();
  EXPECT_FALSE(key.ActiveInHierarchy());
  EXPECT_FALSE(bomb.model->ActiveInHierarchy());
  EXPECT_TRUE(bomb.timerText->Owner().ActiveInHierarchy()) << "its seconds count";
  EXPECT_TRUE(GetGameObject(snake.GetComponent<TurretHolderComp>().turretEntity).ActiveInHierarchy());
  // One is home: the crate over her head breaks, and the other one goes down from 2 to 1.
  run.Drag("b.head 0,2");
  run.Frames(1);
  EXPECT_TRUE(key.ActiveInHierarchy());
  EXPECT_TRUE(bomb.model->ActiveInHierarchy());
  // Her head is in the open and can be seen, but cell 4 is still covered, and one covered cell
  // locks all of her.
  EXPECT_FALSE(run.CanTake("a", SnakePartType::Start));
  // The second to get home, through the hole on 0,3 from its side, and so the last crate breaks.
  run.Drag("d.head 1,3");
  EXPECT_TRUE(run.CanTake("a", SnakePartType::Start));
}

}  // namespace
}  // namespace Game
