/*
 * Checks the timers, the calendar periods, the local time conversion and the countdown texts
 * against fixed moments. The Clock fixture holds the time still and single tests move it by hand,
 * so the expected values do not depend on when or how fast the tests run. The time zone test sets
 * the zone of the whole process and puts the former one back at its end.
 */
#include "services/Clock.h"

#include <gtest/gtest.h>

#include <fmt/format.h>

#include <cstdlib>

using namespace Vesko;

namespace {

class Clock : public testing::Test {
 protected:
  Clock() { TestTimeProvider::SetDateTime(start); }
  // Without this, a later test could still read the frozen clock.
  ~Clock() override { TimeProvider::ResetTimeProvider(); }
  const DateTime start = DateTime::FromDate(2026, 3, 10, 15);
};

std::string Text(DateTime time) {
  const auto [year, month, day, hour, minute, second] = time.Calendar();
  return fmt::format("{}-{:02}-{:02} {:02}:{:02}:{:02}", year, month, day, hour, minute, second);
}

TEST_F(Clock, ATimerCountsWholePeriods) {
  DateTimeTimer timer;
  // A timer that was never started has duration 0 and counts as done.
  EXPECT_TRUE(timer.IsDone());
  timer.Start({TimeSpan::kHour});
  struct Case {
    double hours;
    int count;
    double hoursPassed;
  };
  // 1000 hours exceed the cap of 512, so 488 hours remain as time; two hours before the start
  // nothing is complete and the time passed is negative.
  for (auto [hours, count, hoursPassed] :
       {Case{0.5, 0, 0.5}, {1, 1, 0}, {3.5, 3, 0.5}, {1000, 512, 488}, {-2, 0, -2}}) {
    TestTimeProvider::SetDateTime(start + TimeSpan::FromHours(hours));
    EXPECT_EQ(timer.GetTimePassed().numberOfTimesCompleted, count) << hours;
    EXPECT_EQ(timer.GetTimePassed().time, TimeSpan::FromHours(hoursPassed)) << hours;
    EXPECT_EQ(timer.GetTimeLeft().time, TimeSpan::FromHours(1 - hoursPassed)) << hours;
    EXPECT_EQ(timer.IsDone(), count > 0) << hours;
  }
  TestTimeProvider::SetDateTime(start + TimeSpan::FromHours(3.5));
  timer.ResetCompleteNumber();
  EXPECT_EQ(timer.GetTimePassed().numberOfTimesCompleted, 0);
  EXPECT_EQ(timer.GetTimePassed().time, TimeSpan::FromHours(0.5));
  timer.ForceComplete();
  EXPECT_EQ(timer.GetTimeLeft().numberOfTimesCompleted, 1);
  EXPECT_EQ(timer.GetTimeLeft().time, TimeSpan::FromHours(1));
}

TEST_F(Clock, PeriodsFollowTheCalendar) {
  PeriodTimer timer;
  EXPECT_TRUE(timer.IsPeriodOver(start));
  timer.StartDaily(start, 0, 0, 0);
  EXPECT_EQ(Text(timer.GetStartTime()), "2026-03-10 00:00:00");
  EXPECT_EQ(timer.TimeLeft(start), TimeSpan::FromHours(9));
  EXPECT_TRUE(timer.IsPeriodOver(timer.GetEndTime()));
  // At 8:00 the day's start at 10:00 is still ahead, so 2 hours until then and 24 of the period
  // are left.
  timer.StartDaily(DateTime::FromDate(2026, 3, 10, 8), 10, 0, 0);
  EXPECT_EQ(timer.TimeLeft(DateTime::FromDate(2026, 3, 10, 8)), TimeSpan::FromHours(26));

  timer.StartWeekly(DateTime::FromDate(2026, 12, 16, 12), DayOfWeek::Sunday, 0, 0, 0);
  EXPECT_EQ(Text(timer.GetStartTime()), "2026-12-13 00:00:00");
  EXPECT_EQ(Text(timer.GetEndTime()), "2026-12-20 00:00:00");

  // February has no day 31, so the period ends on its last day.
  timer.StartMonthly(DateTime::FromDate(2026, 1, 31, 10), 31, 0, 0, 0);
  EXPECT_EQ(Text(timer.GetEndTime()), "2026-02-28 00:00:00");
  timer.StartMonthly(DateTime::FromDate(2028, 2, 29, 10), 1, 0, 0, 0);
  EXPECT_EQ(timer.GetDuration().Days(), 29);
  EXPECT_THROW(timer.StartMonthly(DateTime::FromDate(2026, 2, 1), 30, 0, 0, 0), std::out_of_range);
}

TEST_F(Clock, LocalTimeFollowsTheChangeOfTheClocks) {
  const char* old = std::getenv("TZ");
  // Copied because setenv may invalidate the text that getenv points to.
  const std::string before = old ? old : "";
  // One hour ahead of UTC, two in summer, which lasts from the last Sunday of March at 2:00 to the
  // last Sunday of October at 3:00 local time.
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  tzset();
  for (auto [utc, local] : {std::pair("2026-03-29 00:59:59", "2026-03-29 01:59:59"),
                            {"2026-03-29 01:00:00", "2026-03-29 03:00:00"},
                            {"2026-10-25 01:00:00", "2026-10-25 02:00:00"},
                            {"2026-07-01 22:30:00", "2026-07-02 00:30:00"}}) {
    int y, mo, d, h, mi, s;
    ASSERT_EQ(std::sscanf(utc, "%d-%d-%d %d:%d:%d", &y, &mo, &d, &h, &mi, &s), 6);
    const DateTime moment = DateTime::FromDate(y, mo, d, h, mi, s);
    EXPECT_EQ(Text(moment.ToLocal()), local);
    EXPECT_EQ(Text(moment.ToLocal().ToUtc()), utc);
  }
  // An unset variable differs from an empty one, so it has to be removed again.
  if (old)
    setenv("TZ", before.c_str(), 1);
  else
    unsetenv("TZ");
  tzset();
}

TEST(TimeFormatter, ShowsTheTwoLargestUnits) {
  const auto seconds = [](int d, int h, int m, int s) {
    return TimeSpan::FromSeconds(((d * 24 + h) * 60 + m) * 60 + s);
  };
  const auto left = [](TimeSpan span) { return TimeFormatter::FormatTimeLeft(span); };
  EXPECT_EQ(left(seconds(1, 5, 3, 0)), "1d 5h");
  EXPECT_EQ(left(seconds(0, 2, 0, 0)), "2h 0m");
  EXPECT_EQ(left(seconds(0, 0, 3, 7)), "3m 7s");
  EXPECT_EQ(left(seconds(0, 0, 0, 0)), "0s");
  EXPECT_EQ(left(seconds(0, 0, 0, -5)), "-5s");
  const auto hearts = [](TimeSpan span) { return TimeFormatter::FormatTimeLeftUnlimitedHeart(span, "h", "m"); };
  EXPECT_EQ(hearts(seconds(0, 0, 59, 59)), "59m");
  EXPECT_EQ(hearts(seconds(0, 1, 0, 40)), "1h");
  EXPECT_EQ(hearts(seconds(1, 2, 5, 0)), "26h 5m");
}

}  // namespace
