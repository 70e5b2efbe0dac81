/*
 * Starts a level with one to three scissors for each row of a table and checks the length of the
 * snake, the cell at 5,1, the level's time and that the fallen end goes away.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/TailCutter/TailCutter.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

struct Cut {
  int scissors = 1;
  // A head at 0,1 and five steps to the right make 6 cells, the last at 5,1.
  std::string_view body = "0,1 RRRRR", kind = "", over = "......";
  std::size_t left = 6;  // cells
  int becameClocks = 0;
};

TEST(TailCutter, LeavesThreeCellsAndWhoCannotBeCut) {
  constexpr int kTime = 60;
  // Here a pair takes 2 cells: 6 become 4, and the second pair stops at 3, the least that must
  // stay. A third finds nothing to cut and becomes a clock. The turret at 4 keeps 5 cells.
  for (const Cut& one :
       {Cut{.left = 4}, Cut{.body = "0,1 RRR", .left = 3}, Cut{.body = "0,1 RR", .left = 3, .becameClocks = 1},
        Cut{.scissors = 2, .left = 3}, Cut{.scissors = 3, .left = 3, .becameClocks = 1},
        Cut{.over = "C.....", .becameClocks = 1}, Cut{.over = "...S..", .becameClocks = 1},
        Cut{.kind = R"(, "hollow": [2])", .becameClocks = 1},
        Cut{.kind = R"(, "matryoshka": ["Blue"])", .becameClocks = 1}, Cut{.kind = R"(, "turret": 4)", .left = 5}}) {
    ActivatedBoosters::Instance().tailCutterBoosterCount = one.scissors;
    LevelRun run(fmt::format(
        R"({{ "name": "Cut", "time": {}, "difficulty": "Easy", "board": ["......", "......", "R....B"],
        "over": [["......", "{}", "......"]],
        "legend": {{ "R": {{"hole": "Red"}}, "B": {{"hole": "Blue"}}, "C": {{"crate": 1}}, "S": {{"smoke": true}} }},
        "snakes": [ {{"id": "a", "type": "Red", "body": "{}"{}}}, {{"id": "b", "type": "Blue", "body": "3,0 R"}} ] }})",
        kTime, one.over, one.body, one.kind));
    const std::size_t cells = run.Snake("a").GetComponent<SnakeComp>().pointsGrid.size();
    EXPECT_EQ(cells, one.left) << one.scissors << " for " << one.body << one.kind << " under " << one.over;
    // Free whenever the snake has fewer than 6 cells, be it from the start or by a cut.
    EXPECT_EQ(GameGrid(run.GetWorld()).IsEmpty({5, 1}), one.left < 6);
    const int brought = one.becameClocks * BoosterSettings::Get().timeBoosterDurationInSeconds;
    EXPECT_EQ(run.State().levelTimer.Duration(), static_cast<float>(kTime + brought));
    run.Frames(200);
    EXPECT_TRUE(run.GetWorld().Q().Include<SnakeCutPartComp>().IsEmpty()) << "the end that fell off is still there";
  }
}

}  // namespace
}  // namespace Game
