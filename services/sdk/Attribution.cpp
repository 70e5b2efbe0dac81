/*
 * Provides the local version of Attribution, a single object in ProcessState that notes each
 * revenue event as a line in its call list.
 */
#include "services/sdk/Attribution.h"

#include <fmt/format.h>

#include "engine/ProcessState.h"

namespace SDK {

Attribution& Attribution::Local() {
  static Vesko::ProcessState<LocalAttribution> local;
  return *local;
}

void LocalAttribution::TrackRevenue(std::string_view eventToken, double revenue, std::string_view currency) {
  calls.Add(fmt::format("revenue event {} {} {}", eventToken, revenue, currency));
}

}  // namespace SDK
