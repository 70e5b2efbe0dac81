#include "services/sdk/Attribution.h"

#include <fmt/format.h>

namespace SDK {

Attribution& Attribution::Local() {
  static LocalAttribution local;
  return local;
}

void LocalAttribution::TrackRevenue(std::string_view eventToken, double revenue, std::string_view currency) {
  calls.Add(fmt::format("revenue event {} {} {}", eventToken, revenue, currency));
}

}  // namespace SDK
