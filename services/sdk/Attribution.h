#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "services/sdk/Adapter.h"
#include "services/sdk/CallList.h"

namespace SDK {

// Who brought the player here. They are told what came of it.
class Attribution : public Adapter<Attribution> {
 public:
  static Attribution& Local();

  struct Origin {
    std::string network, campaign, adgroup, creative;
    double cost = 0;
  };
  // Answered on any thread, perhaps never.
  virtual void AskForOrigin(std::function<void(Origin)> onAnswer) = 0;
  virtual void TrackRevenue(std::string_view eventToken, double revenue, std::string_view currency) = 0;
};

// Writes attribution.txt. It does not know where anybody came from.
class LocalAttribution final : public Attribution {
 public:
  void AskForOrigin(std::function<void(Origin)>) override {}
  void TrackRevenue(std::string_view eventToken, double revenue, std::string_view currency) override;
  CallList calls{"attribution.txt"};
};

}  // namespace SDK
