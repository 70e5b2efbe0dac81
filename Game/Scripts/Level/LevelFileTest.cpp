#include "Game/Scripts/Level/LevelFile.h"

#include <gtest/gtest.h>

#include "engine/Files.h"

using namespace Game;
using namespace Vesko;

namespace {

constexpr const char* kSmall = R"({ "name": "Small", "time": 60, "difficulty": "Hard",
  "board": ["R.#",
            "...",
            "B.."],
  "legend": { "R": {"hole": "Red"}, "B": {"spawner": ["Blue", "Red"], "frozen": 2} },
  "snakes": [ {"id": "a", "type": "Red", "body": "1,0 RU"}, {"id": "b", "type": "Blue", "body": "0,1 R"} ] })";

const BoardThing& At(const LevelFile& level, Vec2i cell) {
  for (const BoardThing& thing : level.things)
    if (thing.cell == cell) return thing;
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
  EXPECT_EQ(data.mechanics, std::vector{MechanicType::FrozenHole});
  EXPECT_FALSE(data.hasTutorial);
}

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
           Case{"\"frozen\"", "\"forzen\"", "small.json:5:81: the board has no word \"forzen\""},
           Case{"[\"Blue\", \"Red\"]", "[]", "small.json:5:54: \"spawner\" needs a colour"},
           Case{"\"hole\": \"Red\"", "\"once\": true", "small.json:5:20: the sign 'R' makes nothing"},
       }) {
    std::string text = kSmall;
    text.replace(text.find(from), from.size(), to);
    try {
      ParseLevel(text, "small.json");
      ADD_FAILURE() << to;
    } catch (const JsonError& caught) {
      EXPECT_EQ(std::string(caught.what()), error);
    }
  }
}

TEST(LevelFile, EveryLevelOfTheBuildReads) {
  const auto names = Files::AssetNames("levels");
  EXPECT_GE(names.size(), 40u);
  for (const std::string& name : names) {
    const auto text = Files::Read(Files::FindAsset("levels", name).value());
    ASSERT_TRUE(text) << name;
    EXPECT_NO_THROW(ParseLevel(*text, name + ".json"));
  }
}

}  // namespace
