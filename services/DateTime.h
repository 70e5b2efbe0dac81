#pragma once
#include <compare>
#include <cstdint>

// Calendar time as saved documents keep it: ticks of 100 nanoseconds since the first day of year 1.
namespace Vesko {

struct TimeSpan {
  static constexpr std::int64_t kSecond = 10'000'000, kMinute = 60 * kSecond, kHour = 60 * kMinute, kDay = 24 * kHour;

  std::int64_t ticks = 0;
  auto operator<=>(const TimeSpan&) const = default;

  static TimeSpan FromSeconds(double seconds) { return {static_cast<std::int64_t>(seconds * kSecond)}; }
  static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
  static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
  static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

  // The parts as a clock shows them, each with the sign of the span.
  int Days() const { return static_cast<int>(ticks / kDay); }
  int Hours() const { return static_cast<int>(ticks / kHour % 24); }
  int Minutes() const { return static_cast<int>(ticks / kMinute % 60); }
  int Seconds() const { return static_cast<int>(ticks / kSecond % 60); }
  double TotalSeconds() const { return static_cast<double>(ticks) / kSecond; }
  double TotalMinutes() const { return static_cast<double>(ticks) / kMinute; }

  TimeSpan operator+(TimeSpan other) const { return {ticks + other.ticks}; }
  TimeSpan operator-(TimeSpan other) const { return {ticks - other.ticks}; }
};

enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

struct DateTime {
  enum class Kind { Unspecified, Utc, Local };

  std::int64_t ticks = 0;
  Kind kind = Kind::Unspecified;

  // Throws std::out_of_range for a day or time that does not exist.
  static DateTime FromDate(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
  static DateTime FromUnixMilliseconds(std::int64_t milliseconds);  // UTC
  static DateTime SystemUtc();
  static DateTime SystemLocal();

  struct Parts {
    int year, month, day, hour, minute, second;
  };
  Parts Calendar() const;
  DayOfWeek WeekDay() const { return static_cast<DayOfWeek>((ticks / TimeSpan::kDay + 1) % 7); }
  int WeekOfYear() const;  // as calendars count: from Monday on, and week 1 has the year's first Thursday
  DateTime Date() const { return {ticks - ticks % TimeSpan::kDay, kind}; }  // its midnight

  DateTime AddDays(int days) const { return {ticks + days * TimeSpan::kDay, kind}; }
  DateTime AddMonths(int months) const;  // the day of the month stays, or becomes the last one
  DateTime ToUtc() const;                // all but a UTC time counts as the device's local time
  DateTime ToLocal() const;              // all but a local time counts as UTC

  DateTime operator+(TimeSpan span) const { return {ticks + span.ticks, kind}; }
  DateTime operator-(TimeSpan span) const { return {ticks - span.ticks, kind}; }
  TimeSpan operator-(DateTime other) const { return {ticks - other.ticks}; }
  auto operator<=>(const DateTime& other) const { return ticks <=> other.ticks; }
  bool operator==(const DateTime& other) const { return ticks == other.ticks; }
};

}  // namespace Vesko
