#pragma once
#include <functional>
#include <optional>

#include "services/DateTime.h"

namespace SDK {

// Asks the publisher's server; BuildSettings says where. Without a server the device's own time is the answer. UTC;
// none when the server gave no sensible one within a second, which is logged.
void AskServerTime(std::function<void(std::optional<Vesko::DateTime>)> onAnswer);

}  // namespace SDK
