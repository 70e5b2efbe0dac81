/*
 * Keeps a switch and an offset in the preferences and puts a matching provider behind TimeProvider
 * as soon as they change. Calls of Add sum up, because each starts from the stored offset: one
 * hour twice gives two.
 */
#include "app/TimeOffset.h"

#include <charconv>

#include "engine/Preferences.h"
#include "services/Clock.h"

using namespace Vesko;

namespace Game::TimeOffset {

namespace {

constexpr auto kTicks = "vesko.debug.timeOffsetInTicks", kEnabled = "vesko.debug.timeOffsetEnabled";
constexpr std::int64_t kMost = 100 * 365 * TimeSpan::kDay;  // beyond it there is no calendar

void store(bool enabled, std::int64_t ticks) {
  Preferences::SetInt(kEnabled, enabled);
  Preferences::SetText(kTicks, std::to_string(ticks));
}

}  // namespace

bool Enabled() {
  return Preferences::GetInt(kEnabled) == 1;
}

// A text that isn't wholly a number, or lies beyond kMost either way, counts as 0.
TimeSpan Get() {
  const std::string text = Preferences::GetText(kTicks, "0");
  std::int64_t ticks = 0;
  const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), ticks);
  const bool isValid = fault == std::errc() && end == text.data() + text.size() && ticks >= -kMost && ticks <= kMost;
  return {isValid ? ticks : 0};
}

void Add(TimeSpan change) {
  store(true, (Get() + change).ticks);
  // Reads the offset back instead of using the sum, so the clock now agrees with what the next
  // sync will get.
  TimeProvider::ChangeTimeProvider(std::make_shared<TimeProviderWithTimeOffset>(Get()));
}

void Reset() {
  store(false, 0);
  TimeProvider::ResetTimeProvider();
}

}  // namespace Game::TimeOffset
