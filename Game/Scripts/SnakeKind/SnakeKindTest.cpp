/*
 * Plays crowded levels with random touches and checks after each drag that the grid and the snakes
 * still agree. Half of the games take one of three handwritten boards. The other half take a board
 * that WildLevel grows from a plain one, adding links, covers and kinds as long as the parser
 * accepts the text. MayHold says who may stand in a cell that a snake counts as its own. One
 * generator, seeded with the number of the game, drives both the board and the touches, so a game
 * that fails can be played again as it was.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Game/Scripts/Crate/Crate.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/HollowSnake/HollowSnake.h"
#include "Game/Scripts/Level/GameGrid.h"
#include "Game/Scripts/LoopLevel/LevelMirrorAndShuffleSystem.h"
#include "Game/Scripts/SkateSnake/SkateSnake.h"
#include "core/ui/Popups.h"
#include "engine/Random.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// Kinds of all sorts, several on one snake. Whoever adds a kind gives it to somebody.
constexpr auto kMixed = R"({ "name": "Everybody", "time": 3000, "difficulty": "Easy",
  "board": ["RBGYWN.N", "........", "........", ".......W", "........", "F.......", "........", ".......T"],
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

// What one snake gets, and another one that belongs to it. Whoever adds a kind adds its row.
const std::vector<std::string_view> kKinds[] = {
    {R"("frozen": 1)"},
    {R"("frozen": 2)"},
    {R"("hidden": 1)"},
    {R"("headOnly": true)"},
    {R"("dirty": true)"},
    {R"("masked": true)"},
    {R"("stacked": ["Red"])"},
    {R"("stacked": ["Blue", "Green"])"},
    {R"("matryoshka": ["Yellow"])"},
    {R"("bonus": 10)"},
    {R"("bomb": 2000)"},
    {R"("straight": true)"},
    {R"("hollow": [1])"},
    {R"("royal": true)"},
    {R"("worker": [1])"},
    {R"("scissors": true)"},
    {R"("turret": 1)"},
    {R"("key": "k")", R"("lock": "k")"},
    {R"("sliced": "front")", R"("sliced": "back")"},
    {R"("medic": 1)", R"("sick": true)"},
    {R"("medic": 2)", R"("sick": true)", R"("sick": true)"},
    {R"("carries": "Mint")"},
    {R"("rope": 1)"},
    {R"("rope": 2)"},
};

// A level still in pieces of text. WildLevel changes one piece at a time and keeps a copy from
// before the change, which is all it needs to take a step back.
struct WildBoard {
  // The entry at index i goes to the snake with the letter 'a' + i. Each piece of text starts with
  // its own comma, because it is put right behind the type and body of that snake.
  std::array<std::string, 9> kinds{R"(, "firework": true)", R"(, "mother": true)"};  // for the wall and the babies
  std::array<std::string, 7> over;                                                   // rows from the second on
  // Quoted links with commas between them; Text() adds the brackets.
  std::string links;

  std::string Text() const;
};

// Writes the level without checking it: whether the pieces go together shows only when ParseLevel
// reads the text. Doubled braces are how fmt prints a single one.
std::string WildBoard::Text() const {
  // The order gives the letters, from a for the first to i for the last. The links name snakes by
  // them, and so does the spool in the legend below, so a line that changes its place changes what
  // those mean.
  constexpr std::string_view kLines[] = {
      R"("type": "Red", "body": "0,5 RR")",    R"("type": "Red", "body": "3,5 RR")",
      R"("type": "Blue", "body": "0,4 RR")",   R"("type": "Blue", "body": "3,4 RR")",
      R"("type": "Green", "body": "0,2 RR")",  R"("type": "Green", "body": "3,2 RR")",
      R"("type": "Yellow", "body": "0,1 RR")", R"("type": "Yellow", "body": "5,1 LL")",
      R"("type": "Red", "body": "7,3 DD")"};
  // The first row over the board is fixed and empty, so nothing from `over` ever covers the holes
  // and the other things in the top row.
  std::string snakes, layer = R"("........")";
  for (std::size_t i = 0; i < kinds.size(); ++i)
    snakes += fmt::format(R"({}{{"id": "{}", {}{}}})", i ? ", " : "", static_cast<char>('a' + i), kLines[i], kinds[i]);
  // Fills up with dots on the left to eight cells: "C..." becomes "....C...", and a row that was
  // never set becomes an empty one.
  for (const std::string& row : over) layer += fmt::format(R"(, "{:.>8}")", row);
  return fmt::format(R"({{ "name": "Everybody", "time": 3000, "difficulty": "Easy", "links": [{}],
    "board": ["RBGYWN.N", "........", "........", "........", "..m..m..", "........", "........", "F....VST"],
    "legend": {{ "R": {{"hole": "Red"}}, "B": {{"hole": "Blue"}}, "G": {{"hole": "Green"}}, "Y": {{"hole": "Yellow"}},
      "W": {{"bucket": true}}, "F": {{"fireworkWall": true}}, "N": {{"ribbon": true}}, "S": {{"turretTarget": true}},
      "m": {{"baby": "Red"}}, "T": {{"spool": ["i"]}}, "V": {{"vacuum": true}},
      "C": {{"crate": 2}}, "K": {{"skate": true}}, "A": {{"apple": "Green"}}, "M": {{"smoke": true}} }},
    "over": [[{}]], "snakes": [{}] }})",
                     links, layer, snakes);
}

// Kinds of all sorts, several on one snake, some linked, some under crates; half of the boards as they look later, when
// all levels are played.
LevelFile WildLevel(RandomGenerator& random) {
  // Gives a reference, so that a row or the words of a snake can be changed in place. The upper
  // end of Range must stay exclusive here, or the index would run past the last element.
  const auto oneOf = [&](auto& all) -> auto& { return all[random.Range(0, static_cast<int>(std::size(all)))]; };
  constexpr std::string_view kLinks[] = {R"("a.tail b.head")", R"("c.tail d.head")", R"("e.tail f.head")",
                                         R"("g.tail h.tail")"};
  constexpr std::string_view kThings[] = {"C",    "A",      "M",        "C...",  "A...",
                                          "M...", "C.....", "KKK.....", "KKK..", "CC.K..."};
  WildBoard board;
  // The plain board has to parse by itself. It is the level to fall back on if every addition is
  // refused, and an error here is not caught.
  LevelFile level = ParseLevel(board.Text(), "wild");
  // Four tries for links, then six for things that lie over the board, then thirty for kinds.
  // Links come first, while there is little yet that they could clash with.
  for (int i = 0; i < 40; ++i) {
    const WildBoard before = board;
    if (i < 4)
      board.links += fmt::format("{}{}", board.links.empty() ? "" : ", ", oneOf(kLinks));
    else if (i < 10)
      oneOf(board.over) = oneOf(kThings);
    else
      for (const std::string_view kind : oneOf(kKinds))
        if (std::string& words = oneOf(board.kinds); words.find(kind.substr(0, kind.find(':'))) == words.npos)
          words += fmt::format(", {}", kind);
    try {
      // When this throws, the assignment does not take place, so `level` stays the last one that
      // parsed. With the board put back as well, both still describe the same level in the next
      // round.
      level = ParseLevel(board.Text(), "wild");
    } catch (const JsonError&) {  // they don't go together
      board = before;
    }
  }
  // Draws from -2 to 1: the two negative values leave the level alone, 0 and 1 are passed on. It
  // comes after the loop because it changes the parsed level and not the text.
  if (const int pass = random.Range(-2, 2); pass >= 0) LevelMirrorAndShuffleSystem::ChangeForPass(level, pass);
  return level;
}

// `index` counts the cells of the snake from the start of pointsGrid. In a gap of a hollow snake
// anything may stand, also nothing, so that is settled before the holder is looked at.
bool MayHold(Entity holder, Entity snake, int index) {
  if (snake.HasComponent<HollowSnakeComp>()) {
    const std::vector<int>& gaps = snake.GetComponent<HollowSnakeComp>().spaceIndexList;
    if (std::ranges::find(gaps, index) != gaps.end()) return true;
  }
  return holder == snake || holder.HasComponent<CrateComp>() || holder.HasComponent<HoleComp>() ||
         holder.HasComponent<SkateComp>();
}

// Twelve games of sixty drags each. There is no expected outcome for a single touch; what counts
// is that the rules about the cells hold after each drag, whatever the touches did.
TEST(SnakeKinds, StandWildTouchesTogether) {
  constexpr std::string_view kBoards[] = {kMixed, kReaching, kManifold};
  for (int game = 0; game < 12; ++game) {
    RandomGenerator random(game);
    // Odd games get a wild board. The even ones 0, 2, 4, 6, 8 and 10 take the boards 0, 2, 1, 0, 2
    // and 1, so each of the three is played twice, with other touches.
    LevelRun run(game % 2 ? WildLevel(random) : ParseLevel(kBoards[game % 3], "test"));
    const GridComp grid = GameGrid(run.GetWorld());
    const auto anywhere = [&] { return Vec2i(random.Range(0, 8), random.Range(0, 8)); };
    for (int drag = 0; drag < 60; ++drag) {
      run.Press(anywhere());
      // One to five stops, since the count runs down to 0 inclusive. The cells are drawn
      // independently, so the finger also jumps across the board.
      for (int i = random.Range(0, 5); i >= 0; --i) run.Hold(anywhere(), random.Range(1, 30));
      // In about one drag of eight a popup comes and goes while the finger is still down, so the
      // touch is interrupted and then lifted as usual.
      if (random.Range(0, 8) == 0) {
        const Entity popup = run.GetWorld().CreateEntity(UI::PopupComp());
        run.Frames(5);
        popup.Destroy();
      }
      run.Lift();
      // Snakes on their way home are left out: they have given their cells free, and others may
      // stand there already.
      run.GetWorld().Q().Exclude<SnakeMoveToHoleComp>().For([&](Entity entity, const SnakeComp& snake) {
        for (int i = 0; i < static_cast<int>(snake.pointsGrid.size()); ++i) {
          const Entity holder = grid.GetCell(snake.pointsGrid[static_cast<std::size_t>(i)]);
          EXPECT_TRUE(MayHold(holder, entity, i)) << run.Board();
        }
      });
      // An empty cell is null and fine; what may not be there is an entity that was destroyed
      // without leaving its cell. Unlike the check above, this one ends the whole test, later
      // games included.
      for (const Entity& holder : grid.gridContainer->cells)
        ASSERT_TRUE(holder.IsNull() || holder.IsAlive()) << "somebody gone still holds a cell\n" << run.Board();
    }
  }
}

}  // namespace
}  // namespace Game
