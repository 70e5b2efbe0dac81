/*
 * Plays one level with a spawner of three holes and a snake for each, and checks that the holes
 * come in order on the same cell, that a growing hole takes nobody, and that the spawner goes with
 * its last hole.
 */
#include "Game/Scripts/HoleSpawner/HoleSpawner.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

TEST(HoleSpawner, BringsOneHoleAfterTheOther) {
  LevelRun run(R"({ "name": "Queue", "time": 60, "difficulty": "Easy", "board": ["..S..", ".....", "....."],
    "legend": { "S": {"spawner": ["Red", "Blue", "Red"]} },
    "snakes": [ {"id": "a", "type": "Red", "body": "0,0 R"}, {"id": "b", "type": "Blue", "body": "4,0 L"},
                {"id": "c", "type": "Red", "body": "0,1 R"} ] })");
  // The cell is read anew at each call, because a different hole entity stands there after each
  // spawn.
  const auto hole = [&] { return GameGrid(run.GetWorld()).GetCell({2, 2}); };
  const auto type = [&] { return hole().GetComponent<HoleComp>().type; };
  const Entity spawner = run.GetWorld().Q().Include<HoleSpawnerComp>().Singleton();
  EXPECT_EQ(type(), TovriType::Red);
  run.Press({0, 0});
  run.Hold({2, 1}, 10);
  while (!hole().HasComponent<NewSpawningHoleComp>()) run.Frames(1);
  EXPECT_EQ(type(), TovriType::Blue);
  // One more red hole is still in the queue, so the spawner has to stay.
  EXPECT_TRUE(spawner.IsAlive());
  EXPECT_FALSE(hole().GetComponent<HoleInteractionComp>().CanEnterSnake());  // it still grows
  run.Lift();
  run.Frames(60);
  EXPECT_TRUE(hole().GetComponent<HoleInteractionComp>().CanEnterSnake());
  run.Drag("b.head 2,1");
  run.Frames(3);
  EXPECT_EQ(type(), TovriType::Red);
  // The last hole has only just come out, and the spawner is already gone.
  EXPECT_FALSE(spawner.IsAlive());
  run.Frames(60);
  run.Drag("c.head 2,1");
  run.Frames(3);
  EXPECT_TRUE(hole().IsNull());
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
}

}  // namespace
}  // namespace Game
