/*
 * Plays a level with two mothers and checks that the red one stays out of her hole until both red
 * babies are fetched, while the blue baby doesn't hold her back.
 */
#include "Game/Scripts/MotherSnake/MotherSnake.h"

#include <gtest/gtest.h>

#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_WAITS_FOR(BabySnakeMoveToMotherSnakeComp)

TEST(MotherSnake, GoesHomeWithAllHerBabies) {
  LevelRun run(R"({ "name": "Nest", "time": 60, "difficulty": "Easy", "board": ["R....", ".....", "m...b", ".m..B"],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "m": {"baby": "Red"}, "b": {"baby": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "mother": true, "body": "1,2 RR"},
                {"id": "b", "type": "Blue", "mother": true, "body": "4,3 L"} ] })");
  // The body now covers 0,2 to 2,2 and touches only the baby at 0,1. The one at 1,0 waits until
  // the tail comes to 1,1.
  run.Drag("a.head 0,2");
  ASSERT_TRUE(run.Snake("a").IsAlive());
  EXPECT_EQ(run.Board(), "O..bb\naaa..\n....#\n.#..O\n");  // hers beside her body have jumped
  const auto& mother = run.Snake("a").GetComponent<MotherSnakeComp>();
  EXPECT_EQ(mother.haveBabySnakeCount, 1);
  EXPECT_TRUE(mother.babySnakeNestEntity.GetComponent<BabySnakeNestComp>().insideBabyDataArray[0].babyGo->ActiveSelf());

  run.Drag("a.tail 1,1");
  run.Drag("a.head 0,2");
  EXPECT_FALSE(run.Snake("a").IsAlive()) << run.Board();
  EXPECT_EQ(run.Board(), "O..bb\n.....\n....#\n....O\n");
}

}  // namespace
}  // namespace Game
