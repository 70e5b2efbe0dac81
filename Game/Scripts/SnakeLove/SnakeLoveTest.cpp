#include "Game/Scripts/SnakeLove/SnakeLove.h"

#include <gtest/gtest.h>

#include "tests/LevelRun.h"

namespace Game {
namespace {

// a and b look at each other; c only lies beside them, and d looks at a lock's snake.
TEST(SnakeLove, LastsAsLongAsTheHeadsAreNeighbours) {
  LevelRun run(R"({ "name": "Love", "time": 60, "difficulty": "Easy", "board": ["R.....", "......", "......", "......"],
    "legend": { "R": {"hole": "Red"} },
    "snakes": [ {"id": "a", "type": "Red", "body": "2,2 L"}, {"id": "b", "type": "Red", "body": "3,2 R"},
                {"id": "c", "type": "Red", "body": "2,1 L"}, {"id": "d", "type": "Red", "body": "2,0 L"},
                {"id": "e", "type": "Red", "frozen": 1, "body": "3,0 R"} ] })");
  SnakeLoveSystem& love = run.Driver().Systems().Get<SnakeLoveSystem>();
  const auto count = [&] {
    love.Update();
    return run.GetWorld().Q().Include<SnakeLoveComp>().NumberOfEntities();
  };
  EXPECT_EQ(count(), 1);
  EXPECT_TRUE(SnakeLoveSystem::IsLoveExists(run.GetWorld(), run.Snake("b"), run.Snake("a")));
  EXPECT_EQ(count(), 1);
  run.Drag("b.head 3,3");
  EXPECT_EQ(count(), 0);
}

}  // namespace
}  // namespace Game
