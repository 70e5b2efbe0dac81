/*
 * Checks what reaches the crash reporter, using a LocalCrashReporter whose lines and keys can be
 * read back. The fixture installs it and then calls Init, so a test's line numbers start at 0. Two
 * tests switch runMode to show that a development run reports less, and the destructor sets it
 * back for the next test. The last test runs the game in a child process that cannot store
 * anything and reads the outcome from its exit status.
 */
#include "app/CrashReport.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "app/PlayerData.h"
#include "engine/Files.h"
#include "engine/FrameLoop.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/RunMode.h"
#include "services/sdk/CrashReporter.h"
#include "services/sdk/PublisherAds.h"
#include "tests/LogCapture.h"

using namespace Vesko;

namespace SDK::CrashReportUtils {
namespace {

struct CrashReport : testing::Test {
  CrashReport() {
    CrashReporter::Replace(reporter);
    Init();
  }
  ~CrashReport() override { runMode = RunMode::Device; }
  LocalCrashReporter reporter;
};

TEST_F(CrashReport, GetsWarningsOfAllThreadsOnceItIsReady) {
  // Comes before the reporter is announced, so it is missing below and number 0 goes to the next
  // warning.
  std::thread([] { Log::Warning("too early"); }).join();
  PublisherAds::Instance().crashReporterInitialized();
  // Announced twice, the reporter must still get "low memory" once.
  PublisherAds::Instance().crashReporterInitialized();
  std::thread([] { Log::Warning("low memory"); }).join();
  Log::Info("all is well");
  SnakeMovement({1, 2}, {1, 3});
  OnApplicationFocus(false);
  EXPECT_EQ(reporter.calls.lines,
            (std::vector<std::string>{"[GameCrashReportLog](0) Warning low memory ",
                                      "[GameCrashReportLog](1) snake_movement endPos:(1,2) newEndPos:(1,3)",
                                      "[GameCrashReportLog](2) on_application_focus False"}));
  runMode = RunMode::Development;
  FreezeTimeUsed();
  EXPECT_EQ(reporter.calls.lines.size(), 3u);
}

TEST_F(CrashReport, KnowsThePlayerButNotHisPurchases) {
  Game::CurrencyData::Get().goldCoin = 55;
  Game::PurchaseData::Get().adsRemoved = true;
  UpdateCrashReportKeys();
  EXPECT_EQ(reporter.keys["ads_removed"], "True");
  EXPECT_EQ(reporter.keys["pellarin_id"].size(), 16u);
  const Json player = Json::Parse(reporter.keys["player_data"]);
  EXPECT_EQ(player.At("currencyData").At("goldCoin").AsInt(), 55);
  EXPECT_EQ(player.Find("purchaseData"), nullptr);
  EXPECT_NE(reporter.keys["player_data"].find('\n'), std::string::npos) << "people read it";
  EXPECT_EQ(PlayerWithoutPurchases().find('\n'), std::string::npos) << "each scene logs it";
  runMode = RunMode::Development;
  UpdateCrashReportKeys();
  EXPECT_EQ(reporter.keys["pellarin_id"], "pellarin_not_initialized");
}

// What the reporter logs of its own trouble comes back to it. In a child process, as the game once stood still here.
TEST_F(CrashReport, WithoutADataFolderTheGameGoesOn) {
  const pid_t child = fork();
  if (child == 0) {
    // A child that hangs is ended by SIGALRM after ten seconds; WIFEXITED is then false, and the
    // parent does not wait for ever.
    alarm(10);
    const LogCapture expected;
    static int errors = 0;
    Log::AddHook([](Log::Level level, std::string_view, std::string_view) { errors += level >= Log::Level::Error; });
    PublisherAds::Instance().crashReporterInitialized();
    // /dev/null is no directory, so nothing can be created below it and saving fails.
    Files::SetDataFolder("/dev/null/player");
    UpdateCrashReportKeys();
    for (int i = 0; i < 3; ++i) {
      Game::PlayerData::SaveImmediately();
      FrameLoop::Step();
    }
    // The error count is the exit code: three saves are tried, yet one error is expected.
    _exit(errors);
  }
  int status = 0;
  waitpid(child, &status, 0);
  EXPECT_TRUE(WIFEXITED(status)) << "it hangs";
  EXPECT_EQ(WEXITSTATUS(status), 1) << "errors";
}

}  // namespace
}  // namespace SDK::CrashReportUtils
