#include "services/sdk/DeviceClock.h"

#include <charconv>

#include "engine/Preferences.h"
#include "services/OutsideTimes.h"

using namespace Vesko;

namespace SDK {

namespace {
constexpr auto kServerOffset = "device_clock_server_offset";  // ticks
}

DeviceClock& DeviceClock::Local() {
  static LocalDeviceClock local;
  return local;
}

void LocalDeviceClock::SetServerOffset(TimeSpan offset) {
  Preferences::SetText(kServerOffset, std::to_string(offset.ticks));
}

DateTime LocalDeviceClock::UtcNowWithServerOffset() {
  const std::string text = Preferences::GetText(kServerOffset);
  TimeSpan offset;
  std::from_chars(text.data(), text.data() + text.size(), offset.ticks);  // stays 0 when none is stored
  const bool isBelievable = IsBelievable(offset) || IsBelievable(TimeSpan{~offset.ticks});  // either sign
  return isBelievable ? UtcNow() - offset : UtcNow();
}

}  // namespace SDK
