/*
 * Plays a level with a snake of three cells that needs two others home, and checks the number, the
 * melting and that the snake can then be taken.
 */
#include "Game/Scripts/FrozenSnake/FrozenSnake.h"

#include <gtest/gtest.h>

#include "tests/LevelRun.h"

namespace Game {
namespace {

DRAG_WAITS_FOR(MeltSnakeIceComp)

TEST(FrozenSnake, MeltsBlockByBlockWhenTwoOthersAreHome) {
  LevelRun run(R"({ "name": "Ice", "time": 60, "difficulty": "Easy", "board": ["R.B", "...", "...", "..."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"} },
    "snakes": [ {"id": "a", "type": "Red", "body": "0,1 D"}, {"id": "b", "type": "Blue", "frozen": 2, "body": "2,2 DD"},
                {"id": "c", "type": "Red", "body": "1,1 D"} ] })");
  const Entity frozen = run.Snake("b");
  // A copy, since the component is gone once the ice has melted. "2,2 DD" covers three cells,
  // hence three blocks.
  const std::vector<Entity> ice = frozen.GetComponent<FrozenSnakeComp>().iceEntities;
  const Ref<TextMesh> counter = ice.at(0).GetComponent<IceBlockComp>().counterText;
  ASSERT_EQ(ice.size(), 3u);
  EXPECT_EQ(counter->text, "2");
  // The input lock is what counts: the head is at 2,2, right below the blue hole at 2,3.
  EXPECT_FALSE(run.CanTake("b", SnakePartType::Start));  // though it lies at its hole

  run.Drag("a.head 0,2");
  EXPECT_EQ(counter->text, "1");
  // The second snake home brings the count to zero, which starts the melting.
  run.Drag("c.head 0,2");
  EXPECT_FALSE(ice.front().IsAlive());
  EXPECT_FALSE(frozen.HasComponent<FrozenSnakeComp>());
  // No step is needed; with the lock gone, taking the head where it lies sends the snake home.
  run.Drag("b.head 2,2");
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete);
}

}  // namespace
}  // namespace Game
