#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/Fields.h"
#include "services/DateTime.h"

namespace Vesko {

VES_ENUM(DayOfWeek, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday)

// Where the game's time comes from. Everything reads TimeProvider, so that a server, a test or the development tools
// can move the clock of all timers at once.
class ITimeProvider {
 public:
  virtual ~ITimeProvider() = default;
  virtual DateTime Now() const = 0;  // local
  virtual DateTime UtcNow() const = 0;
  virtual bool IsFrozen() const { return false; }  // until it is known how late it is
};

class DefaultTimeProvider final : public ITimeProvider {
 public:
  DateTime Now() const override { return DateTime::SystemLocal(); }
  DateTime UtcNow() const override { return DateTime::SystemUtc(); }
};

class TimeProviderWithTimeOffset final : public ITimeProvider {
 public:
  explicit TimeProviderWithTimeOffset(TimeSpan offset) : offset(offset) {}
  DateTime Now() const override { return DateTime::SystemLocal() + offset; }
  DateTime UtcNow() const override { return DateTime::SystemUtc() + offset; }

  const TimeSpan offset;
};

class TestTimeProvider final : public ITimeProvider {  // stands still
 public:
  TestTimeProvider(DateTime now, DateTime utcNow) : nowOverride(now), utcNowOverride(utcNow) {}
  explicit TestTimeProvider(TimeSpan timePassed)
      : TestTimeProvider(DateTime::SystemLocal() + timePassed, DateTime::SystemUtc() + timePassed) {}
  DateTime Now() const override { return nowOverride; }
  DateTime UtcNow() const override { return utcNowOverride; }

  static void SetDateTime(DateTime now);
  static void AddDateTime(TimeSpan time);

 private:
  const DateTime nowOverride, utcNowOverride;
};

namespace TimeProvider {
DateTime Now();
DateTime UtcNow();
bool IsFrozen();
void ChangeTimeProvider(std::shared_ptr<const ITimeProvider>);
void ResetTimeProvider();  // back to the device's clock
}  // namespace TimeProvider

// Counts how many whole periods have passed since its start. Lives inside save records.
struct DateTimeTimer {
  static constexpr int maxNumberOfTimesCompleted = 512;  // one reading reports no more

  std::int64_t startTimeTicks = 0;  // of the local clock
  std::int64_t durationTicks = 0;   // of one period; 0: no timer, always done

  struct Reading {
    TimeSpan time;
    int numberOfTimesCompleted = 0;
  };
  void Start(TimeSpan duration);
  void Restart();
  void ForceComplete();        // exactly one period has passed
  void ResetCompleteNumber();  // keeps what has passed of the running period
  Reading GetTimePassed() const;
  Reading GetTimeLeft() const;
  TimeSpan GetTimeLeftOfFirst() const;  // zero from the end of the first period on
  bool IsDone() const { return durationTicks == 0 || GetTimePassed().numberOfTimesCompleted >= 1; }
};
VES_FIELDS(DateTimeTimer, startTimeTicks, durationTicks)

// One period of the calendar: a day, a week, a month. Lives inside save records.
struct PeriodTimer {
  std::int64_t endTimeTicks = 0;  // 0: never started
  std::int64_t durationTicks = 0;

  void Start(DateTime start, TimeSpan duration);
  // The period that contains the date of `now`, also when its time of day is still to come.
  void StartDaily(DateTime now, int startHour, int startMinute, int startSeconds);
  void StartWeekly(DateTime now, DayOfWeek startDay, int startHour, int startMinute, int startSeconds);
  void StartMonthly(DateTime now, int startDay, int startHour, int startMinute, int startSeconds);

  TimeSpan TimeLeft(DateTime now) const;  // zero once it is over
  bool IsPeriodOver(DateTime now) const { return TimeLeft(now).ticks == 0; }
  bool IsInitialized() const { return endTimeTicks != 0; }
  DateTime GetEndTime() const { return {endTimeTicks}; }
  DateTime GetStartTime() const { return {endTimeTicks - durationTicks}; }
  TimeSpan GetDuration() const { return {durationTicks}; }
};
VES_FIELDS(PeriodTimer, endTimeTicks, durationTicks)

namespace TimeFormatter {
// The two largest units: "1d 5h", "2h 0m", "3m 7s", "45s".
std::string FormatTimeLeft(TimeSpan, std::string_view days = "d", std::string_view hours = "h",
                           std::string_view minutes = "m", std::string_view seconds = "s");
// Hours and minutes, never days: "26h 5m", "1h", "59m".
std::string FormatTimeLeftUnlimitedHeart(TimeSpan, std::string_view hours, std::string_view minutes);
}  // namespace TimeFormatter

}  // namespace Vesko
