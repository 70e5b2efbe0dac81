/*
 * Checks the reading of levels with two small boards written here, then with the files of the
 * build. kSmall uses words of the game, and most of its mistakes are made by swapping one piece of
 * its text. kWords uses test words entered by LEVEL_WORDS, to try each thing a feature can ask of
 * a word: joining, colours, sides, companions and mechanics. Expected errors hold line and column,
 * so any change to the layout of either text shifts them.
 */
#include "Game/Scripts/Level/LevelFile.h"

#include <gtest/gtest.h>

#include "Game/Scripts/Level/LevelWords.h"
#include "engine/Files.h"

using namespace Game;
using namespace Vesko;

namespace {

// Row "R.#" is y 2 and "B.." is y 0. Snake a covers 1,0, 2,0 and 2,1, just below the '#', and
// snake b covers 0,1 and 1,1.
constexpr const char* kSmall = R"({ "name": "Small", "time": 60, "difficulty": "Hard",
  "board": ["R.#",
            "...",
            "B.."],
  "legend": { "R": {"hole": "Red", "frozen": 1}, "B": {"spawner": ["Blue", "Red"]} },
  "snakes": [ {"id": "a", "type": "Red", "body": "1,0 RU"}, {"id": "b", "type": "Blue", "body": "0,1 R"} ] })";

// Gives the first thing on the cell in reading order, so one of the board itself comes before one
// of a layer over it.
const BoardThing& At(const LevelFile& level, Vec2i cell) {
  for (const BoardThing& thing : level.things)
    if (thing.Covers(cell)) return thing;
  throw std::runtime_error("nothing there");
}

TEST(LevelFile, ReadsBoardAndBodiesFromTheBottomLeft) {
  const LevelFile level = ParseLevel(kSmall, "small.json");
  EXPECT_EQ(level.size, Vec2i(3, 3));
  EXPECT_EQ(At(level, {0, 2}).words.At("hole").AsText(), "Red");
  EXPECT_TRUE(At(level, {2, 2}).words.Find("restricted"));
  EXPECT_EQ(level.snakes[0].cells, (std::vector<Vec2i>{{1, 0}, {2, 0}, {2, 1}}));
  const LevelDataExtracted data = Extract(level);
  EXPECT_EQ(data.levelSettings, (LevelSettings{60, LevelDifficulty::Hard}));
  // FrozenHole comes first because R stands in the top row and B in the bottom one. The spawner
  // counts as MultiHole for its two colours.
  EXPECT_EQ(data.mechanics, (std::vector{MechanicType::FrozenHole, MechanicType::MultiHole}));
  EXPECT_FALSE(data.hasTutorial);
}

// In a width of 3, column 0 and column 2 change places and column 1 stays, so the head of snake a
// remains at 1,0 while its body turns left. The table is chosen so that a second lookup would
// show: Blue must end as Red, though Red itself becomes Mint.
TEST(LevelFile, MirrorsAndRecoloursWhatItSays) {
  LevelFile level = ParseLevel(kSmall, "small.json");
  Mirror(level, true, false);
  Recolour(level, {{TovriType::Red, TovriType::Mint}, {TovriType::Blue, TovriType::Red}});
  EXPECT_EQ(At(level, {2, 2}).words.At("hole").AsText(), "Mint");
  EXPECT_EQ(At(level, {2, 0}).words.At("spawner").Write(), R"(["Red","Mint"])");
  EXPECT_EQ(level.snakes[0].type, TovriType::Mint);
  EXPECT_EQ(level.snakes[0].cells, (std::vector<Vec2i>{{1, 0}, {0, 0}, {0, 1}}));
}

TEST(LevelFile, AMistakeIsNamedWithItsPlace) {
  struct Case {
    std::string_view from, to, error;
  };
  // Each case breaks one thing. With "RUL" snake a also takes 1,1, and the error falls on snake b,
  // which is read later. The column -2147483648 still fits an int, so it is parsed and then
  // refused as off the board.
  for (auto [from, to, error] : {
           Case{"\"1,0 RU\"", "\"1,0 RR\"", "small.json:6:50: snake a leaves the board at 3,0"},
           Case{"\"1,0 RU\"", "\"1,0 RUU\"", "small.json:6:50: snake a lies on a cell that is taken, 2,2 (restricted)"},
           Case{"\"1,0 RU\"", "\"1,0 RUL\"", "small.json:6:98: snake b lies on a snake at 1,1"},
           Case{"\"1,0 RU\"", "\"1,0\"", "small.json:6:50: snake a needs at least two cells"},
           Case{"\"1,0 RU\"", "\"1;0 RU\"",
                "small.json:6:50: a cell is written \"3,2\": from the left, from the bottom"},
           Case{"\"type\": \"Blue\"", "\"type\": \"bleu\"", "small.json:6:81: there is no yarn of the colour 'bleu'"},
           Case{"\"type\": \"Blue\"", "\"type\": \"Mint\"", "small.json:6:13: snake b has no Mint hole"},
           Case{"\"...\"", "\"..x\"", "small.json:3:13: the sign 'x' does not stand in the legend"},
           Case{"\"...\"", "\"..\"", "small.json:3:13: this row has 2 cells, the first one 3"},
           Case{"\"time\": 60", "\"time\": 0", "small.json:1:28: a level needs a time of at least one second"},
           Case{"\"difficulty\": \"Hard\"", "\"difficulty\": \"None\"", "small.json:1:46: a level has a difficulty"},
           Case{"\"R\": {", "\"Red\": {", "small.json:5:22: a sign is one letter, but not . or #"},
           Case{"\"snakes\"", "\"over\": [[\"#..\", \"...\", \"...\"]], \"snakes\"",
                "small.json:6:12: two things take the cell 0,2 (hole, restricted)"},
           Case{"\"frozen\"", "\"forzen\"", "small.json:5:46: the board has no word \"forzen\""},
           Case{"\"frozen\": 1", "\"frozen\": -1", "small.json:5:46: \"frozen\" is a number from 0 to 1"},
           Case{"\"frozen\": 1", "\"frozen\": 2", "small.json:5:46: \"frozen\" is a number from 0 to 1"},
           Case{"\"frozen\": 1", "\"once\": false", "small.json:5:44: \"once\" is true, or left out"},
           Case{"[\"Blue\", \"Red\"]", "[]", "small.json:5:67: \"spawner\" needs a colour"},
           Case{"[\"Blue\", \"Red\"]", "[\"Blue\"], \"once\": true",
                "small.json:5:85: \"once\" needs \"hole\" beside it"},
           Case{"[\"Blue\", \"Red\"]", "[\"Blue\"], \"hole\": \"Red\"",
                "small.json:5:85: the sign 'B' makes two things"},
           Case{"\"hole\": \"Red\", ", "", "small.json:5:20: the sign 'R' makes nothing"},
           Case{"\"snakes\"", "\"tutorial\": {\"text\": \"Drag\", \"path\": [\"1,0\", \"1,3\"]}, \"snakes\"",
                "small.json:6:48: this cell is not on the board"},
           Case{"\"snakes\"", "\"solution\": [\"a.head -2147483648,0\"], \"snakes\"",
                "small.json:6:16: the cell -2147483648,0 is not on the board"},
       }) {
    std::string text = kSmall;
    // Replaces the first match only. If `from` is not found, replace throws std::out_of_range
    // outside the try, so a stale case can't pass unnoticed.
    text.replace(text.find(from), from.size(), to);
    try {
      ParseLevel(text, "small.json");
      // Reached only when the broken text was read without an error.
      ADD_FAILURE() << to;
    } catch (const JsonError& caught) {
      EXPECT_EQ(std::string(caught.what()), error);
    }
  }
}

// What features can ask of the words that they enter.
GameObject& MakeNothing(const BoardThing&, const Json&, LevelBuilder&) {
  // The parser counts a word as a maker when its `make` is set, so board words that stand alone
  // under a sign need a function even in tests that just read.
  throw std::runtime_error("only read, never built");
}
// None of these is marked solid, so a lid may lie over a raft or a snake. As testSides takes
// snakes, its "up": "Mint" is the only place for the Mint that snake a holds in testInside.
// testRaft and testLid differ in their join, by sides or also by corners.
LEVEL_WORDS({.place = kBoard, .word = "testRaft", .join = LevelWord::Join::Sides, .make = MakeNothing},
            {.place = kBoard,
             .word = "testLid",
             .join = LevelWord::Join::Corners,
             .notWith = {"testArrow"},
             .make = MakeNothing},
            {.place = kBoard, .word = "testArrow", .value = Value::Side, .make = MakeNothing},
            {.place = kBoard, .word = "testSides", .value = Value::SideColours, .takesSnakes = true, .with = "hole"},
            {.place = kSnake,
             .word = "testInside",
             .value = Value::Colours,
             .mechanic = MechanicType::StackedTovri,
             .mechanicOfSeveral = MechanicType::MultiStackedTovri,
             .holdsSnakes = true},
            {.place = kSnake, .word = "testGaps", .value = Value::BodyCells},
            {.place = kSnake, .word = "testFriends", .value = Value::Snakes},
            {.place = kLevel, .word = "testLinks", .value = Value::Own, .mechanic = MechanicType::ConnectedTovri})

constexpr const char* kWords = R"({ "name": "Words", "time": 60, "difficulty": "Hard",
  "board": ["rr>.",
            "...r",
            "RS.."],
  "legend": { "R": {"hole": "Red"}, "S": {"hole": "Blue", "testSides": {"left": "Blue", "up": "Mint"}},
              "r": {"testRaft": true}, "l": {"testLid": true}, ">": {"testArrow": "right"} },
  "over": [["l...",
            ".l..",
            "...l"]],
  "testLinks": [],
  "snakes": [ {"id": "a", "type": "Red", "body": "0,1 RR", "testInside": ["Mint", "Blue"], "testGaps": [1],
               "testFriends": ["b"]},
              {"id": "b", "type": "Blue", "body": "2,0 R"} ] })";

// Reads kWords with its first `from` replaced and gives the error, or an empty text if it reads
// without one, which then fails the comparison.
std::string ErrorOf(std::string_view from, std::string_view to) {
  std::string text = kWords;
  text.replace(text.find(from), from.size(), to);
  try {
    ParseLevel(text, "words");
  } catch (const JsonError& caught) {
    return caught.what();
  }
  return "";
}

// The two r in the top row touch by a side and become one raft; the r at 3,1 touches neither. The
// l at 0,2 and the one at 1,1 meet at a corner, and the l at 3,0 is alone, so three signs make two
// lids.
TEST(LevelFile, TouchingSignsOfOneThingAreJoined) {
  const LevelFile level = ParseLevel(kWords, "words");
  // A lid covers 0,2 as well, but At finds the raft, since layer 0 is read first.
  EXPECT_EQ(At(level, {0, 2}).cells, (std::vector<Vec2i>{{0, 2}, {1, 2}}));
  EXPECT_EQ(At(level, {3, 1}).cells, (std::vector<Vec2i>{{3, 1}}));
  const auto lids = std::ranges::count_if(level.things, [](const BoardThing& thing) { return thing.layer == 1; });
  EXPECT_EQ(lids, 2);  // the corner joins two
}

// On this board of 4 by 3 cells the arrow goes from 2,2 to 1,0 and S from 1,0 to 2,2. Sides swap
// within their keys and keep their colours, while words on a snake are recoloured along with those
// of the board.
TEST(LevelFile, WordsSayWhereTheirColoursAndSidesAre) {
  LevelFile level = ParseLevel(kWords, "words");
  // testInside has two colours and so gives its mechanicOfSeveral. testLinks is an empty list, yet
  // its mechanic counts because the word is there.
  EXPECT_EQ(Extract(level).mechanics, (std::vector{MechanicType::MultiStackedTovri, MechanicType::ConnectedTovri}));
  Mirror(level, true, true);
  Recolour(level, {{TovriType::Mint, TovriType::Navy}});
  EXPECT_EQ(At(level, {1, 0}).words.At("testArrow").AsText(), "left");
  EXPECT_EQ(At(level, {2, 2}).words.At("testSides").Write(), R"({"right":"Blue","down":"Navy"})");
  EXPECT_EQ(level.FindSnake("a")->words.At("testInside").Write(), R"(["Navy","Blue"])");
}

TEST(LevelFile, WordsAreCheckedAsTheirFeaturesAsk) {
  // Snake a has three cells, and the numbers 1 and 2 are allowed; 0 is refused.
  EXPECT_EQ(ErrorOf("[1]", "[0]"), "words:11:105: \"testGaps\" is a number from 1 to 2");
  EXPECT_EQ(ErrorOf("[1]", "[1, 1]"), "words:11:108: \"testGaps\" names this cell twice");
  EXPECT_EQ(ErrorOf("[\"b\"]", "[\"c\"]"), "words:12:32: there is no snake 'c'");
  EXPECT_EQ(ErrorOf("[\"Mint\"", "[\"Navy\""), "words:11:75: this snake has no Navy hole");
  EXPECT_EQ(ErrorOf("\"up\"", "\"top\""), "words:5:96: a side is left, right, up or down");
  // The lid moves to 2,2, over the arrow: notWith also holds between things of different layers on
  // the same cell.
  EXPECT_EQ(ErrorOf("\"l...\"", "\"..l.\""), "words:6:57: \"testLid\" and \"testArrow\" don't go together");
}

TEST(LevelFile, EveryLevelOfTheBuildReads) {
  // With an empty or missing folder the loop below would check nothing and still pass, so a least
  // number is asked for.
  EXPECT_GE(Files::AssetNames("levels").size(), 145u);
  for (const char* folder : {"levels", "boards"})
    for (const std::string& name : Files::AssetNames(folder)) {
      const auto text = Files::Read(Files::FindAsset(folder, name).value());
      // Must end the test here, for the next line dereferences the text.
      ASSERT_TRUE(text) << name;
      // The name goes in as the origin, so a failure says which file and where.
      EXPECT_NO_THROW(ParseLevel(*text, name + ".json"));
    }
}

}  // namespace
