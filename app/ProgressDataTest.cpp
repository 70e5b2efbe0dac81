/*
 * Checks how levels are chosen and how progress is counted. The LevelList tests build their own
 * LevelListSettings and ask it for samples; the ProgressData tests install lists through UseLists,
 * because the counters are clamped against the shared instance. The last test joins the two sides:
 * it changes the lists in the middle of a level and follows RealignProgress, the sample and the
 * win.
 */
#include "app/ProgressData.h"

#include <gtest/gtest.h>

#include "app/LevelList.h"
#include "app/Preload.h"
#include "services/Settings.h"
#include "tests/LogCapture.h"

using namespace Game;

namespace {

std::vector<LevelEntryRemote> List(std::initializer_list<const char*> names) {
  std::vector<LevelEntryRemote> list;
  for (const char* name : names) list.push_back({name});
  return list;
}

// A space follows each name, the last one too, so expected texts end with a space and an empty
// list gives an empty text.
std::string Names(const std::vector<LevelEntryRemote>& list) {
  std::string text;
  for (const LevelEntryRemote& entry : list) text += entry.sceneName + " ";
  return text;
}

// Init comes last because the shared instance has to be built from both new lists.
void UseLists(std::initializer_list<const char*> unique, std::initializer_list<const char*> loop) {
  using Vesko::GlobalSettings;
  GlobalSettings<LevelListRemoteSettings>::Instance().levelListRemote = List(unique);
  GlobalSettings<LoopLevelListRemoteSettings>::Instance().loopLevelListRemote = List(loop);
  LevelListSettings::Init();
}

// T is the one with a tutorial, A has a time and difficulty of its own, which an override can be
// told apart from, and B has nothing but defaults.
const LevelListSettings::LevelsByName kLevels{
    {"T", {.hasTutorial = true}}, {"A", {{60, LevelDifficulty::Easy}}}, {"B", {}}};

TEST(LevelList, HoldsOnlyLevelsOfTheBuild) {
  LogCapture log;
  const LevelListSettings lists(kLevels, List({"T", "gone", "A"}), List({"gone"}));
  EXPECT_EQ(Names(lists.GetLevels()), "T A ");
  // The only entry of the loop is missing from the build, which leaves the loop empty. Of the
  // unique levels T and A, T has a tutorial, so A remains.
  EXPECT_EQ(Names(lists.GetLoopLevels()), "A ") << "an empty loop takes all levels without tutorial";
  // The missing scene stands in both lists, yet one message is expected.
  EXPECT_EQ(log.Count("[LevelListSettings] Scene not found in any scene folder: gone"), 1);
  // Here the only level has a tutorial, and it is taken all the same, since a loop with nothing in
  // it could not be played.
  EXPECT_EQ(Names(LevelListSettings(kLevels, List({"T"}), {}).GetLoopLevels()), "T ") << "better than none";
  // Without a single level the sample still comes back, with an empty scene name.
  EXPECT_EQ(LevelListSettings({}, List({"T"}), {}).GetLevelSample(1, 1, 1).sceneName, "");
}

TEST(LevelList, SaysWhatEachLevelIs) {
  auto unique = List({"T", "A"});
  // Set before the lists are built from this vector. Only the entry in the unique list carries it;
  // the loop's entry for A does not.
  unique[1].levelSettingsOverride = {.levelTime = 90, .difficulty = LevelDifficulty::Hard};
  LevelListSettings lists(kLevels, unique, List({"A", "B"}));
  struct Case {
    int real, loop;
    const char* scene;
    bool isLoop;
    int sampled;
  };
  // There are two unique levels, so a real number of 3 means the loop. Loop level 3 in a list of
  // two comes round to the first entry, A, while the number used for sampling stays 3.
  for (const auto& [real, loop, scene, isLoop, sampled] : {Case{1, 1, "T", false, 1},
                                                           {2, 1, "A", false, 2},
                                                           {3, 1, "A", true, 1},
                                                           {3, 2, "B", true, 2},
                                                           {3, 3, "A", true, 3}}) {
    const LevelSample sample = lists.GetLevelSample(57, real, loop);
    EXPECT_EQ(sample.sceneName, scene);
    EXPECT_EQ(sample.isLoopLevel, isLoop);
    EXPECT_EQ(sample.levelNoUsedForSampling, sampled);
    // The shown number is passed through and has no part in the choice here.
    EXPECT_EQ(sample.levelNo, 57);
  }
  EXPECT_EQ(lists.GetLevelSample(2, 2, 1).GetLevelTime(), 90);
  EXPECT_EQ(lists.GetLevelSample(2, 2, 1).GetDifficulty(), LevelDifficulty::Hard);
  EXPECT_EQ(lists.GetLevelSample(3, 3, 1).GetLevelTime(), 60) << "the other list says nothing of it";

  // The values of the build come first, 60 and Easy, and those of the override follow.
  EXPECT_EQ(lists.GetLevelSample(2, 2, 1).GetExtractedLevelDataInfoText(),
            "[60]<color=green>Easy</color>-NoneOverride Difficulty: HardOverride Time: 90");

  // The override answers for level 57 although the real number 1 would lead to T. Level 58 is not
  // covered, so the list decides again.
  lists.levelEntryOverride = LevelEntryOverride{57, {"B"}, true};
  EXPECT_EQ(lists.GetLevelSample(57, 1, 1).sceneName, "B");
  EXPECT_EQ(lists.GetLevelSample(58, 1, 1).sceneName, "T");
}

// New mechanics arrive at levels 1, 5 and 9. ColoredPath at level 5 is known since level 1, so
// Crate is the new one there.
TEST(LevelList, TellsHowFarTheNextMechanicIs) {
  using enum MechanicType;
  const LevelListSettings lists({{"1", {.mechanics = {ColoredPath}}},
                                 {"-", {}},
                                 {"5", {.mechanics = {Crate, ColoredPath}}},
                                 {"9", {.mechanics = {Apple}}}},
                                List({"1", "-", "-", "-", "5", "-", "-", "-", "9", "-"}), {});
  struct Case {
    int level;
    MechanicType next;
    int remaining;
    float start, end;
  };
  // From level 2 to level 5 the bar has four steps of 0.25. Level 2 fills the first, from 0 to
  // 0.25, with 3 levels remaining; level 5 fills the last, from 0.75 to 1, with none remaining.
  // Level 1 brings its mechanic at once, so its only step fills the whole bar.
  for (const auto& [level, next, remaining, start, end] :
       {Case{1, ColoredPath, 0, 0, 1}, {2, Crate, 3, 0, 0.25f}, {5, Crate, 0, 0.75f, 1}, {6, Apple, 3, 0, 0.25f}}) {
    const auto found = lists.GetNewMechanicProgression(level);
    ASSERT_TRUE(found) << level;
    EXPECT_EQ(found->mechanicType, next) << level;
    EXPECT_EQ(found->remainingLevels, remaining) << level;
    EXPECT_FLOAT_EQ(found->barStart, start) << level;
    EXPECT_FLOAT_EQ(found->barEnd, end) << level;
  }
  // Level 10 is the last of the list and comes after the last new mechanic; level 11 is already
  // past the list's end.
  EXPECT_FALSE(lists.GetNewMechanicProgression(10)) << "all are known";
  EXPECT_FALSE(lists.GetNewMechanicProgression(11)) << "in the loop";
}

TEST(ProgressData, MovesOnWithEachWin) {
  UseLists({"001", "002"}, {"003"});
  ProgressData& progress = ProgressData::Get();
  // Starting from 1 and 1, the first two wins use up the unique levels. From then on the real
  // number stays at 3, one past the list, and the loop counter moves instead.
  for (const auto& [real, loop] : {std::pair(2, 1), {3, 1}, {3, 2}, {3, 3}}) {
    progress.LevelCompleted();
    EXPECT_EQ(progress.realLastUnlockedLevel, real);
    EXPECT_EQ(progress.loopLevel, loop);
  }
  EXPECT_EQ(progress.lastUnlockedLevel, 5);
  EXPECT_EQ(progress.winStreakCount, 4);

  // The locked win raises the shown number from 5 to 6 and leaves the loop at 3. The lock is then
  // spent, so the next win counts in full.
  progress.lockProgressionOnce = true;
  progress.LevelCompleted();
  EXPECT_EQ(progress.loopLevel, 3);
  EXPECT_EQ(progress.lastUnlockedLevel, 6);
  progress.LevelCompleted();
  EXPECT_EQ(progress.loopLevel, 4);
}

TEST(ProgressData, CountersStayWithinTheLists) {
  UseLists({"001", "002", "003"}, {});
  // With three unique levels the highest real number is 4. A stored 0 takes the shown number
  // first, so 37 ends at 4 and -5 at 1; a stored -7 is no such placeholder and goes straight to 1.
  for (const auto& [shown, stored, real] : {std::tuple(2, 0, 2), {37, 0, 4}, {95, 95, 4}, {-5, 0, 1}, {3, -7, 1}}) {
    ProgressData progress{.lastUnlockedLevel = shown, .realLastUnlockedLevel = stored, .loopLevel = -1};
    EXPECT_EQ(progress.GetRealLastUnlockedLevel(), real) << shown << " " << stored;
    EXPECT_EQ(progress.realLastUnlockedLevel, real);
    EXPECT_EQ(progress.loopLevel, 1);
  }
}

TEST(ProgressData, FollowsLevelsThatMovedInTheList) {
  const auto list = List({"a", "b", "c", "d", "e"});
  // These five names only set the bounds, which makes 6 a place in the loop. The places themselves
  // are looked up in the list above.
  UseLists({"001", "002", "003", "004", "005"}, {});
  struct Case {
    const char *entered, *completed;
    int before, after;
  };
  // Entering "d" leads to its place, 4; completing "c" leads to the one after it, 3 + 1 = 4.
  // Completing "a" would give 2, which is behind 3, so nothing moves. In the last row 0 first
  // becomes 3, and "b" at 2 cannot pull it back.
  for (const auto& [entered, completed, before, after] : {Case{"d", "", 2, 4},
                                                          {"a", "", 2, 2},
                                                          {"", "c", 2, 4},
                                                          {"", "a", 3, 3},
                                                          {"gone", "", 2, 2},
                                                          {"", "", 2, 2},
                                                          {"d", "", 6, 6},
                                                          {"b", "", 0, 3}}) {  // 0 stands for the level shown
    ProgressData progress{.lastUnlockedLevel = 3,
                          .realLastUnlockedLevel = before,
                          .enteredLastUniqSceneName = entered,
                          .completedLastUniqSceneName = completed};
    progress.UpdateLastPlayedUniqLevelIfOutdated(list);
    EXPECT_EQ(progress.realLastUnlockedLevel, after) << entered << " " << completed;
  }
}

TEST(ProgressData, ABegunLevelIsPlayedToItsEndWhateverTheListsSay) {
  UseLists({"001", "002", "003"}, {"004", "005"});
  ProgressData& progress = ProgressData::Get();
  // A real number of 4 is one past the three unique levels, so the player is at the first loop
  // level, "004". This must be set before LoadScene, which notes from it that the scene belongs to
  // the loop.
  progress = {.lastUnlockedLevel = 9, .realLastUnlockedLevel = 4, .loopLevel = 1};
  progress.LoadScene("004");
  // The loop's order is swapped during the level, so loop level 1 now means "005".
  UseLists({"001", "002", "003"}, {"005", "004"});
  RealignProgress();
  const LevelSample sample = LevelListSettings::Instance().GetLevelSample(9, 4, 1);
  EXPECT_EQ(sample.sceneName, "004");
  EXPECT_TRUE(sample.isLoopLevel);
  progress.LevelCompleted();
  EXPECT_EQ(progress.loopLevel, 1) << "the place in the list was not reached by this win";
  // The override was for level 9. Level 10 follows the list again, and with the loop still at 1
  // that is "005", which would have been skipped if the win had counted.
  EXPECT_EQ(LevelListSettings::Instance().GetLevelSample(10, 4, 1).sceneName, "005");
}

}  // namespace
