/*
 * Fetches the time from the server with a single web request and hands the caller either a checked
 * UTC time or nothing. The reply passes through read, which turns a failed request, malformed JSON
 * and an implausible number alike into nullopt, so the callback has one kind of failure to handle.
 */
#include "services/sdk/ServerTime.h"

#include "engine/FrameLoop.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Web.h"
#include "services/BuildSettings.h"
#include "services/OutsideTimes.h"

using namespace Vesko;

namespace SDK {

namespace {

std::optional<DateTime> read(const Web::Response& response) {
  if (!response.error.empty()) {
    Log::Info("[TimeManager] Server Time validation failed: {}.", response.error);
    return std::nullopt;
  }
  try {
    const Json answer = Json::Parse(response.body, "server time");
    const Json& time = answer.At("time");
    const std::int64_t milliseconds = time.AsInteger();
    // Ticks divided by 10'000 give milliseconds, the unit of the answer. The raw number is
    // compared with both limits before it becomes a DateTime, so a huge one is never converted.
    const auto sinceUnix = [](DateTime one) { return (one - DateTime::FromUnixMilliseconds(0)).ticks / 10'000; };
    if (milliseconds < sinceUnix(kEarliestTime) || milliseconds > sinceUnix(kLatestTime))
      time.Fail("a time between 2020 and 2100 expected");
    return DateTime::FromUnixMilliseconds(milliseconds);
  } catch (const JsonError& fault) {
    Log::Error("[TimeManager] Error parsing server time response: {}.", fault.what());
    return std::nullopt;
  }
}

}  // namespace

void AskServerTime(std::function<void(std::optional<DateTime>)> onAnswer) {
  constexpr float kTimeout = 1;
  const std::string& server = BuildSettings::Get().serverAddress;
  // Without an address the answer still goes through Post, not straight from this call.
  if (server.empty())
    Post([onAnswer = std::move(onAnswer)] { onAnswer(std::nullopt); });
  else
    Web::Get(server + "/v3/time", kTimeout,
             [onAnswer = std::move(onAnswer)](const Web::Response& response) { onAnswer(read(response)); });
}

}  // namespace SDK
