#include <gtest/gtest.h>

#include "Game/Scripts/Crate/Crate.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/HollowSnake/HollowSnake.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/SkateSnake/SkateSnake.h"
#include "engine/Random.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// Kinds of all sorts, several on one snake. Whoever adds a kind gives it to somebody.
constexpr auto kMixed = R"({ "name": "Everybody", "time": 3000, "difficulty": "Easy",
  "board": ["RBGYWN.N", "........", "........", "........", "........", "F.......", "........", ".......T"],
  "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "G": {"hole": "Green"}, "Y": {"hole": "Yellow"},
              "W": {"bucket": true}, "F": {"fireworkWall": true}, "N": {"ribbon": true}, "T": {"spool": ["k"]},
              "C": {"crate": 2} },
  "over": [["........", "........", "........", "........", "........", "........", "........", "....CC.."]],
  "snakes": [ {"id": "a", "type": "Red", "sliced": "front", "masked": true, "bomb": 2000, "body": "0,6 D"},
              {"id": "b", "type": "Red", "sliced": "back", "masked": true, "body": "2,5 U"},
              {"id": "c", "type": "Blue", "sliced": "front", "hidden": 2, "body": "6,6 D"},
              {"id": "d", "type": "Blue", "sliced": "back", "dirty": true, "frozen": 1, "body": "7,5 U"},
              {"id": "e", "type": "Yellow", "frozen": 2, "headOnly": true, "bonus": 10, "body": "0,4 RR"},
              {"id": "f", "type": "Yellow", "straight": true, "hidden": 1, "body": "0,3 RR"},
              {"id": "g", "type": "Green", "dirty": true, "firework": true, "body": "4,4 DR"},
              {"id": "h", "type": "Green", "masked": true, "straight": true, "bomb": 1000, "body": "3,2 RR"},
              {"id": "i", "type": "Red", "frozen": 3, "hidden": 2, "body": "3,0 RR"},
              {"id": "j", "type": "Blue", "bonus": 5, "body": "1,0 R"},
              {"id": "k", "type": "Green", "scissors": true, "body": "7,2 D"},
              {"id": "l", "type": "Yellow", "worker": [1], "body": "6,3 U"} ] })";

// Those that reach over the board.
constexpr auto kReaching = R"({ "name": "Crowd", "time": 3000, "difficulty": "Easy",
  "board": ["RB....GY", "........", "m..s...M", "........", "........", "........", "m......S", "........"],
  "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "G": {"hole": "Green"}, "Y": {"hole": "Yellow"},
              "m": {"baby": "Red"}, "s": {"spool": ["c", "d"]}, "S": {"spool": ["e"]}, "M": {"smoke": true}, "C": {"crate": 1} },
  "over": [["........", "........", "........", "........", "........", "........", "........", "CC......"]],
  "snakes": [ {"id": "a", "type": "Red", "mother": true, "worker": [1], "body": "1,3 RR"},
              {"id": "b", "type": "Blue", "carries": "Mint", "bomb": 1500, "body": "0,0 RRR"},
              {"id": "c", "type": "Green", "body": "1,5 R"},
              {"id": "d", "type": "Yellow", "worker": [2], "body": "6,5 LL"},
              {"id": "e", "type": "Yellow", "medic": 1, "body": "4,1 RR"},
              {"id": "f", "type": "Green", "medic": 1, "masked": true, "body": "7,3 U"},
              {"id": "g", "type": "Blue", "sick": true, "frozen": 1, "body": "5,3 U"},
              {"id": "h", "type": "Red", "sick": true, "worker": [1], "body": "5,0 R"},
              {"id": "i", "type": "Mint", "body": "2,1 R"} ] })";

// Those that are more than one.
constexpr auto kManifold = R"({ "name": "Heap", "time": 3000, "difficulty": "Easy",
  "board": ["RBGYT...", "........", "........", "........", "........", "........", "........", "........"],
  "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "G": {"hole": "Green"}, "Y": {"hole": "Yellow"},
              "T": {"turretTarget": true}, "S": {"skate": true} },
  "over": [["........", "........", "........", "........", "........", "........", "........", ".....SS."]],
  "links": ["c.tail d.head"],
  "snakes": [ {"id": "a", "type": "Red", "stacked": ["Blue", "Green"], "rope": 3, "body": "0,0 RRR"},
              {"id": "b", "type": "Blue", "matryoshka": ["Red"], "body": "0,2 RR"},
              {"id": "c", "type": "Green", "body": "4,2 R"},
              {"id": "d", "type": "Green", "body": "6,2 R"},
              {"id": "e", "type": "Yellow", "royal": true, "body": "0,4 R"},
              {"id": "f", "type": "Red", "key": "k", "body": "3,4 R"},
              {"id": "g", "type": "Blue", "lock": "k", "body": "6,4 R"},
              {"id": "h", "type": "Yellow", "hollow": [1], "body": "5,5 LL"},
              {"id": "i", "type": "Green", "turret": 1, "body": "7,5 U"},
              {"id": "j", "type": "Blue", "stacked": ["Red"], "body": "5,0 R"} ] })";

bool MayHold(Entity holder, Entity snake, int index) {
  if (snake.HasComponent<HollowSnakeComp>()) {
    const std::vector<int>& gaps = snake.GetComponent<HollowSnakeComp>().spaceIndexList;
    if (std::ranges::find(gaps, index) != gaps.end()) return true;
  }
  return holder == snake || holder.HasComponent<CrateComp>() || holder.HasComponent<HoleComp>() ||
         holder.HasComponent<SkateComp>();
}

TEST(SnakeKinds, StandWildTouchesTogether) {
  for (int game = 0; game < 9; ++game) {
    LevelRun run(std::array{kMixed, kReaching, kManifold}[static_cast<std::size_t>(game % 3)]);
    const GridComp grid = GameGrid(run.GetWorld());
    RandomGenerator random(game);
    const auto anywhere = [&] { return Vec2i(random.Range(0, 8), random.Range(0, 8)); };
    for (int drag = 0; drag < 60; ++drag) {
      run.Press(anywhere());
      for (int i = random.Range(0, 5); i >= 0; --i) run.Hold(anywhere(), random.Range(1, 30));
      run.Lift();
      run.GetWorld().Q().Exclude<SnakeMoveToHoleComp>().For([&](Entity entity, const SnakeComp& snake) {
        for (int i = 0; i < static_cast<int>(snake.pointsGrid.size()); ++i) {
          const Entity holder = grid.GetCell(snake.pointsGrid[static_cast<std::size_t>(i)]);
          EXPECT_TRUE(MayHold(holder, entity, i)) << run.Board();
        }
      });
      for (const Entity& holder : grid.gridContainer->cells)
        ASSERT_TRUE(holder.IsNull() || holder.IsAlive()) << "somebody gone still holds a cell\n" << run.Board();
    }
  }
}

}  // namespace
}  // namespace Game
