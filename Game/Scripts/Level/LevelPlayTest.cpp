/*
 * Plays whole levels through LevelRun by the drags in their own solutions, and checks that they
 * are won, that two runs agree exactly, and that mirrored and recoloured ones can still be won.
 * The other tests try LevelRun itself: how it picks a snake, what it reports when a drag never
 * settles, and that it draws a picture.
 */
#include <gtest/gtest.h>

#include "Game/Scripts/Level/Mechanics.h"
#include "Game/Scripts/LoopLevel/LevelMirrorAndShuffleSystem.h"
#include "engine/Files.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

// All boards on the way, and where the bodies lay exactly.
template <class Level>
std::string Play(const std::string& name, const Level& level) {
  LevelRun run(level);
  run.Frames(100);
  EXPECT_EQ(run.State().completedSnakeCount, 0) << name << ": one goes home before any touch";
  std::string story;
  // The drags come from the driver's level, so this works alike for a level given by name and for
  // a changed LevelFile.
  for (const std::string& drag : run.Driver().level.solution) {
    try {
      run.Drag(drag);
    } catch (const std::runtime_error& fault) {
      ADD_FAILURE() << name << ", " << drag << ": " << fault.what() << '\n' << run.Board();
      // Later drags build on this one, so the rest is left out.
      return story;
    }
    story += drag + '\n' + run.Board();
    run.GetWorld().Q().For([&](const SnakeComp& snake) {
      // fmt writes a float with as many digits as are needed to read it back, so the smallest
      // difference between two runs shows in the story.
      for (Vec3 point : snake.interpolatedPointsWorld) story += fmt::format("{} {} ", point.x, point.z);
    });
  }
  EXPECT_EQ(run.State().state, LevelState::GameState::LevelComplete) << name << '\n' << run.Board();
  return story;
}

TEST(Levels, AllAreWonByTheirSolutionsAndTheSameEachTime) {
  const std::vector<std::string> levels = Files::AssetNames("levels");
  ASSERT_GE(levels.size(), 40u);
  // Two fresh runs of the same level are compared as text.
  for (const std::string& level : levels) EXPECT_EQ(Play(level, level), Play(level, level)) << level;
}

// After the last level they come again, without those that have a lesson.
TEST(Levels, AreWonMirroredAndInOtherColours) {
  for (const std::string& name : Files::AssetNames("levels")) {
    LevelFile level = ParseLevel(*Files::Read(*Files::FindAsset("levels", name)), name);
    if (Extract(level).hasTutorial) continue;
    level.words.Remove("tool");  // the player knows it by then
    // Mirror rewrites the cells in the solution too, which lets the same drags fit a mirrored
    // board.
    LevelMirrorAndShuffleSystem::ChangeForPass(level, 0);
    Play(name + " mirrored", level);
  }
}

// Snake a lies on 0,0 and 1,0, snake b on 3,0 and 3,1. Both are red and share the one hole at 0,3.
constexpr auto kTwoSnakes =
    R"({ "name": "Two", "time": 60, "difficulty": "Easy", "board": ["R...", "....", "....", "...."],
  "legend": { "R": {"hole": "Red"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "0,0 R"}, {"id": "b", "type": "Red", "body": "3,0 U"} ] })";

// Nothing takes this component away again, so a drag that waits for it can't come to rest.
struct EndlessComp {};
VES_COMPONENTS(EndlessComp)
DRAG_WAITS_FOR(EndlessComp)

TEST(LevelRun, TakesASnakeByItsNameOrWhereItLies) {
  LevelRun run(kTwoSnakes);
  // The head moves up to 0,1 and the tail follows to 0,0.
  run.Drag("0,0 0,1");
  EXPECT_EQ(run.Board(), "O...\n....\na..b\na..b\n");
  EXPECT_TRUE(run.CanTake("b", SnakePartType::End));
  // The lock is on snake b alone, so a must still be free to take.
  run.Snake("b").GetComponent<SnakeInteractionComp>().inputLockers.Set("test", true);
  EXPECT_FALSE(run.CanTake("b", SnakePartType::End));
  EXPECT_TRUE(run.CanTake("a", SnakePartType::Start));
}

TEST(LevelRun, SaysWhoNeverComesToRest) {
  LevelRun run(kTwoSnakes);
  run.Snake("b").AddComponent<EndlessComp>();
  try {
    run.Drag("a.head 0,1");
    // Reached only if the drag came to rest after all.
    ADD_FAILURE();
  } catch (const std::runtime_error& fault) {
    EXPECT_STREQ(fault.what(), "After ten seconds this still goes on: EndlessComp of snake b");
  }
}

TEST(Levels, AreSeen) {
  LevelRun run("013");
  const Files::Path picture = Files::TemporaryFolder() / "level.png";
  ASSERT_TRUE(run.Shot(picture));
  EXPECT_GT(std::filesystem::file_size(picture), 50000u);  // an empty screen takes a few hundred
  std::filesystem::remove(picture);
}

}  // namespace
}  // namespace Game
