#pragma once
#include <array>
#include <functional>

#include "engine/Fields.h"
#include "services/sdk/Adapter.h"

namespace SDK {

enum class SocialNetwork { Instagram, Facebook, TikTok, Reddit, Unknown };
VES_ENUM(SocialNetwork, Instagram, Facebook, TikTok, Reddit, Unknown)

// Who follows the game on a network gets a reward, once.
class SocialNetworks : public Adapter<SocialNetworks> {
 public:
  static SocialNetworks& Local();

  virtual bool IsEnabled(SocialNetwork) = 0;
  virtual bool IsRewardReceived(SocialNetwork) = 0;
  virtual int RewardAmount(SocialNetwork) = 0;
  virtual void Follow(SocialNetwork) = 0;  // shows the player the way there

  std::function<void(SocialNetwork)> rewardGranted;  // on the main thread
};

struct SocialSettings {
  std::array<int, 5> rewardAmounts{};  // of each network; 0: there is no way to follow it
};
VES_FIELDS(SocialSettings, rewardAmounts)

// Believes every player at once.
class LocalSocialNetworks final : public SocialNetworks {
 public:
  bool IsEnabled(SocialNetwork network) override { return RewardAmount(network) > 0; }
  bool IsRewardReceived(SocialNetwork) override;
  int RewardAmount(SocialNetwork) override;
  void Follow(SocialNetwork) override;
};

}  // namespace SDK
