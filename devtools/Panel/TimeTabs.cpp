/*
 * Shows the clocks the game works with and lets a developer move the game's time. One page reads
 * TimeProvider and the install date and changes TimeOffset in steps; the other sets the device's
 * clock beside the SDK's and the result of the last time sync. Neither page keeps anything of its
 * own: the values are read anew at each drawing, so a click shows its effect through TimeOffset
 * alone.
 */
#include <cmath>

#include "app/AppData.h"
#include "app/TimeManager.h"
#include "app/TimeOffset.h"
#include "devtools/Panel/DevPanel.h"
#include "devtools/Panel/TabText.h"
#include "engine/ImmediateGui.h"
#include "engine/Log.h"
#include "services/Clock.h"
#include "services/sdk/DeviceClock.h"

namespace Game {

namespace {

// Indexed by the number of WeekDay, where Sunday is 0; the order must stay.
constexpr const char* kWeekDays[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};

// Weeks begin on Mondays; the first one of a year has four days of it at least.
int weekOfYear(DateTime time) {
  // Days are counted from 0 at New Year. If that is a Friday (5), firstMonday is (8 - 5) % 7 = 3
  // and week 1 begins there; if it is a Thursday, the Monday is day 4, which leaves four days
  // before it, so week 1 began at day -3.
  constexpr int kWeek = 7, kFewestDays = 4;
  const DateTime newYear = DateTime::FromDate(time.Calendar().year, 1, 1);
  const int dayOfYear = (time.Date() - newYear).Days();
  const int firstMonday = (8 - static_cast<int>(newYear.WeekDay())) % kWeek;
  const int firstDay = firstMonday >= kFewestDays ? firstMonday - kWeek : firstMonday;
  // Days before week 1 belong to the last week of the year before. January 2, 2021 is day 1 while
  // week 1 begins at day 3, so December 31, 2020 is asked: (365 + 2) / 7 + 1 = 53. That day lies
  // far behind its own first week, so the recursion ends after one step.
  return dayOfYear >= firstDay ? (dayOfYear - firstDay) / kWeek + 1 : weekOfYear(newYear.AddDays(-1));
}

std::string spanText(TimeSpan span) {
  // Days, hours, minutes, seconds: 90 minutes give "00:01:30:00". Without abs each part of a
  // negative span would bring its own minus.
  return fmt::format("{:02}:{:02}:{:02}:{:02}", std::abs(span.Days()), std::abs(span.Hours()), std::abs(span.Minutes()),
                     std::abs(span.Seconds()));
}

class TimeTab : public SceneTab {
 public:
  void Draw(int, int) override {
    const DateTime now = TimeProvider::Now();
    const InstallInformation& install = InstallInformation::Get();
    Gui::Label("Time: " + TimeText(now));
    Gui::Label("InstallDate: " + TimeText(install.GetInstallDate()));
    Gui::Label(fmt::format("Day: {0}", install.GetDaysSinceInstall()));
    Gui::Label(fmt::format("TimeOffsetEnabled: {0}", YesNo(TimeOffset::Enabled())));
    Gui::Label("TimeOffset: " + spanText(TimeOffset::Get()));
    Gui::Label(fmt::format("Days of week: {0} Week Number :  {1}", kWeekDays[static_cast<int>(now.WeekDay())],
                           weekOfYear(now)));
    if (Gui::Button("Reset Time Offset")) {
      Log::Info("[TimeTab] Reset Time Offset]");
      TimeOffset::Reset();
    }
    // Steps of fixed length, not of the calendar: a month is 30 days and a year 365, so "Month++"
    // on January 31 leads to March.
    constexpr std::pair<const char*, std::int64_t> kSteps[] = {
        {"Second", TimeSpan::kSecond}, {"Minute", TimeSpan::kMinute}, {"Hour", TimeSpan::kHour},
        {"Day", TimeSpan::kDay},       {"Week", 7 * TimeSpan::kDay},  {"Month", 30 * TimeSpan::kDay},
        {"Year", 365 * TimeSpan::kDay}};
    for (const auto& [name, ticks] : kSteps) {
      const Gui::Row row;
      if (Gui::Button(fmt::format("{}++", name), {.size = {100, 0}})) TimeOffset::Add({ticks});
      if (Gui::Button(fmt::format("{}--", name), {.size = {100, 0}})) TimeOffset::Add({-ticks});
    }
  }
};

class TimeManagerTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    Gui::Label("Real Device Time UTC: " + TimeText(DateTime::SystemUtc()));
    Gui::Label("Device Clock UTC: " + TimeText(SDK::DeviceClock::Instance().UtcNow()));
    Gui::Label("Last UTC Time Sync:");
    const TimeManager* manager = TimeManager::Instance();
    // Before the first sync, or without a manager, the page ends after its heading.
    if (!manager || !manager->LastSync()) return;
    const auto& [device, package, server, difference] = *manager->LastSync();
    Gui::Label("Last Device Time: " + TimeText(device));
    Gui::Label("Last Server Time: " + TimeText(server.value_or(DateTime())));
    Gui::Label("Last Device Clock Time: " + TimeText(package));
    // The sign is written apart because the formatter gets the absolute value; a difference of
    // zero shows as "+".
    Gui::Label(fmt::format("Last Time Diff Device To Validated: {}{}", difference.ticks < 0 ? "-" : "+",
                           TimeFormatter::FormatTimeLeft({std::abs(difference.ticks)}, "d", "h", "m", "s")));
  }
};

}  // namespace

DEVELOPMENT_TAB(TimeTab)
DEVELOPMENT_TAB(TimeManagerTab)

}  // namespace Game
