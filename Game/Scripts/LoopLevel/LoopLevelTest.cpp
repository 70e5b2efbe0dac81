/*
 * Checks how passes are counted, and that the change for a pass is repeatable, keeps a hole
 * matched to its snake and leaves the shared random state alone.
 */
#include <gtest/gtest.h>

#include <set>

#include "Game/Scripts/LoopLevel/LevelMirrorAndShuffleSystem.h"
#include "engine/Random.h"

namespace Game {
namespace {

using Loop = LevelMirrorAndShuffleSystem;

TEST(LoopLevel, CountsThePasses) {
  struct Case {
    int levels, loopLevel, pass;
  };
  for (const Case& one : {Case{250, 1, 0}, {250, 200, 0}, {250, 201, 1}, {250, 401, 2}, {60, 1, 0}, {60, 2, 1}})
    EXPECT_EQ(Loop::LoopCycleCount(one.levels, one.loopLevel), one.pass) << one.levels << " " << one.loopLevel;
}

TEST(LoopLevel, EachPassLooksNewAndAlwaysTheSame) {
  const LevelFile original = ParseLevel(R"({ "name": "Loop", "time": 60, "difficulty": "Easy",
    "board": ["R..", "..#"], "legend": { "R": {"hole": "Red"} },
    "snakes": [ {"id": "a", "type": "Red", "body": "0,0 R"} ] })",
                                        "test");
  const RandomState random = SharedRandom().state;
  std::set<TovriType> colours;
  for (int pass = 0; pass < 10; ++pass) {
    LevelFile first = original, second = original;
    Loop::ChangeForPass(first, pass);
    Loop::ChangeForPass(second, pass);
    EXPECT_EQ(first.snakes[0].type, second.snakes[0].type);
    EXPECT_EQ(first.things[0].words.At("hole").AsText(), NameOf(first.snakes[0].type));
    // On the 3 by 2 board a mirror in both directions takes 0,0 to 2,1.
    EXPECT_EQ(first.snakes[0].cells[0], pass % 2 == 0 ? Vec2i(2, 1) : Vec2i(0, 0));
    colours.insert(first.snakes[0].type);
  }
  // Ten passes must show at least four colours, so a seed that had no effect would fail.
  EXPECT_GT(colours.size(), 3u);
  EXPECT_EQ(SharedRandom().state, random);
}

}  // namespace
}  // namespace Game
