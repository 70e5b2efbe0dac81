#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Game/Scripts/Booster/Booster.h"
#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/TailCutter/TailCutter.h"
#include "Game/Scripts/TurretHolderSnake/TurretHolderSnake.h"
#include "core/Coroutines.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

constexpr int kTime = 60;

struct Cut {
  int scissors = 1;
  std::string_view body, over = "";
  int length = 0;          // what is left of it
  int scissorsInVain = 0;  // became clocks
};

TEST(TailCutter, CutsDownToThreeCells) {
  for (const Cut& one :
       {Cut{.body = "0,1 RRRRR", .length = 4}, Cut{.body = "0,1 RRR", .length = 3},
        Cut{.body = "0,1 RR", .length = 3, .scissorsInVain = 1}, Cut{.scissors = 2, .body = "0,1 RRRRR", .length = 3},
        Cut{.scissors = 3, .body = "0,1 RRRRR", .length = 3, .scissorsInVain = 1},
        Cut{.body = "0,1 RRRRR", .over = "C.....", .length = 6, .scissorsInVain = 1},
        Cut{.body = "0,1 RRRRR", .over = "...S..", .length = 6, .scissorsInVain = 1}}) {
    ActivatedBoosters::Instance().tailCutterBoosterCount = one.scissors;
    LevelRun run(fmt::format(R"({{ "name": "Cut", "time": {}, "difficulty": "Easy", "board": ["R.....", "......"],
      "over": [["......", "{}"]], "legend": {{ "R": {{"hole": "Red"}}, "C": {{"crate": 1}}, "S": {{"smoke": true}} }},
      "snakes": [ {{"id": "a", "type": "Red", "body": "{}"}} ] }})",
                             kTime, one.over.empty() ? "......" : one.over, one.body));
    const std::vector<Vec2i>& cells = run.Snake("a").GetComponent<SnakeComp>().pointsGrid;
    EXPECT_EQ(cells.size(), static_cast<std::size_t>(one.length)) << one.scissors << " for " << one.body;
    EXPECT_EQ(GameGrid(run.GetWorld()).IsEmpty({5, 1}), one.length < 6);
    const int brought = one.scissorsInVain * BoosterSettings::Get().timeBoosterDurationInSeconds;
    EXPECT_EQ(run.State().levelTimer.Duration(), static_cast<float>(kTime + brought));
    run.Frames(200);
    EXPECT_TRUE(run.GetWorld().Q().Include<SnakeCutPartComp>().IsEmpty()) << "the end that fell off is still there";
  }
}

TEST(TailCutter, SparesTheCellWithTheCrossbow) {
  LevelRun run(R"({ "name": "Cut", "time": 60, "difficulty": "Easy", "board": ["R.....", "......"],
    "legend": { "R": {"hole": "Red"} }, "snakes": [ {"id": "a", "type": "Red", "body": "0,1 RRRRR"} ] })");
  const Entity snake = run.Snake("a");
  snake.AddComponent(TurretHolderComp{.snakePartIndex = 4});
  auto& intro = run.Driver().Systems().Get<BoosterLevelIntroSystem>();
  StartCoroutine(run.GetWorld(), intro.BoosterSpawnR(0, 1));
  run.Frames(400);
  EXPECT_EQ(snake.GetComponent<SnakeComp>().pointsGrid.size(), 5u);
}

}  // namespace
}  // namespace Game
