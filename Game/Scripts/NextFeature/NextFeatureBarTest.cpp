/*
 * Checks the bar on the screen of a won level against a made-up level list, and then that the real
 * settings describe all the mechanics.
 */
#include "Game/Scripts/NextFeature/NextFeatureBar.h"

#include <gtest/gtest.h>

#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "app/LevelList.h"
#include "app/ProgressData.h"
#include "engine/graphics/Sprite.h"
#include "services/Settings.h"
#include "tests/LevelRun.h"

namespace Game {
namespace {

TEST(NextFeatureBar, GrowsWithEachWinAndNamesWhatWasReached) {
  std::vector<LevelEntryRemote> levels;
  LevelListSettings::LevelsByName data;
  for (int i = 1; i <= 9; ++i) {
    levels.push_back({std::to_string(i)});
    // Only the ninth level brings something new, so the first eight wins lead up to it.
    data[std::to_string(i)].mechanics = i == 9 ? std::vector{MechanicType::FrozenHole} : std::vector<MechanicType>();
  }
  LevelListSettings::Instance() = LevelListSettings(data, levels, {});

  struct Case {
    int levelNo;
    const char *before, *after, *name;
  };
  // The first win goes from nothing to an eighth of the way, the eighth win fills the bar and
  // names the mechanic. After the ninth nothing new follows, and no bar is to be found.
  for (const Case& one : {Case{1, "0%", "12%", ""}, {8, "88%", "100%", "Frozen holes"}, {9, nullptr, nullptr, ""}}) {
    ProgressData::Get().realLastUnlockedLevel = one.levelNo;
    LevelRun run("001");
    run.Driver().Systems().Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
    // After 45 frames the label must still have its first value; 60 more let the wait and the fill
    // run out.
    run.Frames(45);
    GameObject* bar = FindObject("NextFeature");
    ASSERT_EQ(bar != nullptr, one.before != nullptr) << one.levelNo;
    if (!bar) continue;
    EXPECT_EQ(bar->FindChild("Bar/Label")->Get<Text>()->text, one.before);
    run.Frames(60);
    EXPECT_EQ(bar->FindChild("Bar/Label")->Get<Text>()->text, one.after);
    EXPECT_EQ(bar->FindChild("Name")->Get<Text>()->text, one.name);
  }
}

TEST(NextFeatureBar, HasWordsAndAPictureForEveryMechanic) {
  // Goes through the names of the enum itself, so a mechanic added there without an entry in the
  // settings fails here.
  for (const EnumName& mechanic : NamesOf(MechanicType())) {
    const FeatureData* feature =
        GlobalSettings<FeatureSettings>::Instance().GetFeatureData(static_cast<MechanicType>(mechanic.value));
    ASSERT_TRUE(feature) << mechanic.name;
    EXPECT_FALSE(feature->featureName.empty() || feature->mechanicDescription.empty()) << mechanic.name;
    EXPECT_TRUE(FindSprite(feature->fillImageSprite)) << mechanic.name;
  }
}

}  // namespace
}  // namespace Game
