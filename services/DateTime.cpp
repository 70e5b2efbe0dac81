/*
 * Converts between tick counts and calendar dates, and between UTC and the device's local time.
 * Dates pass through the day count of std::chrono, which starts in 1970, so the days from year 1
 * to then are added or taken off on the way. The time of day is the remainder of the ticks within
 * a day, and adding months carries it along unchanged.
 */
#include "services/DateTime.h"

#include <chrono>
#include <ctime>
#include <stdexcept>

#include "engine/Time.h"

namespace Vesko {

namespace {

using namespace std::chrono;

constexpr std::int64_t kUnixEpochDays = 719162;  // from 0001-01-01 to 1970-01-01

DateTime fromDay(sys_days day, std::int64_t timeOfDay, DateTime::Kind kind) {
  return {(day.time_since_epoch().count() + kUnixEpochDays) * TimeSpan::kDay + timeOfDay, kind};
}

year_month_day dayOf(const DateTime& time) {
  return sys_days(days(time.ticks / TimeSpan::kDay - kUnixEpochDays));
}

// How far local time is ahead of UTC at a moment given in UTC.
std::int64_t localOffset(std::int64_t utcTicks) {
  const std::time_t seconds = utcTicks / TimeSpan::kSecond - kUnixEpochDays * 86400;
  std::tm local{};
  localtime_r(&seconds, &local);
  return local.tm_gmtoff * TimeSpan::kSecond;
}

}  // namespace

DateTime DateTime::FromDate(int year, int month, int day, int hour, int minute, int second) {
  const year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                            std::chrono::day(static_cast<unsigned>(day))};
  const bool isTime = hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
  if (!date.ok() || year < 1 || year > 9999 || !isTime)
    throw std::out_of_range("DateTime: there is no such day or time");
  return fromDay(date, hour * TimeSpan::kHour + minute * TimeSpan::kMinute + second * TimeSpan::kSecond,
                 Kind::Unspecified);
}

DateTime DateTime::FromUnixMilliseconds(std::int64_t milliseconds) {
  return {kUnixEpochDays * TimeSpan::kDay + milliseconds * 10'000, Kind::Utc};
}

DateTime DateTime::SystemUtc() {
  // The division by 100 turns nanoseconds into ticks.
  return {kUnixEpochDays * TimeSpan::kDay + Time::MachineClock() / 100, Kind::Utc};
}

DateTime DateTime::SystemLocal() {
  return SystemUtc().ToLocal();
}

DateTime::Parts DateTime::Calendar() const {
  const year_month_day date = dayOf(*this);
  const TimeSpan time{ticks % TimeSpan::kDay};
  return {int(date.year()), int(unsigned(date.month())), int(unsigned(date.day())), time.Hours(), time.Minutes(),
          time.Seconds()};
}

int DateTime::WeekOfYear() const {
  const int daysSinceMonday = (static_cast<int>(WeekDay()) + 6) % 7;
  // A week belongs to the year of its Thursday: Friday 2027-01-01 leads to 2026-12-31, 364 days
  // after January 1, and so to week 53.
  const DateTime thursday = Date().AddDays(3 - daysSinceMonday);
  return (thursday - FromDate(thursday.Calendar().year, 1, 1)).Days() / 7 + 1;
}

DateTime DateTime::AddMonths(int months) const {
  year_month_day date = dayOf(*this) + std::chrono::months(months);
  // January 31 plus one month gives February 31, which does not exist and becomes February 28 or
  // 29.
  if (!date.ok()) date = date.year() / date.month() / last;
  return fromDay(date, ticks % TimeSpan::kDay, kind);
}

DateTime DateTime::ToUtc() const {
  if (kind == Kind::Utc) return *this;
  // The offset belongs to the moment itself, which lies at most one change of the clocks away from the first guess.
  const std::int64_t guess = ticks - localOffset(ticks);
  // In central Europe 01:59:59 on 2026-03-29 is first taken with the summer offset of 2 hours,
  // which guesses 23:59:59 the day before; there the offset is 1 hour, which gives 00:59:59.
  return {ticks - localOffset(guess), Kind::Utc};
}

DateTime DateTime::ToLocal() const {
  return kind == Kind::Local ? *this : DateTime{ticks + localOffset(ticks), Kind::Local};
}

}  // namespace Vesko
