/*
 * Works out how far the device's clock is off and corrects it. Refresh compares the time since
 * boot with the moment kept in the preferences, sets ahead and stores the new moment; UtcNow only
 * adds ahead. The server offset is stored apart and read again at each request.
 */
#include "services/sdk/DeviceClock.h"

#include <charconv>

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/ProcessState.h"
#include "services/OutsideTimes.h"

using namespace Vesko;

namespace SDK {

namespace {

constexpr auto kServerOffset = "device_clock_server_offset";  // ticks
constexpr auto kLastSeen = "device_clock_last_seen";

struct Moment {
  std::int64_t utc = 0, sinceBoot = 0;  // ticks
  std::string boot;
};
VES_FIELDS(Moment, utc, sinceBoot, boot)

Moment lastSeen() {
  const std::string text = Preferences::GetText(kLastSeen);
  Moment moment;
  try {
    if (!text.empty()) ReadJson(text, moment, Dialect::Engine, Fill::Fresh, kLastSeen);
  } catch (const JsonError& fault) {
    Log::Warning("The device's clock is believed: {}", fault.what());
  }
  // Extreme values could overflow the sum in Refresh, so the whole moment is dropped. The empty
  // boot of the default matches no start.
  return IsBelievable(DateTime{moment.utc}) && IsBelievable(TimeSpan{moment.sinceBoot}) ? moment : Moment();
}

ProcessState<LocalDeviceClock> local;

}  // namespace

DeviceClock& DeviceClock::Local() {
  return *local;
}

void LocalDeviceClock::Refresh() {
  const auto [boot, nanoseconds, fromNetwork] = machine();
  const std::int64_t device = DateTime::SystemUtc().ticks, sinceBoot = nanoseconds / 100;
  const Moment last = lastSeen();
  std::int64_t now = device;
  // If the last moment was 0 h at 5 h since boot, and the device now says 4 h at 6 h, now is 0 + 6
  // - 5 = 1 h and ahead is -3 h.
  if (fromNetwork)
    now = DateTime::FromUnixMilliseconds(*fromNetwork * 1000).ticks;
  else if (!boot.empty() && boot == last.boot && sinceBoot > last.sinceBoot)
    now = last.utc + sinceBoot - last.sinceBoot;
  ahead = {now - device};
  Preferences::SetText(kLastSeen, WriteJson(Moment{now, sinceBoot, boot}, Dialect::Engine));
}

void LocalDeviceClock::SetServerOffset(TimeSpan offset) {
  Preferences::SetText(kServerOffset, std::to_string(offset.ticks));
}

DateTime LocalDeviceClock::UtcNowWithServerOffset() {
  const std::string text = Preferences::GetText(kServerOffset);
  TimeSpan offset;
  std::from_chars(text.data(), text.data() + text.size(), offset.ticks);  // stays 0 when none is stored
  // ~x is -x - 1, which cannot overflow even for the lowest value: -5 is tested as 4.
  const bool isBelievable = IsBelievable(offset) || IsBelievable(TimeSpan{~offset.ticks});  // either sign
  return isBelievable ? UtcNow() - offset : UtcNow();
}

}  // namespace SDK
