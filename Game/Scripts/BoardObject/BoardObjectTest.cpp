#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/PickerTool/PickerTool.h"
#include "engine/Random.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// What happens when a snake of each kind meets a thing of the board. Whoever adds a kind adds its row.
struct Meeting {
  std::string_view kind;
  bool afterCrate = true;  // can be taken when the crate over it has broken: one other snake is home then
  bool afterSmoke = true;  // when the dust is gone: nobody is home
  bool eats = true;        // an apple of its colour, which lies above its head
  bool isCut = true;       // by the scissors of a booster
  std::string_view thing = R"("stone": 0)";  // what the kind needs on the board
  bool isCarried = true;                     // by the glove, and gets home so
};
constexpr Meeting kMeetings[] = {
    {""},  // an ordinary one
    {R"(, "frozen": 1)", .afterSmoke = false, .eats = false, .isCut = false, .isCarried = false},
    {R"(, "frozen": 2)", .afterCrate = false, .afterSmoke = false, .eats = false, .isCut = false, .isCarried = false},
    {R"(, "bomb": 60)"},
    {R"(, "bonus": 20)"},
    {R"(, "hidden": 1)", .isCarried = false},
    {R"(, "masked": true)"},
    {R"(, "headOnly": true)"},
    {R"(, "straight": true)", .eats = false, .isCarried = false},  // it lies across
    {R"(, "dirty": true)", .thing = R"("bucket": true)", .isCarried = false},
    {R"(, "firework": true)", .thing = R"("fireworkWall": true)"},
    {R"(, "worker": [1])", .isCut = false},
    {"", .isCut = false, .thing = R"("spool": ["a"])"},
    {R"(, "scissors": true)", .thing = R"("ribbon": true)"},
    {R"(, "mother": true)", .thing = R"("baby": "Red")", .isCarried = false},
    {R"(, "stacked": ["Blue"])"},
    {R"(, "royal": true)", .afterCrate = false},  // nobody else gets home before it
    {R"(, "turret": 1)", .thing = R"("turretTarget": true)", .isCarried = false},
    {R"(, "lock": "k")", .eats = false, .isCarried = false},  // without a key it opens soon
};

std::string Level(const Meeting& one, std::string_view over, std::string_view body = "1,1 R") {
  return fmt::format(R"({{ "name": "Meeting", "time": 60, "difficulty": "Easy",
    "board": ["R...BT", "......", "......", "V....T"], "over": [["......"{}]],
    "legend": {{ "R": {{"hole": "Red"}}, "B": {{"hole": "Blue"}}, "V": {{"vacuum": true}}, "T": {{{}}},
                "C": {{"crate": 1}}, "S": {{"smoke": true}}, "A": {{"apple": "Red"}} }},
    "snakes": [ {{"id": "a", "type": "Red", "body": "{}"{}}}, {{"id": "b", "type": "Blue", "body": "4,0 L"}},
                {{"id": "c", "type": "Blue", "body": "4,1 L"}} ] }})",
                     over, one.thing, body, one.kind);
}

TEST(BoardObject, MeetsEveryKindOfSnake) {
  for (const Meeting& one : kMeetings) {
    LevelRun crate(Level(one, R"(, "......", ".CC...", "......")"));
    EXPECT_FALSE(crate.CanTake("a", SnakePartType::Start)) << one.kind;
    crate.Drag("c.head 4,2");
    EXPECT_EQ(crate.CanTake("a", SnakePartType::Start), one.afterCrate) << one.kind;

    LevelRun smoke(Level(one, R"(, "......", ".S....", "......")"));
    EXPECT_FALSE(smoke.CanTake("a", SnakePartType::Start)) << one.kind;
    smoke.Drag("0,0 1,0");
    EXPECT_EQ(smoke.CanTake("a", SnakePartType::Start), one.afterSmoke) << one.kind;

    LevelRun apple(Level(one, R"(, ".A....", "......", "......")"));
    apple.Drag("a.head 1,2");
    EXPECT_EQ(apple.Snake("a").GetComponent<SnakeComp>().pointsGrid.size(), one.eats ? 3u : 2u) << one.kind;

    ActivatedBoosters::Instance().tailCutterBoosterCount = 1;
    LevelRun scissors(Level(one, R"(, "......", "......", "......")", "1,2 RRR"));
    EXPECT_EQ(scissors.Snake("a").GetComponent<SnakeComp>().pointsGrid.size(), one.isCut ? 3u : 4u) << one.kind;

    LevelRun glove(Level(one, R"(, "......", "......", "......")"));
    PickerToolSystem& picker = glove.Driver().Systems().Get<PickerToolSystem>();
    const Entity snake = glove.Snake("a");
    const auto pickables = picker.FindPickables();
    const auto found = std::ranges::find(pickables, snake, &PickerToolSystem::Pickable::snake);
    EXPECT_EQ(found != pickables.end(), one.isCarried) << one.kind;
    if (found == pickables.end()) continue;
    picker.UsePickerOnSnake(*found);
    glove.Frames(300);
    EXPECT_FALSE(snake.IsAlive()) << one.kind;
  }
}

TEST(BoardObject, StandsWildTouches) {
  LevelRun run(R"({ "name": "Everything", "time": 3000, "difficulty": "Easy",
    "board": ["##....#S", "#......T", "R.G....B", "Y.....AH", ".WX.....", "..X.ZZ.V", "........", ".N..N..."],
    "legend": { "R": {"hole": "Red"}, "B": {"hole": "Blue"}, "Y": {"hole": "Yellow"},
      "H": {"hole": "Red", "sides": {"left": "Red", "right": "Blue"}}, "S": {"stone": 2}, "T": {"stone": 1},
      "G": {"gate": "right", "length": 3}, "A": {"apple": "Yellow"}, "W": {"wall": "Blue"}, "X": {"box": "y"},
      "Z": {"box": "xy"}, "V": {"vacuum": true}, "N": {"ribbon": true}, "C": {"crate": 2}, "D": {"crate": 1},
      "F": {"floor": "Yellow"}, "M": {"smoke": true} },
    "over": [["..CCC...", "...DC...", "........", ".F......", "F.......", "........", "..M...M.", "......M."]],
    "snakes": [ {"id": "a", "type": "Red", "body": "0,1 RR"}, {"id": "b", "type": "Blue", "body": "5,1 R"},
                {"id": "c", "type": "Yellow", "body": "4,6 UR"}, {"id": "d", "type": "Yellow", "body": "3,3 R"} ] })");
  const GridComp grid = GameGrid(run.GetWorld());
  RandomGenerator random(3);
  const auto anywhere = [&] { return Vec2i(random.Range(0, 8), random.Range(0, 8)); };
  for (int drag = 0; drag < 60; ++drag) {
    run.Press(anywhere());
    for (int i = random.Range(0, 5); i >= 0; --i) run.Hold(anywhere(), random.Range(1, 30));
    run.Lift();
    for (const Entity& holder : grid.gridContainer->cells)
      ASSERT_TRUE(holder.IsNull() || holder.IsAlive()) << "somebody gone still holds a cell\n" << run.Board();
  }
}

}  // namespace
}  // namespace Game
