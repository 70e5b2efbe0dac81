/*
 * Swaps the provider behind TimeProvider as the player leaves and comes back. Freeze puts in a
 * clock that stands at the two stored times. startSync runs a routine that waits for the player's
 * data and for the server, and finishSync then picks the running clock and sets isSynced. Loss of
 * focus stops that routine, stores the game's time, freezes again and clears isSynced, so that
 * LateUpdate saves no session time while the clock stands. Storing has to come before freezing,
 * since the frozen clock reads the stored values while it is built.
 */
#include "app/TimeManager.h"

#include <charconv>
#include <cmath>
#include <string>

#include "app/CrashReport.h"
#include "app/PlayerData.h"
#include "app/TimeOffset.h"
#include "engine/GameObject.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "services/Clock.h"
#include "services/OutsideTimes.h"
#include "services/sdk/DeviceClock.h"
#include "services/sdk/ServerTime.h"

using namespace Vesko;
using SDK::DeviceClock;

namespace Game {

VES_BEHAVIOURS(TimeManager)

namespace {

constexpr auto kFrozenNow = "TimeSyncManager.LastSavedFrozenDateNow";
constexpr auto kFrozenUtcNow = "TimeSyncManager.LastSavedFrozenDateNowUtc";

// Stands at the moment at which the player left; at the very first start it follows the device.
class FrozenTimeProvider final : public ITimeProvider {
 public:
  DateTime Now() const override { return now.value_or(DateTime::SystemLocal()); }
  DateTime UtcNow() const override { return utcNow.value_or(DateTime::SystemUtc()); }
  bool IsFrozen() const override { return true; }

 private:
  // A missing key gives nothing and logs nothing; a text that is there but unusable logs an error.
  // The whole text has to be a number: "12x" parses as 12, but end stops at the x and the value is
  // refused.
  static std::optional<DateTime> read(std::string_view key, DateTime::Kind kind) {
    if (!Preferences::Has(key)) return std::nullopt;
    const std::string text = Preferences::GetText(key);
    DateTime time{0, kind};
    const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), time.ticks);
    if (fault == std::errc() && end == text.data() + text.size() && IsBelievable(time)) return time;
    Log::Error("[TimeManager] The stored frozen time could not be parsed, the current time is used: {}", text);
    return std::nullopt;
  }
  // Both are read once, when the provider is built, so later writes don't move a clock that
  // already stands. Each falls back for itself.
  const std::optional<DateTime> now = read(kFrozenNow, DateTime::Kind::Local);
  const std::optional<DateTime> utcNow = read(kFrozenUtcNow, DateTime::Kind::Utc);
};

// Asks the current provider and not the device, so an offset in force is part of what is stored.
void storeFrozenTime() {
  Preferences::SetText(kFrozenNow, std::to_string(TimeProvider::Now().ticks));
  Preferences::SetText(kFrozenUtcNow, std::to_string(TimeProvider::UtcNow().ticks));
}

// A developers' offset goes first, whatever was measured. Otherwise up to five minutes either way
// count as none: 4 or -5 leaves the device's clock, 6 gives one that runs six minutes ahead of it.
void chooseClock(TimeSpan difference) {
  if (TimeOffset::Enabled()) {
    Log::Info(
        "[TimeManager] Device time is not in sync with validated time. Time difference in minutes: {0}. However, since "
        "TimeTab.TimeOffsetEnabled is true, device time will not be changed.",
        difference.TotalMinutes());
    return TimeProvider::ChangeTimeProvider(std::make_shared<TimeProviderWithTimeOffset>(TimeOffset::Get()));
  }
  if (std::abs(difference.TotalMinutes()) <= 5) {
    Log::Info("[TimeManager] There is no time difference.");
    TimeProvider::ResetTimeProvider();
    return;
  }
  TimeProvider::ChangeTimeProvider(std::make_shared<TimeProviderWithTimeOffset>(difference));
  // Read after the change of provider, so the log shows the corrected time.
  const auto [year, month, day, hour, minute, second] = TimeProvider::UtcNow().Calendar();
  Log::Info(
      "[TimeManager] Device time is not in sync with validated time. Device time changed to {}-{:02}-{:02} {:02}:{:02}:{:02}",
      year, month, day, hour, minute, second);
}

}  // namespace

void TimeManager::Freeze() {
  Log::Info("[TimeManager] Time Frozen. Waiting for time syncing.");
  TimeProvider::ChangeTimeProvider(std::make_shared<FrozenTimeProvider>());
}

void TimeManager::Initialize() {
  DeviceClock::Instance().StartSession();
  GameObject& object = GameObject::Create("TimeManager");
  object.KeepAcrossScenes();
  instance = object.Add<TimeManager>();
  Log::Info("[TimeManager] Initialized");
}

std::optional<TimeManager::SessionInfo> TimeManager::TryGetSessionInfo() {
  // finishSync fills both in one call and later syncs leave them alone, so there is no info before
  // the first sync and the same info after it.
  if (!instance || instance->thisSessionStartedTimeTickUtc == 0 || instance->prevSessionEndTimeTickUtc == 0)
    return std::nullopt;
  return SessionInfo{{instance->thisSessionStartedTimeTickUtc, DateTime::Kind::Utc},
                     {instance->prevSessionEndTimeTickUtc, DateTime::Kind::Utc}};
}

void TimeManager::startSync() {
  // running stays set until sync empties it or OnFocus stops it. Awake and a gain of focus may
  // both ask within that time.
  if (running)
    Log::Info("[TimeManager] Time sync already started. Skipping duplicate time syncing.");
  else
    running = StartRoutine(sync(*this));
}

Routine TimeManager::sync(TimeManager& manager) {
  co_await Until(PlayerData::IsLoaded);  // it is not for the clock to load the document
  struct Answer {
    // Kept apart from the time, because a failed request answers without one and must end the wait
    // too.
    bool arrived = false;
    std::optional<DateTime> time;
  };
  // Shared with the callback, since OnFocus may stop this routine while the request is under way.
  // A late answer then still has a place to be written to.
  const auto answer = std::make_shared<Answer>();
  SDK::AskServerTime([answer](std::optional<DateTime> time) { *answer = {true, time}; });
  co_await Until([answer] { return answer->arrived; });
  manager.running = {};
  manager.finishSync(answer->time);
}

void TimeManager::finishSync(std::optional<DateTime> server) {
  DeviceClock& package = DeviceClock::Instance();
  if (server) {
    // The offset is the package's time minus the server's: 12:10 against 12:00 gives ten minutes.
    Log::Info("[TimeManager] Server time validation successful. ValidatedTime: server time.");
    package.SetServerOffset(package.UtcNow() - *server);
  } else {
    Log::Info("[TimeManager] Server time validation failed. ValidatedTime: time of the device clock package.");
  }
  // Without an answer the package's clock with its server offset takes the server's place. The
  // difference is what has to be added to the device's time: 12:06 valid against 12:00 on the
  // device gives 6.
  const DateTime device = DateTime::SystemUtc(), valid = server.value_or(package.UtcNowWithServerOffset());
  const TimeSpan difference = valid - device;
  // Follows the measured difference even where chooseClock uses the developers' offset instead.
  CheatData::Get().deviceTimeChanged = std::abs(difference.TotalMinutes()) > 5;
  chooseClock(difference);
  PlayerData::FollowTheClock();  // before anybody looks at it

  isSynced = true;
  lastSync = Sync{device, package.UtcNowWithServerOffset(), server, difference};
  // Set after chooseClock, so that the start is in corrected time, and by the first sync alone.
  if (thisSessionStartedTimeTickUtc == 0) thisSessionStartedTimeTickUtc = TimeProvider::UtcNow().ticks;
  if (prevSessionEndTimeTickUtc == 0) {
    // Has to be copied now: with isSynced set, the next LateUpdate writes the current time over
    // it. If nothing was saved, the stored frozen time serves.
    const std::int64_t saved = UserData::Get().lastSavedSessionTimeTickUtc;
    prevSessionEndTimeTickUtc = saved != 0 ? saved : FrozenTimeProvider().UtcNow().ticks;
  }
}

void TimeManager::LateUpdate() {
  if (isSynced) UserData::Get().lastSavedSessionTimeTickUtc = TimeProvider::UtcNow().ticks;
}

void TimeManager::OnFocus(bool gained) {
  SDK::CrashReportUtils::OnApplicationFocus(gained);
  if (gained) {
    DeviceClock::Instance().Refresh();
    startSync();
    return;
  }
  // An answer that is under way would be compared with the device's time of the player's return.
  StopRoutine(std::exchange(running, {}));
  storeFrozenTime();
  Freeze();
  isSynced = false;
}

void TimeManager::OnPause(bool paused) {
  if (paused)
    DeviceClock::Instance().EndSession();
  else
    DeviceClock::Instance().StartSession();
}

void TimeManager::OnQuit() {
  // Freeze stands at this moment when the game is started the next time.
  storeFrozenTime();
  DeviceClock::Instance().EndSession();
}

}  // namespace Game
