/*
 * Drives the panel as a user would, pressing controls by their captions while a menu runs, and
 * then looks at the captions drawn, the game's data, the log or the reports. The fixture logs in
 * and opens the panel before each of its tests, so a further press on DevUI closes it. The tests
 * of a development run and of FPSSampler need no open panel and do without the fixture.
 */
#include "devtools/Panel/DevPanel.h"

#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/GrandDeal/GrandDealData.h"
#include "Game-Meta/WipeOut/WipeOutData.h"
#include "Game/Scripts/Tool/ToolData.h"
#include "app/CustomSceneManager.h"
#include "app/PlayerData.h"
#include "app/PlayerStorage.h"
#include "app/TimeOffset.h"
#include "devtools/Panel/FPSSampler.h"
#include "devtools/Panel/TabTable.h"
#include "engine/ImmediateGui.h"
#include "engine/Preferences.h"
#include "engine/RunMode.h"
#include "services/Clock.h"
#include "services/sdk/PublisherAnalytics.h"
#include "tests/LogCapture.h"
#include "tests/MenuRun.h"

using namespace Game;
using namespace Vesko;

namespace {

bool IsShown(std::string_view caption) {
  const auto& all = Gui::Captions();
  return std::ranges::find(all, caption) != all.end();
}

struct DevPanel : testing::Test {
  // The member menu is constructed before this body, so there is a running menu when the button is
  // pressed.
  DevPanel() {
    *DevUIMono::loggedIn = true;
    Press("DevUI");
  }
  static void Press(std::string_view caption, int occurrence = 0) {
    Gui::Press(caption, occurrence);
    // Frames must pass before a test looks at the result, since pages take a press and draw their
    // captions only in OnGui.
    MenuRun::Frames(2);
  }
  MenuRun menu;
};

TEST_F(DevPanel, ShowsAllItsPages) {
  for (const TabEntry& tab : kPanelTabs) {
    Press(tab.name);
    EXPECT_FALSE(IsShown("No Tab Added"));
  }
  for (const TabEntry& tab : kCheatTabs) Press(tab.name);  // within the last one
  Press("Data");
  Press("Show/Hide");
  EXPECT_TRUE(IsShown("CopyJson"));
  // This is the second press, after the one in the fixture, so the panel closes and the page names
  // are no longer drawn.
  Press("DevUI");
  EXPECT_FALSE(IsShown("Data"));
}

TEST_F(DevPanel, OpensOnlyForThoseWhoAreListed) {
  // Logout is on the Main page, which has index 0, where currentTabIdx begins. Afterwards OnGui
  // returns before it draws the DevUI button, so pressing that can only log that there is no such
  // control.
  Press("Logout");
  MenuRun::Frames(2);
  LogCapture log;
  Press("DevUI");
  EXPECT_TRUE(log.Has("No control 'DevUI'"));
}

TEST_F(DevPanel, ReplacedPagesGoToTheEnd) {
  DevUIMono& panel = DevUIMono::Instance();
  struct Page : DevUITabBase {
    explicit Page(std::string text) : text(std::move(text)) {}
    void OnGUI(int, int) override { Gui::Label(text); }
    std::string text;
  };
  // Without forceReplace the page that is already there wins, and this one is dropped.
  panel.AddTab("Data", std::make_unique<Page>("unwanted"));
  panel.AddTab("Data", std::make_unique<Page>("wanted"), true);
  Press("Data");
  EXPECT_TRUE(IsShown("wanted"));
  const auto& all = Gui::Captions();
  // Cheat was the last page and has moved into the place of Data, while the new Data was appended,
  // so its caption is drawn later.
  EXPECT_GT(std::ranges::find(all, "Data"), std::ranges::find(all, "Cheat"));
}

TEST_F(DevPanel, TurnsTheClockAndGivesWhatIsMissing) {
  const int coins = CurrencyData::Get().goldCoin;
  const DateTime now = TimeProvider::Now();
  Press("Time");
  Press("Day++");
  Press("Day++");
  Press("Hour--");
  // Two days less one hour are 47 hours. The tolerance of a minute covers the time that the test
  // itself takes.
  EXPECT_NEAR((TimeProvider::Now() - now).TotalMinutes(), 47 * 60, 1);
  // The same 47 hours, as 1 day and 23 hours.
  EXPECT_TRUE(IsShown("TimeOffset: 01:23:00:00"));
  Press("Reset Time Offset");
  EXPECT_FALSE(TimeOffset::Enabled());

  Press("Cheat");
  Press("Currency");
  Press("100 Coin");
  EXPECT_EQ(CurrencyData::Get().goldCoin, coins + 100);
  Press("Heart");
  // Emptied first, so that the cheat has something to fill.
  HeartData::Get().currentAmount = 0;
  Press("Fill Hearts");
  EXPECT_TRUE(HeartData::Get().IsMaxed());
  const double before = HeartData::Get().UnlimitedTimeLeft().TotalMinutes();
  // The page reads its text field while it is drawn, so a frame must pass between typing and
  // pressing.
  Gui::Enter(0, "7");
  MenuRun::Frames(1);
  Press("Custom Amount Set Unlimited Heart Min");
  EXPECT_NEAR(HeartData::Get().UnlimitedTimeLeft().TotalMinutes(), before + 7, 0.1);
}

// The menu, not the cheat, finds that a step is done: it has more to do then.
TEST_F(DevPanel, WinsLevelsOfTheGrandDeal) {
  GrandDealSessionData& deal = GrandDealData::Get().currentSessionData;
  // The session runs from yesterday to the day after tomorrow, so the present lies within it.
  GrandDealData::Get().StartNewSession({TimeProvider::Now().AddDays(-1), TimeProvider::Now().AddDays(2)});
  // A copy, because the state itself changes under the cheat.
  const std::string before = deal.activeQuests.at(0).questState.state;
  Press("Cheat");
  Press("Grand Deal");
  Press("Increase Win Level Count");
  EXPECT_NE(deal.activeQuests.at(0).questState.state, before);
}

TEST_F(DevPanel, ReportsWhatCheatsGive) {
  SDK::LocalAnalytics publisher;
  // Must come before the first cheat, or its report would go elsewhere.
  SDK::PublisherAnalytics::Replace(publisher);
  Press("Cheat");
  Press("Tools");
  Press("10 All Tools");
  EXPECT_EQ(ToolData::Get().pickerToolCount, 10);
  // The given and the final amount are both 10, so the player had none of this tool before.
  EXPECT_TRUE(publisher.reports.Has("transaction booster_Picker level 1 amount=10 final_amount=10 source=cheat"));
  // The cheat goes through booster_None as well, whose final amount stays 0.
  EXPECT_EQ(publisher.reports.Last(), "transaction booster_None level 1 amount=10 final_amount=0 source=cheat");

  WipeOutData::Get().StartNewSession(WipeOutVersion::Default);
  Press("Island Quest");
  Press("Win Step");
  EXPECT_TRUE(publisher.reports.Last().starts_with("event island_quest_step_reached"));
  Press("Lose Step");
  // The quest has failed already, so the second loss must not report it again.
  Press("Lose Step");
  EXPECT_EQ(std::ranges::count_if(publisher.reports.lines,
                                  [](const auto& line) { return line.starts_with("event island_quest_failed"); }),
            1);
}

TEST_F(DevPanel, ForgetsThePlayer) {
  // Puts something into the storage, so that finding it empty later proves the deletion.
  PlayerData::SaveImmediately();
  Preferences::SetInt("something", 1);
  Press("Reset And Quit");
  EXPECT_TRUE(FrameLoop::IsQuitting());
  EXPECT_EQ(PlayerStorage::StoredText(), "");
  EXPECT_FALSE(Preferences::Has("something"));
}

TEST_F(DevPanel, JumpsToAnyLevel) {
  Press("Levels");
  Gui::Enter(0, "40");
  MenuRun::Frames(1);
  // Asks for the sample with the same arguments as the page does, since the scene name is part of
  // the button's caption.
  const std::string scene = LevelListSettings::Instance().GetLevelSample(40, 40, -1).sceneName;
  Press("Jump to Level 40 : " + scene);
  // Loading takes some frames. The limit of 300 lets the test fail instead of hanging if the level
  // never comes.
  for (int i = 0; i < 300 && CustomSceneManager::GetCurrentSceneType() != SceneType::Level; ++i) MenuRun::Frames(1);
  EXPECT_EQ(CustomSceneManager::CurrentLevelNo(), 40);
}

TEST(DevelopmentRun, HasItsPanelAlsoWhenItBeginsInALevel) {
  runMode = RunMode::Development;
  ASSERT_TRUE(App::Enter("012"));
  // Holds by the rule in LogInDevelopers that a development run with an empty list counts as a
  // developer's.
  EXPECT_TRUE(*DevUIMono::loggedIn);
}

TEST(FPSSampler, CountsTheLastHundredFrames) {
  FPSSampler sampler;
  EXPECT_EQ(sampler.Sample().meanFPS, 30);
  for (const float seconds : {0.016f, 0.017f, 0.020f, 0.033f}) sampler.Update(seconds);
  const FPSSample sample = sampler.Sample();
  EXPECT_EQ(sample.nFrames, 4);
  // The times add up to 0.086 s, on average 0.0215 s, which makes 46.5 and so 47. Averaging the
  // four rates would give about 50 instead.
  EXPECT_EQ(sample.meanFPS, 47);
  EXPECT_EQ(sample.maxFPS, 62);
  EXPECT_EQ(sample.minFPS, 30);
  // Of four sorted times the one at index 4 / 2 = 2 is taken, 0.020 s.
  EXPECT_EQ(sample.medianFPS, 50);
  for (int i = 0; i < 100; ++i) sampler.Update(5);
  // A hundred frames push out the first four, and each 5 s counts as 1 s, so even the best rate is
  // 1.
  EXPECT_EQ(sampler.Sample().maxFPS, 1);
}

}  // namespace
