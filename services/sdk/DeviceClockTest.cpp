/*
 * Checks which source of time LocalDeviceClock believes after a restart. Later plays one start of
 * the game: it sets the device's clock, builds a new clock object and starts a session. Only the
 * preferences link one start with the next, so each case first puts them into a known state and
 * the order of the calls matters.
 */
#include "services/sdk/DeviceClock.h"

#include <gtest/gtest.h>

#include "engine/Preferences.h"
#include "engine/Time.h"
#include "tests/LogCapture.h"

using namespace Vesko;

namespace {

constexpr std::int64_t kHour = 3'600'000'000'000, kStart = 500'000 * kHour;  // January 2027

// What it is one start of the game later, in hours after the first.
double Later(double device, System::Timekeeping machine) {
  Time::SetMachineClock(kStart + static_cast<std::int64_t>(device * kHour));
  // A new object begins with no correction, so what it knows of the start before comes from the
  // preferences.
  SDK::LocalDeviceClock clock([machine] { return machine; });
  clock.StartSession();
  return (clock.UtcNow() - DateTime::FromUnixMilliseconds(kStart / 1'000'000)).TotalMinutes() / 60;
}

TEST(DeviceClock, GoesOnEvenlyWhateverThePlayerSets) {
  constexpr auto kNetwork = [](double hours) {
    // Nanoseconds to whole Unix seconds, the unit in which Refresh takes the network's time.
    return (kStart + static_cast<std::int64_t>(hours * kHour)) / 1'000'000'000;
  };
  struct Case {
    const char* what;
    double device;
    System::Timekeeping machine;
    double expected;
  };
  // The first start leaves 0 h at 5 h since boot "a". At 6 h on the same boot the answer is 1
  // whatever the device says, unless a time server speaks. Another boot, a count of 5 h or less,
  // or an empty boot name gives the device's own time.
  for (const auto& [what, device, machine, expected] :
       std::vector<Case>{{"an hour passed", 1, {"a", 6 * kHour}, 1},
                         {"turned ahead", 4, {"a", 6 * kHour}, 1},
                         {"turned back", -40, {"a", 6 * kHour}, 1},
                         {"put right by a time server", 4, {"a", 6 * kHour, kNetwork(4)}, 4},
                         {"turned for this process only", 4, {"a", 6 * kHour, kNetwork(1)}, 1},
                         {"started anew", 4, {"b", 0}, 4},
                         {"put right and started anew", -40, {"b", 0}, -40},
                         {"an earlier state of a virtual machine", 4, {"a", 2 * kHour}, 4},
                         {"a machine that does not count since its start", 4, {"a", 5 * kHour}, 4},
                         {"a machine that does not name its starts", -4, {"", 6 * kHour}, -4}}) {
    Preferences::DeleteAll();
    EXPECT_EQ(Later(0, {"a", 5 * kHour}), 0);
    EXPECT_EQ(Later(device, machine), expected) << what;
  }
}

TEST(DeviceClock, WithoutASensibleMemoryTheDeviceIsBelieved) {
  for (const char* text : {"", "{}", "[", R"({"utc":9223372036854775807,"sinceBoot":0,"boot":"a"})",
                           R"({"utc":639000000000000000,"sinceBoot":-9223372036854775808,"boot":"a"})"}) {
    Preferences::SetText("device_clock_last_seen", text);
    LogCapture log;
    EXPECT_EQ(Later(4, {"a", 6 * kHour}), 4) << text;
    // The start before stored 4 h at 6 h since boot, so 7 h gives 4 + 7 - 6 = 5, not the device's
    // 9.
    EXPECT_EQ(Later(9, {"a", 7 * kHour}), 5) << text << " is replaced";
  }
}

}  // namespace
