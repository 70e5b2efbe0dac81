#pragma once
#include <string_view>

#include "services/sdk/Adapter.h"
#include "services/sdk/CallList.h"

namespace SDK {

// Tells those who brought the player here what came of it.
class Attribution : public Adapter<Attribution> {
 public:
  static Attribution& Local();
  virtual void TrackRevenue(std::string_view eventToken, double revenue, std::string_view currency) = 0;
};

// Writes attribution.txt.
class LocalAttribution final : public Attribution {
 public:
  void TrackRevenue(std::string_view eventToken, double revenue, std::string_view currency) override;
  CallList calls{"attribution.txt"};
};

}  // namespace SDK
