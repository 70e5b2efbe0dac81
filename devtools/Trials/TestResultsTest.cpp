/*
 * Forces wins of a level and checks that they add rows to the results table only once a developer
 * is logged in, and that FromCSV reads such a row back and rejects malformed lines.
 */
#include "devtools/Trials/TestResults.h"

#include <gtest/gtest.h>

#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "devtools/Panel/DevPanel.h"
#include "tests/LevelRun.h"

using namespace Game;

namespace {

void Win(int afterFrames) {
  LevelRun run("014");
  run.Drag("a.head 0,0");  // a touch begins it, wherever it leads
  run.Frames(afterFrames);
  run.Driver().Systems().Get<LevelEndDetectionSystem>().triggerLevelComplete = true;
  run.Frames(10);
}

TEST(TestResults, EachLevelThatADeveloperWinsIsARow) {
  Win(10);
  EXPECT_FALSE(Vesko::Files::Read(VeskoTestData::Table())) << "players get no table";
  *DevUIMono::loggedIn = true;
  Win(10);
  Win(300);
  const std::string text = Vesko::Files::Read(VeskoTestData::Table()).value();
  EXPECT_TRUE(text.starts_with("LevelNo,FailCount,RestartCount,TimeToComplete\n")) << text;
  // The heading and the two wins since the login.
  EXPECT_EQ(std::ranges::count(text, '\n'), 3);
  // The text ends in a newline, so the search starts before it; the row runs from after the
  // previous newline up to the final one.
  const std::size_t last = text.rfind('\n', text.size() - 2) + 1;
  const VeskoTestData row = VeskoTestData::FromCSV(std::string_view(text).substr(last, text.size() - 1 - last));
  EXPECT_EQ(row.failCount, 0);
  EXPECT_GT(row.timeToComplete, 5);

  for (const char* wrong : {"", "1,2,3", "1,2,3,4.00,5", "1;2;3;4", "a,2,3,4"})
    EXPECT_THROW(VeskoTestData::FromCSV(wrong), std::runtime_error) << wrong;
}

}  // namespace
