/*
 * Grants the reward for following a network without checking that the player did, and remembers it
 * in the preferences, one key a network. Follow marks the reward as received first and reports it
 * through rewardGranted later, from a posted call.
 */
#include "services/sdk/SocialNetworks.h"

#include <fmt/format.h>

#include "engine/FrameLoop.h"
#include "engine/Preferences.h"
#include "engine/ProcessState.h"
#include "services/Settings.h"

namespace SDK {

using namespace Vesko;

namespace {

std::string receivedKey(SocialNetwork network) {
  return fmt::format("social_reward_{}", NameOf(network));  // as in the player's document, which sets it at each start
}

}  // namespace

SocialNetworks& SocialNetworks::Local() {
  static Vesko::ProcessState<LocalSocialNetworks> local;
  return *local;
}

bool LocalSocialNetworks::IsRewardReceived(SocialNetwork network) {
  return Preferences::GetInt(receivedKey(network)) != 0;
}

int LocalSocialNetworks::RewardAmount(SocialNetwork network) {
  // The enum's value is the index, Instagram 0 to Unknown 4, so a new network needs a longer
  // array.
  return GlobalSettings<SocialSettings>::Instance().rewardAmounts[static_cast<std::size_t>(network)];
}

void LocalSocialNetworks::Follow(SocialNetwork network) {
  if (IsRewardReceived(network)) return;
  // Set before the post: a second Follow ahead of the callback returns early and grants nothing
  // twice.
  Preferences::SetInt(receivedKey(network), 1);
  Post([this, network] {
    if (rewardGranted) rewardGranted(network);
  });
}

}  // namespace SDK
