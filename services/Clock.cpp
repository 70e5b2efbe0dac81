/*
 * Keeps the one provider that says what time it is, and builds timers and countdown texts on top
 * of it. DateTimeTimer asks the provider at each reading, so replacing the provider moves timers
 * that already run, while PeriodTimer works only with the moments its caller passes in. Both store
 * plain tick counts, and the formatter turns the spans they yield into short texts.
 */
#include "services/Clock.h"

#include <fmt/format.h>

#include "engine/ProcessState.h"

namespace Vesko {

namespace TimeProvider {

namespace {
std::shared_ptr<const ITimeProvider>& current() {
  struct Clock {
    std::shared_ptr<const ITimeProvider> source = std::make_shared<DefaultTimeProvider>();
  };
  static ProcessState<Clock> clock;
  return clock->source;
}
}  // namespace

DateTime Now() {
  return current()->Now();
}
DateTime UtcNow() {
  return current()->UtcNow();
}
bool IsFrozen() {
  return current()->IsFrozen();
}
// The provider must not be null, because the next reading dereferences it without a check.
void ChangeTimeProvider(std::shared_ptr<const ITimeProvider> provider) {
  current() = std::move(provider);
}
void ResetTimeProvider() {
  current() = std::make_shared<DefaultTimeProvider>();
}

}  // namespace TimeProvider

void TestTimeProvider::SetDateTime(DateTime now) {
  TimeProvider::ChangeTimeProvider(std::make_shared<TestTimeProvider>(now, now.ToUtc()));
}

// Leaves the clock standing still at the new moment, even if it ran before.
void TestTimeProvider::AddDateTime(TimeSpan time) {
  SetDateTime(TimeProvider::Now() + time);
}

void DateTimeTimer::Start(TimeSpan duration) {
  durationTicks = duration.ticks;
  Restart();
}

void DateTimeTimer::Restart() {
  startTimeTicks = TimeProvider::Now().ticks;
}
void DateTimeTimer::ForceComplete() {
  startTimeTicks = TimeProvider::Now().ticks - durationTicks;
}
void DateTimeTimer::ResetCompleteNumber() {
  // With one-hour periods and 3.5 hours passed, the start moves to half an hour ago, so the count
  // is 0 again.
  startTimeTicks = TimeProvider::Now().ticks - GetTimePassed().time.ticks;
}

DateTimeTimer::Reading DateTimeTimer::GetTimePassed() const {
  // Without this line a timer of no duration would report 512 completions once its start is
  // reached.
  if (durationTicks == 0) return {};
  const std::int64_t passed = TimeProvider::Now().ticks - startTimeTicks;
  if (passed < durationTicks) return {{passed}, 0};  // also when the clock went back behind the start
  // A damaged document may hold a negative duration, which every moment has completed as often as can be reported.
  const std::int64_t whole = durationTicks > 0 ? passed / durationTicks : maxNumberOfTimesCompleted;
  // Capped before the cast to int. What lies beyond the cap stays in the time: 1000 one-hour
  // periods give 512 and 488 hours.
  const int count = static_cast<int>(std::min<std::int64_t>(whole, maxNumberOfTimesCompleted));
  return {{passed - count * durationTicks}, count};
}

DateTimeTimer::Reading DateTimeTimer::GetTimeLeft() const {
  const Reading passed = GetTimePassed();
  // Belongs to the running period: a one-hour timer read exactly at its end has a full hour left
  // and a count of 1.
  return {{durationTicks - passed.time.ticks}, passed.numberOfTimesCompleted};
}

TimeSpan DateTimeTimer::GetTimeLeftOfFirst() const {
  const auto [left, timesCompleted] = GetTimeLeft();
  return timesCompleted > 0 ? TimeSpan() : left;
}

void PeriodTimer::Start(DateTime start, TimeSpan duration) {
  durationTicks = duration.ticks;
  endTimeTicks = start.ticks + durationTicks;
}

void PeriodTimer::StartDaily(DateTime now, int startHour, int startMinute, int startSeconds) {
  const auto [year, month, day, hour, minute, second] = now.Calendar();
  Start(DateTime::FromDate(year, month, day, startHour, startMinute, startSeconds), {TimeSpan::kDay});
}

void PeriodTimer::StartWeekly(DateTime now, DayOfWeek startDay, int startHour, int startMinute, int startSeconds) {
  StartDaily(now, startHour, startMinute, startSeconds);
  // Adding 7 keeps the remainder from being negative: for a Sunday (0) and weeks that start on
  // Monday (1) it gives 6 days back.
  const int daysBack = (static_cast<int>(now.WeekDay()) - static_cast<int>(startDay) + 7) % 7;
  Start(GetStartTime().AddDays(-daysBack), {7 * TimeSpan::kDay});
}

void PeriodTimer::StartMonthly(DateTime now, int startDay, int startHour, int startMinute, int startSeconds) {
  const auto [year, month, day, hour, minute, second] = now.Calendar();
  const DateTime start = DateTime::FromDate(year, month, startDay, startHour, startMinute, startSeconds);
  // Months differ in length, so it is measured: from January 31 the next start is February 28,
  // which makes 28 days.
  Start(start, start.AddMonths(1) - start);
}

TimeSpan PeriodTimer::TimeLeft(DateTime now) const {
  return endTimeTicks == 0 || now.ticks >= endTimeTicks ? TimeSpan() : TimeSpan{endTimeTicks - now.ticks};
}

namespace TimeFormatter {

std::string FormatTimeLeft(TimeSpan left, std::string_view days, std::string_view hours, std::string_view minutes,
                           std::string_view seconds) {
  if (left.Days() >= 1) return fmt::format("{0}{1} {2}{3}", left.Days(), days, left.Hours(), hours);
  if (left.Hours() >= 1) return fmt::format("{0}{1} {2}{3}", left.Hours(), hours, left.Minutes(), minutes);
  if (left.Minutes() >= 1) return fmt::format("{0}{1} {2}{3}", left.Minutes(), minutes, left.Seconds(), seconds);
  return fmt::format("{0}{1}", left.Seconds(), seconds);
}

std::string FormatTimeLeftUnlimitedHeart(TimeSpan left, std::string_view hours, std::string_view minutes) {
  if (left.TotalMinutes() < 60.0) return fmt::format("{0}{1}", left.Minutes(), minutes);
  const int totalHours = left.Days() * 24 + left.Hours();
  if (left.Minutes() == 0) return fmt::format("{0}{1}", totalHours, hours);
  return fmt::format("{0}{1} {2}{3}", totalHours, hours, left.Minutes(), minutes);
}

}  // namespace TimeFormatter

}  // namespace Vesko
