/*
 * Runs the clock against a local server or a replaced device clock and measures how far the game's
 * time is from the device's. The sync cases load the player's data where the routine would
 * otherwise wait for it, call Initialize and step frames until a result is there. Two other cases
 * write broken texts into the preferences and read the clock without a sync. The two loops that
 * sync once per round reset the app after each.
 */
#include "app/TimeManager.h"

#include <gtest/gtest.h>

#include "app/App.h"
#include "app/PlayerData.h"
#include "engine/FrameLoop.h"
#include "engine/Preferences.h"
#include "engine/System.h"
#include "engine/Time.h"
#include "services/BuildSettings.h"
#include "services/Clock.h"
#include "services/Settings.h"
#include "services/sdk/DeviceClock.h"
#include "tests/LocalServer.h"
#include "tests/LogCapture.h"

using namespace Game;
using namespace Vesko;

namespace {

constexpr double kHour = 60;  // minutes

double MinutesAhead() {  // of the device's clock
  return (TimeProvider::UtcNow() - DateTime::SystemUtc()).TotalMinutes();
}

void UseServer(const std::string& address) {
  GlobalSettings<SDK::BuildSettings>::Instance().serverAddress = address;
}

// Sleeps a millisecond after each frame, for the answer comes from outside the frame loop. After
// 3000 frames it gives up, and the last look at the condition makes the test fail.
void FramesUntil(auto condition) {
  for (int i = 0; i < 3000 && !condition(); ++i) {
    FrameLoop::Step();
    usleep(1000);
  }
  EXPECT_TRUE(condition());
}

// A tick is 100 ns, so 10,000 of them make a millisecond. The doubled braces come out of
// fmt::format as single ones.
std::string Answer(double minutesAhead) {
  const DateTime time = DateTime::SystemUtc() + TimeSpan::FromMinutes(minutesAhead);
  const auto milliseconds = (time - DateTime::FromUnixMilliseconds(0)).ticks / 10'000;
  return fmt::format("HTTP/1.0 200 OK\r\n\r\n{{\"time\":{}}}", milliseconds);
}

TEST(TimeManager, CorrectsAClockThatIsMoreThanFiveMinutesOff) {
  struct Case {
    std::string answer;
    double ahead;
  };
  // The answers lie on both sides of the limit of five minutes. All four are fixed before the
  // first round, so the later ones age a little while the earlier rounds run; the tolerance of 0.1
  // minutes is six seconds.
  for (const auto& [answer, ahead] : {Case{Answer(6), 6}, {Answer(-6), -6}, {Answer(4), 0}, {Answer(-4), 0}}) {
    const Server server(answer);
    UseServer(server.url);
    PlayerData::Get();
    TimeManager::Initialize();
    FramesUntil([] { return TimeManager::Instance()->LastSync().has_value(); });
    EXPECT_NEAR(MinutesAhead(), ahead, 0.1);
    EXPECT_EQ(CheatData::Get().deviceTimeChanged, ahead != 0);
    App::Reset();
  }
}

TEST(TimeManager, WithoutASensibleAnswerTheDeviceCounts) {
  // Some of these are well-formed numbers that must still be refused: as Unix milliseconds,
  // 1000000000000 lies in 2001 and 5000000000000 in 2128.
  for (const char* body :
       {"", "no", "[]", "{}", "{\"time\":\"12\"}", "{\"time\":0}", "{\"time\":-5}", "{\"time\":1000000000000}",
        "{\"time\":9223372036854775807}", "{\"time\":5000000000000}", "{\"time\":1.5}"}) {
    const Server server(fmt::format("HTTP/1.0 200 OK\r\n\r\n{}", body));
    UseServer(server.url);
    PlayerData::Get();
    LogCapture log;
    TimeManager::Initialize();
    FramesUntil([] { return TimeManager::Instance()->LastSync().has_value(); });
    EXPECT_NEAR(MinutesAhead(), 0, 0.1) << body;
    // Shows that the body arrived and was refused; a server that was never reached would also
    // leave the difference at 0.
    EXPECT_TRUE(log.Has("Error parsing server time response")) << body;
    App::Reset();
  }
}

TEST(TimeManager, WithoutAServerAClockThatWasTurnedIsCorrected) {
  // Nanoseconds become seconds here, and three hours of 3600 seconds are taken off. The package's
  // clock then runs 180 minutes behind the device, and without a server it is the one that counts.
  const std::int64_t threeHoursAgo = Time::MachineClock() / 1'000'000'000 - 3 * 3600;
  SDK::LocalDeviceClock clock([=] { return System::Timekeeping{.fromNetwork = threeHoursAgo}; });
  SDK::DeviceClock::Replace(clock);
  PlayerData::Get();
  TimeManager::Initialize();
  FramesUntil([] { return TimeManager::Instance()->LastSync().has_value(); });
  EXPECT_NEAR(MinutesAhead(), -3 * kHour, 0.1);
}

TEST(TimeManager, TheGameStandsStillWhileThePlayerIsAway) {
  PlayerData::Get();
  TimeManager::Freeze();
  TimeManager::Initialize();
  FramesUntil([] { return TimeManager::Instance()->LastSync().has_value(); });

  // Sets the game's time well apart from the device's, so the test can tell which of the two was
  // stored when focus was lost.
  TimeProvider::ChangeTimeProvider(std::make_shared<TimeProviderWithTimeOffset>(TimeSpan::FromHours(-6)));
  TellFocus(false);
  EXPECT_NEAR(MinutesAhead(), -6 * kHour, 0.1);
  const DateTime frozen = TimeProvider::UtcNow();
  // Long enough for a running clock to show another reading.
  usleep(2000);
  EXPECT_EQ(TimeProvider::UtcNow(), frozen);
  TellFocus(true);
  EXPECT_EQ(TimeProvider::UtcNow(), frozen) << "until the server has answered";
  // The new sync measures from the device's clock and drops the offset of -6 hours, which brings
  // the difference back to about 0.
  FramesUntil([] { return MinutesAhead() > -1; });
}

// The old answer would be compared with the device's time of the player's return.
TEST(TimeManager, AnAnswerFromBeforeThePlayerLeftIsNotUsed) {
  PlayerData::Get();
  const Server server(Answer(3 * kHour));
  UseServer(server.url);
  TimeManager::Initialize();
  // One frame lets the sync get going before focus is lost, and the 20 ms give its answer time to
  // arrive too late. The second sync has no server, so a lead of 180 minutes could come only from
  // the old answer.
  FrameLoop::Step();
  TellFocus(false);
  usleep(20'000);
  UseServer("");
  TellFocus(true);
  FramesUntil([] { return TimeManager::Instance()->LastSync().has_value(); });
  EXPECT_NEAR(MinutesAhead(), 0, 0.1);
}

TEST(TimeManager, KnowsWhenThePlayerWasLastHere) {
  // finishSync has to copy this value before LateUpdate overwrites it. The last check shows that
  // the overwriting has happened too, while the session info still holds 1234.
  UserData::Get().lastSavedSessionTimeTickUtc = 1234;
  EXPECT_FALSE(TimeManager::TryGetSessionInfo());
  TimeManager::Initialize();
  FramesUntil([] { return TimeManager::TryGetSessionInfo().has_value(); });
  EXPECT_EQ(TimeManager::TryGetSessionInfo()->prevSessionEnd.ticks, 1234);
  EXPECT_NEAR((TimeManager::TryGetSessionInfo()->thisSessionStart - DateTime::SystemUtc()).TotalMinutes(), 0, 0.1);
  EXPECT_GT(UserData::Get().lastSavedSessionTimeTickUtc, 1234);
}

TEST(TimeManager, AnUnreadableFrozenTimeIsTheDevicesTime) {
  // The two ends of std::int64_t and 0 parse without a fault, so it is IsBelievable that has to
  // refuse them.
  for (const char* text : {"yesterday", "", "0", "9223372036854775807", "-9223372036854775808"}) {
    Preferences::SetText("TimeSyncManager.LastSavedFrozenDateNowUtc", text);
    LogCapture log;
    TimeManager::Freeze();
    EXPECT_NEAR(MinutesAhead(), 0, 0.1) << text;
    // A missing key would give the device's time without this line, so it proves that the text was
    // read.
    EXPECT_TRUE(log.Has("could not be parsed")) << text;
  }
}

TEST(TimeManager, AnUnbelievableOffsetOfTheServerIsNone) {
  for (const char* text : {"9223372036854775807", "-9223372036854775808", "soon"}) {
    Preferences::SetText("device_clock_server_offset", text);
    const TimeSpan off = SDK::DeviceClock::Instance().UtcNowWithServerOffset() - DateTime::SystemUtc();
    EXPECT_NEAR(off.TotalMinutes(), 0, 0.1) << text;
  }
}

}  // namespace
