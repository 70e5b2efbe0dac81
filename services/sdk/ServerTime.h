#pragma once
#include <functional>
#include <optional>

#include "services/DateTime.h"

namespace SDK {

// Asks the publisher's server; BuildSettings says where. UTC; none without a server, or when it gave no sensible
// answer within a second, which is logged.
void AskServerTime(std::function<void(std::optional<Vesko::DateTime>)> onAnswer);

}  // namespace SDK
