/*
 * Lets each kind of snake meet the things of a board, and then drags about at random on a board
 * full of them. The first test takes the rows of kMeetings and adds one for each snake word that
 * has none; Level turns a row into a level file, and ValueFor supplies a value where the row gives
 * none. Crate, smoke, apple, scissors and glove each get a level of their own, so none disturbs
 * the next. The second test has no aim but one: no cell may be held by somebody who is gone.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Game/Scripts/Booster/BoosterData.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/PickerTool/PickerTool.h"
#include "engine/Random.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// What happens when a snake of each kind meets a thing of the board. Each word that a snake can have in a level file is
// tried; who needs company, or differs from an ordinary snake, has a row.
struct Meeting {
  // When empty, Level adds no word and the snake is an ordinary one.
  std::string_view word;
  std::string_view value = {};  // none: a simple one, see ValueFor
  bool afterCrate = true;       // can be taken when the crate over it has broken: one other snake is home then
  bool afterSmoke = true;       // when the dust is gone: nobody is home
  bool eats = true;             // an apple of its colour, which lies above its head
  bool isCut = true;            // by the scissors of a booster
  bool isCarried = true;        // by the glove, and gets home so
  // Becomes the meaning of the letter T, which is on the board twice, at 6,3 and 6,0.
  std::string_view thing = R"("stone": 0)";         // what the kind needs on the board
  // Goes into the second snake as it is, so a row that changes it has to repeat the type.
  std::string_view neighbor = R"("type": "Blue")";  // and who lies below it
  std::string_view links = {};
};
// A row says only how its snake differs. What it leaves out expects the snake to be free after
// crate and smoke, to eat, to be cut and to be carried home.
constexpr Meeting kMeetings[] = {
    {},  // an ordinary one
    {.isCut = false, .thing = R"("spool": ["a"])"},
    {.eats = false, .isCut = false, .links = R"("a.tail b.tail")"},
    {"bomb", "60"},
    {"carries", .isCut = false, .isCarried = false},  // its hole waits for a snake
    {"dirty", .isCarried = false, .thing = R"("bucket": true)"},
    {"firework", .thing = R"("fireworkWall": true)"},
    {"frozen", "1", .afterSmoke = false, .eats = false, .isCut = false, .isCarried = false},
    {"frozen", "2", .afterCrate = false, .afterSmoke = false, .eats = false, .isCut = false, .isCarried = false},
    {"hidden", .isCarried = false},
    {"hollow", .isCut = false},
    {"key", .neighbor = R"("type": "Blue", "lock": "k")"},
    {"lock", .eats = false, .isCarried = false},  // without a key it opens soon
    {"matryoshka", .isCut = false},
    {"medic", .isCarried = false, .neighbor = R"("type": "Blue", "sick": true)"},
    {"mother", .isCarried = false, .thing = R"("baby": "Red")"},
    {"royal", .afterCrate = false},  // nobody else gets home before it
    {"scissors", .thing = R"("ribbon": true)"},
    {"sick", .afterCrate = false, .afterSmoke = false, .eats = false, .isCarried = false,
     .neighbor = R"("type": "Blue", "medic": 1)"},
    {"sliced", .isCarried = false, .neighbor = R"("type": "Red", "sliced": "back")"},
    {"straight", .eats = false, .isCarried = false},  // it lies across
    {"turret", .isCarried = false, .thing = R"("turretTarget": true)"},
    {"worker", .isCut = false},
};

std::vector<Meeting> AllMeetings() {
  std::vector<Meeting> all(std::begin(kMeetings), std::end(kMeetings));
  // A word that is added to the game later is tried without a change here, and has to behave like
  // an ordinary snake until it gets a row. Words without `add` are passed over.
  for (const LevelWord* word : LevelWordsOf(kSnake))
    if (word->add && std::ranges::find(kMeetings, word->word, &Meeting::word) == std::end(kMeetings))
      all.push_back({word->word});
  return all;
}

std::string ValueFor(const WordValue& value) {
  using enum WordValue::Kind;
  const std::pair<WordValue::Kind, std::string> values[] = {{Number, std::to_string(value.from)},
                                                            {SnakesHome, "1"},
                                                            {Cell, "1"},
                                                            {Cells, "[1]"},
                                                            {Text, R"("k")"},
                                                            {OneOf, fmt::format(R"("{}")", value.choices[0])},
                                                            {Colour, R"("Blue")"},
                                                            {Colours, R"(["Blue"])"}};
  const auto found = std::ranges::find(values, value.kind, &std::pair<WordValue::Kind, std::string>::first);
  // A kind without an entry is written as a plain flag.
  return found == std::end(values) ? "true" : found->second;
}

// The top row of the layer above is always empty, so `over` brings the other three, with a comma
// before the first. The usual body has its head at 1,1 and lies to the right, up to 3,1. Double
// braces become single ones in fmt.
std::string Level(const Meeting& one, std::string_view over, std::string_view body = "1,1 RR") {
  std::string kind;
  // Begins with a comma, as it is set behind the body of the first snake.
  if (!one.word.empty())
    kind = fmt::format(R"(, "{}": {})", one.word,
                       one.value.empty() ? ValueFor(FindLevelWord(kSnake, one.word)->value) : std::string(one.value));
  return fmt::format(R"({{ "name": "Meeting", "time": 60, "difficulty": "Easy",
    "board": ["R...B.T", ".......", ".......", "V.....T"], "over": [["......."{}]], "links": [{}],
    "legend": {{ "R": {{"hole": "Red"}}, "B": {{"hole": "Blue"}}, "V": {{"vacuum": true}}, "T": {{{}}},
                "C": {{"crate": 1}}, "S": {{"smoke": true}}, "A": {{"apple": "Red"}} }},
    "snakes": [ {{"id": "a", "type": "Red", "body": "{}"{}}}, {{"id": "b", "body": "4,0 L", {}}},
                {{"id": "c", "type": "Blue", "body": "5,1 L"}} ] }})",
                     over, one.links, one.thing, body, kind, one.neighbor);
}

TEST(BoardObject, MeetsEveryKindOfSnake) {
  for (const Meeting& one : AllMeetings()) {
    SCOPED_TRACE(fmt::format("{} {} {} {}", one.word, one.value, one.thing, one.links));
    const auto length = [](const LevelRun& run) { return run.Snake("a").GetComponent<SnakeComp>().pointsGrid.size(); };

    LevelRun crate(Level(one, R"(, ".......", ".CC....", ".......")"));
    EXPECT_FALSE(crate.CanTake("a", SnakePartType::Start));
    // The third snake goes home into the blue hole at 4,3. That is enough for a crate of 1, which
    // lay over 1,1 and 2,1.
    crate.Drag("c.head 4,2");
    EXPECT_EQ(crate.CanTake("a", SnakePartType::Start), one.afterCrate) << "after a crate";

    LevelRun smoke(Level(one, R"(, ".......", ".S.....", ".......")"));
    EXPECT_FALSE(smoke.CanTake("a", SnakePartType::Start));
    // The vacuum moves from 0,0 to 1,0, right below the smoke on the head.
    smoke.Drag("0,0 1,0");
    EXPECT_EQ(smoke.CanTake("a", SnakePartType::Start), one.afterSmoke) << "after smoke";

    LevelRun apple(Level(one, R"(, ".A.....", ".......", ".......")"));
    const auto before = length(apple);
    apple.Drag("a.head 1,2");
    // A bool adds 1 or 0: three cells become four for a snake that eats, and stay three for one
    // that doesn't.
    EXPECT_EQ(length(apple), before + one.eats) << "an apple";

    // Set before the level is made, because the cut belongs to its beginning: nothing is dragged
    // or tapped before the length is checked.
    ActivatedBoosters::Instance().tailCutterBoosterCount = 1;
    // This body has four cells, from 0,1 to 3,1, so a cut leaves three.
    LevelRun scissors(Level(one, R"(, ".......", ".......", ".......")", "0,1 RRR"));
    EXPECT_EQ(length(scissors), one.isCut ? 3u : 4u) << "the scissors";

    LevelRun glove(Level(one, R"(, ".......", ".......", ".......")"));
    PickerToolSystem& picker = glove.Driver().Systems().Get<PickerToolSystem>();
    const Entity snake = glove.Snake("a");
    const auto pickables = picker.FindPickables();
    const auto found = std::ranges::find(pickables, snake, &PickerToolSystem::Pickable::snake);
    EXPECT_EQ(found != pickables.end(), one.isCarried) << "the glove";
    // What the glove can't pick up has no way home to be watched.
    if (found == pickables.end()) continue;
    picker.UsePickerOnSnake(*found);
    // Time for the whole way through the air and into the hole.
    glove.Frames(300);
    EXPECT_FALSE(snake.IsAlive()) << "the glove took it, but not home";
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
  // A copy is enough: the cells lie behind gridContainer, so it sees what changes during the
  // drags.
  const GridComp grid = GameGrid(run.GetWorld());
  // The same seed gives the same drags in each run, so a failure can be repeated.
  RandomGenerator random(3);
  const auto anywhere = [&] { return Vec2i(random.Range(0, 8), random.Range(0, 8)); };
  for (int drag = 0; drag < 60; ++drag) {
    run.Press(anywhere());
    // Counts down to 0 inclusive, so there is at least one move in each drag. Many will start on
    // an empty cell or run into something, which is fine here.
    for (int i = random.Range(0, 5); i >= 0; --i) run.Hold(anywhere(), random.Range(1, 30));
    run.Lift();
    // An empty cell is null. What a cell does hold must be alive, or something was destroyed
    // without giving its cell back.
    for (const Entity& holder : grid.gridContainer->cells)
      ASSERT_TRUE(holder.IsNull() || holder.IsAlive()) << "somebody gone still holds a cell\n" << run.Board();
  }
}

}  // namespace
}  // namespace Game
